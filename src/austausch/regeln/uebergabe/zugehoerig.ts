import type { Satz } from '../../../kern/regeln/saetze.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import type { GeleseneUebergabe } from './kopf.ts';
import type { Uebergabesaetze, Uebergabetabelle } from './tabellen.ts';

/** The kinds of objects whose history a hand-over file holds. */
const MIT_VERLAUF = [
  ['zaehler', 'zaehler'],
  ['fristen', 'frist'],
  ['vorgaenge', 'vorgang'],
  ['dokumente', 'dokument'],
  ['adressen', 'adresse'],
] as const;

/**
 * The records of the file that belong to its vehicle. Any other one keeps the identifier of what it
 * belongs to, and under that the reader may have something of his own.
 */
export function zugehoerige({ kopf }: GeleseneUebergabe): Uebergabesaetze {
  const alle = (tabelle: Uebergabetabelle) => kopf.tabellen[tabelle] ?? [];
  const von = (tabelle: Uebergabetabelle, feld: string, besitzer: readonly Satz[]) => {
    const ids = new Set<unknown>(besitzer.map(({ id }) => id));
    return alle(tabelle).filter((satz) => ids.has(Reflect.get(satz, feld)));
  };
  const fahrzeuge = alle('fahrzeuge');
  const komponenten = von('komponenten', 'fahrzeugId', fahrzeuge);
  const zaehler = von('zaehler', 'fahrzeugId', fahrzeuge);
  const fristen = von('fristen', 'fahrzeugId', fahrzeuge);
  const vorgaenge = von('vorgaenge', 'fahrzeugId', fahrzeuge);
  const dokumente = von('dokumente', 'fahrzeugId', fahrzeuge);
  const adressen = genannte(alle('adressen'), von('verlaeufe', 'objektId', vorgaenge));
  const mitVerlauf = { zaehler, fristen, vorgaenge, dokumente, adressen };
  return {
    fahrzeuge,
    eintraege: von('eintraege', 'fahrzeugId', fahrzeuge),
    komponenten,
    komponenteneintraege: von('komponenteneintraege', 'komponenteId', komponenten),
    zaehler,
    zaehlerstaende: von('zaehlerstaende', 'zaehlerId', zaehler),
    fristen,
    durchfuehrungen: von('durchfuehrungen', 'fristId', fristen),
    vorgaenge,
    dokumente,
    dateien: von('dateien', 'dokumentId', dokumente),
    adressen,
    verlaeufe: MIT_VERLAUF.flatMap(([tabelle, typ]) =>
      von('verlaeufe', 'objektId', mitVerlauf[tabelle]).filter(
        (eintrag) => Reflect.get(eintrag, 'objektTyp') === typ,
      ),
    ),
  };
}

/** The workshops that some version of a case names. */
function genannte(adressen: readonly Satz[], vorgangsverlauf: readonly Satz[]): Satz[] {
  const ids = new Set(
    vorgangsverlauf.map((eintrag) => {
      const werte: unknown = Reflect.get(eintrag, 'werte');
      return istTafel(werte) ? werte['adresseId'] : null;
    }),
  );
  return adressen.filter(({ id }) => ids.has(id));
}
