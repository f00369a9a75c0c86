/*
 * Turns the content of a hand-over file into records for the reader's own stores and returns them
 * without storing anything. `artFuerUebernahme` comes first, because its result has to be passed
 * in as `hier.art`. `uebernommenes` then completes a map from old to new identifiers before it
 * copies any record. Each copy loses what concerns only the previous owner, gets its identifiers
 * replaced and is then adjusted to its table.
 */
import type { Fahrzeug, Fahrzeugeintrag } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istWaehlbar } from '../../../fahrzeuge/regeln/pruefung.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { hatWerte, neuester, type VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import type { Adresse } from '../../../werkstatt/regeln/adresse.ts';
import { ohneReise } from '../../../zaehler/regeln/gpsnotiz.ts';
import type { Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import { mitInhalt } from '../dateiinhalte.ts';
import { ohneAndereFahrzeuge, ohneEigenes } from './eigenes.ts';
import { fahrzeugVon, type GeleseneUebergabe, type Uebergabefahrzeug } from './kopf.ts';
import { idErsetzen, neueKennung } from './neueKennungen.ts';
import {
  UEBERGABE_TABELLEN,
  type Uebergabesaetze,
  type Uebergabetabelle,
  type Uebergabezahlen,
  uebergabezahlen,
} from './tabellen.ts';
import { zugehoerige } from './zugehoerig.ts';

/**
 * The kind that a vehicle gets here: its own, one that this device's user has given the same name, or the
 * nearest above it.
 */
export interface Uebernahmeart {
  readonly id: string;
  readonly name: string;
  /**
   * True only when neither the vehicle's own kind nor one of the same name could be chosen, so
   * that a kind from `artPfad` had to serve.
   */
  readonly angepasst: boolean;
}

export function artFuerUebernahme({
  art,
  artName,
  artPfad,
}: Pick<Uebergabefahrzeug, 'art' | 'artName' | 'artPfad'>): Uebernahmeart | null {
  const gleiche = Fahrzeugarten.alle().find(({ eigen, name }) => eigen && name === artName);
  // The order decides: the kind itself, the user's own kind of that name, then the path upwards.
  // For kind a, namesake b and path a, c the candidates are a, b, a, c; if only c can be chosen,
  // it is taken as adjusted. Without a namesake, `art` simply stands there twice.
  const id = [art, gleiche?.id ?? art, ...artPfad].find(istWaehlbar);
  return id === undefined
    ? null
    : { id, name: Fahrzeugarten.artSicher(id).name, angepasst: id !== art && id !== gleiche?.id };
}

interface Empfaenger {
  readonly datenraumId: string | null;
  readonly adressen: readonly Adresse[];
  readonly art: Uebernahmeart;
  readonly jetzt: string;
}

export interface Uebernommenes {
  /** The new vehicle. */
  readonly id: string;
  readonly saetze: readonly (readonly [Uebergabetabelle, Satz])[];
  readonly zahlen: Uebergabezahlen;
}

/** The vehicle of the file with its history as new records: none of them replaces another. */
export function uebernommenes(gelesen: GeleseneUebergabe, hier: Empfaenger): Uebernommenes {
  const tabellen = zugehoerige(gelesen);
  // Covers all tables before the first copy is made, since records refer to each other across
  // tables and a reference missing from the map would keep its old identifier.
  const karte = new Map(
    Object.values(tabellen)
      .flat()
      .map(({ id }) => [id, neueKennung(id)]),
  );
  const bekannte = bekannteWerkstaetten(tabellen, hier.adressen);
  // Must follow the filling of the map: it overwrites the new identifier of a known workshop, so
  // that references lead to the address the reader already has.
  for (const [id, vorhandene] of bekannte) karte.set(id, vorhandene);
  // Known workshops and their history are not copied. The filters compare old identifiers, as
  // nothing has been replaced yet.
  const neue = {
    ...tabellen,
    adressen: tabellen.adressen.filter(({ id }) => !bekannte.has(id)),
    verlaeufe: tabellen.verlaeufe.filter((e) => !bekannte.has((e as VerlaufEintrag).objektId)),
  };
  const fertig = (tabelle: Uebergabetabelle, satz: Satz): Satz => {
    const kopie = idErsetzen(ohneEigenes(satz), karte);
    const eigene = 'datenraumId' in kopie ? { ...kopie, datenraumId: hier.datenraumId } : kopie;
    switch (tabelle) {
      case 'fahrzeuge':
        return neuerBesitz(eigene as Fahrzeug, gelesen, hier);
      case 'eintraege':
        return mitPassenderArt(ohneAndereFahrzeuge(eigene as Fahrzeugeintrag), gelesen, hier);
      case 'zaehlerstaende':
        return ohneReise(eigene as Zaehlerstand);
      case 'dateien':
        return mitInhalt(eigene, gelesen.dateien);
      default:
        return eigene;
    }
  };
  // The identifier is empty if the file holds no vehicle. Counting `tabellen` instead of `neue`
  // gives the same numbers, because addresses and their history are not among the counted tables.
  return {
    id: karte.get(tabellen.fahrzeuge[0]?.id ?? '') ?? '',
    saetze: UEBERGABE_TABELLEN.flatMap((tabelle) =>
      neue[tabelle].map((satz) => [tabelle, fertig(tabelle, satz)] as const),
    ),
    zahlen: uebergabezahlen(tabellen),
  };
}

/** The workshops of the file that the reader has too, by name and place. */
function bekannteWerkstaetten(
  { adressen, verlaeufe }: Uebergabesaetze,
  vorhandene: readonly Adresse[],
): Map<string, string> {
  // Case does not matter and a missing value counts as empty: `Werft Nord` in `Kiel` becomes
  // `werft nord|kiel`.
  const schluessel = ({ bezeichnung, ort }: Werte) =>
    `${bezeichnung ?? ''}|${ort ?? ''}`.toLowerCase();
  // If several of the reader's addresses share a key, the last one wins.
  const jeName = new Map(
    vorhandene.map(({ objekt, aktuell }) => [schluessel(aktuell.werte), objekt.id]),
  );
  const eintraege = gruppiere(
    (verlaeufe as readonly VerlaufEintrag[]).filter(hatWerte),
    ({ objektId }) => objektId,
  );
  return new Map(
    adressen.flatMap(({ id }) => {
      // Only the newest entry with values is compared. An address without one matches nothing and
      // is copied as new.
      const aktuell = neuester(eintraege.get(id) ?? []);
      const bekannte = aktuell && jeName.get(schluessel(aktuell.werte));
      return bekannte ? [[id, bekannte] as const] : [];
    }),
  );
}

function neuerBesitz(
  { abgabe: _, abgabeVerlauf: __, ...fahrzeug }: Fahrzeug,
  gelesen: GeleseneUebergabe,
  { art, datenraumId, jetzt }: Empfaenger,
): Fahrzeug {
  const { art: bisherige, uebergabeId, abgabeDatum, grund } = fahrzeugVon(gelesen);
  // Changes only the kind named in the header. If that is a and the chosen one is c, a change from
  // a to b becomes one from c to b.
  const passend = (id: string) => (id === bisherige ? art.id : id);
  const artWechsel = fahrzeug.artWechsel?.map((wechsel) => ({
    ...wechsel,
    von: passend(wechsel.von),
    nach: passend(wechsel.nach),
  }));
  return {
    ...fahrzeug,
    datenraumId,
    art: art.id,
    ...(artWechsel && { artWechsel }),
    uebernommen: {
      am: jetzt,
      uebergabeId,
      abgabeDatum,
      grund,
      app: textOderNull(gelesen.kopf['app']),
    },
  };
}

/**
 * Replaces the kind in an entry by the same rule as `neuerBesitz`, so that vehicle and history
 * agree. Other kinds stay, and an entry without these fields does not gain them.
 */
function mitPassenderArt(
  eintrag: Fahrzeugeintrag,
  gelesen: GeleseneUebergabe,
  { art }: Empfaenger,
): Fahrzeugeintrag {
  const bisherige = fahrzeugVon(gelesen).art;
  return {
    ...eintrag,
    ...(eintrag.art === bisherige && { art: art.id }),
    ...(eintrag.artVorher === bisherige && { artVorher: art.id }),
  };
}
