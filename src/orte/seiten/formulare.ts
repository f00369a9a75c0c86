/*
 * Builds the forms that create or change a named record: places and areas through one function
 * driven by the `BENANNT` table, sites through a second one. Both load what they need first, stop
 * at the not-found page if nothing comes back, and then hand einfachFormular the callbacks for
 * fields, saving, message and next address. After loading, the presence of the record decides on
 * title, way back and save call. The message builder also serves the form for rules.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { ANZEIGEN } from '../../kern/regeln/ausblenden.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { absatz } from '../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Orte from '../regeln/orte/index.ts';
import { adresseVon, BENANNT, type Benannt, mitKommaPosition, wegZu } from './benannt.ts';
import { KEINE_REVIERFRAGE, revierfrage } from './revierwahl.ts';

export type Modus = 'neu' | 'aendern';

/** The answer of creating a record, or of changing it. */
export type Gespeichert = Ergebnis<{ id: string; geaendert?: boolean }>;

export async function benanntFormular(typ: Benannt, modus: Modus, id = ''): Promise<void> {
  const art = BENANNT[typ];
  const geladen = modus === 'aendern' ? await art.laden(id) : null;
  if (modus === 'aendern' && !geladen) return nichtGefunden(`${art.schale} nicht gefunden`);
  // Only a loaded record with `gebietPfad` counts as a place here. A new place gives null, and the
  // river area question then starts without a country.
  const ort = geladen && 'gebietPfad' in geladen ? geladen : null;
  const revier = typ === 'ort' ? await revierfrage(ort) : KEINE_REVIERFRAGE;
  const titel = geladen ? art.titelAendern : art.titelNeu;
  einfachFormular<Gespeichert>({
    titel,
    krumen: krumen([...wegZu(typ, geladen && { id, name: nameVon(geladen) }), [titel]]),
    zurueck: geladen ? adresseVon(typ, id) : art.liste,
    intro: !geladen && absatz(art.intro),
    werte: { ...mitKommaPosition(geladen?.aktuell.werte ?? {}), ...revier.startwerte },
    gruppen: ({ werte }) => {
      // flatMap lets the river area question put none, one or two fields in place of `revierName`:
      // two when the choice stands on a new river area and its name is asked for as well.
      const felder = art
        .felder()
        .flatMap((feld) => (feld.key === 'revierName' ? revier.felder(feld, werte) : feld));
      return [{ felder: benannt(modus, art.namenHilfe, felder) }];
    },
    neuzeichnenBei: ['revierWahl'],
    speichern: async (werte) => {
      // Has to run before either save call: it turns the form's own key `revierWahl` into
      // `revierName`. A new river area without a name ends here with a field error, and nothing is
      // stored.
      const eingabe = revier.eingabe(werte);
      if (!eingabe.ok) return eingabe;
      return geladen ? art.aendern(geladen.aktuell, eingabe.roh) : art.anlegen(eingabe.roh);
    },
    meldung: meldungFuer(art.schale),
    danach: (ergebnis) => adresseVon(typ, ergebnis.id),
  });
}

/** A new site is named by its place's identifier, one to change by its own. */
export async function standortFormular(modus: Modus, id: string): Promise<void> {
  // One of the two loads runs, depending on the mode, and both lead to the same `ort` of id and
  // name that the rest of the form uses.
  const standort = modus === 'aendern' ? await daten().standortLaden(id) : null;
  const geladen = modus === 'neu' ? await daten().ortLaden(id) : null;
  const ort = geladen ? { id, name: nameVon(geladen) } : standort?.ort;
  if (!ort) return nichtGefunden('Nicht gefunden');
  const titel = standort ? 'Standort ändern' : 'Standort hinzufügen';
  const zurueck = adresseVon('ort', ort.id);
  einfachFormular<Gespeichert>({
    titel,
    krumen: krumen([...wegZu('ort', ort), [titel]]),
    zurueck,
    intro:
      !standort &&
      absatz(
        'Ein Standort ist ein einzelner Platz an diesem Ort, zum Beispiel „Liegeplatz 12“ oder „Stellplatz Nord“.',
      ),
    werte: mitKommaPosition(standort?.aktuell.werte ?? {}),
    gruppen: () => [
      { felder: benannt(modus, 'Zum Beispiel „Liegeplatz 12“', Orte.standortFelder()) },
    ],
    speichern: (roh) =>
      standort
        ? daten().standortAendern(id, roh, standort.aktuell)
        : daten().standortAnlegen(id, roh),
    meldung: meldungFuer('Standort'),
    danach: () => zurueck,
  });
}

export function meldungFuer(
  art: string,
): (ergebnis: { id: string; geaendert?: boolean }) => string {
  // A result without `geaendert` counts as created. The test is against undefined because a change
  // that altered nothing carries false, and a plain truth test would report it as „angelegt“.
  return ({ geaendert }) =>
    geaendert === undefined ? `${art} angelegt.` : aenderungsmeldung({ geaendert });
}

/**
 * ANZEIGEN joins only when changing, so a new record is not asked for it.
 */
function benannt(modus: Modus, hilfe: string, felder: readonly Feld[]): Feld[] {
  const name: Feld = { key: 'bezeichnung', label: 'Name', typ: 'text', hilfe };
  return modus === 'aendern' ? [name, ...felder, ANZEIGEN] : [name, ...felder];
}
