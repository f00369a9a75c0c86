/*
 * Builds the file that hands the technical history of a given-away vehicle to its new owner. The
 * give-away is looked up first, and without one its refusal goes back to the caller. The tables
 * are then read from the store and stripped of what belongs to the owner, while a collection
 * passed along gathers the contents of the files. Header, tables and collected contents are packed
 * last, so nothing in the store is changed on the way.
 */
import { type Fahrzeug, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { DB_VERSION } from '../../kern/daten/speicher/index.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import type { Satz, SatzVon } from '../../kern/regeln/saetze.ts';
import { hatWerte } from '../../kern/regeln/verlauf.ts';
import { textOderNull } from '../../kern/regeln/werte.ts';
import { dateiOhneAufnahmeort } from '../../papiere/regeln/aufnahmeort.ts';
import { bekommt } from '../../papiere/regeln/weitergabe.ts';
import { ohneReise } from '../../zaehler/regeln/gpsnotiz.ts';
import { Dateisammlung } from '../regeln/dateiinhalte.ts';
import { dateiNameSauber } from '../regeln/dateiname.ts';
import * as Sicherung from '../regeln/sicherung/index.ts';
import type { Uebergabekopf } from '../regeln/uebergabe/kopf.ts';
import type { Uebergabesaetze, Uebergabezahlen } from '../regeln/uebergabe/tabellen.ts';
import { abgegebenes } from './abgegeben.ts';

/**
 * The finished file with the figures to show beside it.
 */
export interface Uebergabedatei {
  /** The file. It refers to the stored contents instead of copying them. */
  readonly bytes: Blob;
  readonly name: string;
  readonly groesse: number;
  readonly zahlen: Uebergabezahlen;
  /** How many contents of files are in it, and how many records of files had none. */
  readonly dateien: number;
  readonly ohneInhalt: number;
  /**
   * What the caller asked for, not what was found: it can be true while `dateien` is 0.
   */
  readonly mitDateien: boolean;
  readonly verschluesselt: boolean;
}

/**
 * Loaded at the first call; later calls get the same module.
 */
const regeln = () => import('../regeln/uebergabe/index.ts');

export const uebergebenDaten = abschnitt({
  /** The technical history of a vehicle that was given away, as a file for its new owner. */
  async uebergabeErzeugen(
    fahrzeugId: string,
    { mitDateien = true, schluessel = '' }: { mitDateien?: boolean; schluessel?: string } = {},
  ): Promise<Ergebnis<Uebergabedatei>> {
    const abgegeben = await abgegebenes(this, fahrzeugId);
    if (!abgegeben.ok) return abgegeben;
    const { geladen, abgabe } = abgegeben;
    const { art } = geladen.fahrzeug;
    // Filled as a side effect while the tables are built, so its contents and its count of missing
    // ones are complete only after `technischeHistorie` has returned.
    const sammlung = new Dateisammlung();
    const tabellen = await technischeHistorie(this, geladen.fahrzeug, mitDateien, sammlung);
    const bezeichnung = nameVon(geladen);
    // `uebergabeId` joins vehicle, day and time of entry. Exporting the same give-away twice gives
    // the same id, by which the receiving side recognises it; a give-away entered anew has another
    // `erfasstAm` and counts as a different one.
    const kopf: Uebergabekopf = {
      format: Sicherung.FORMAT,
      uebergabe: true,
      app: VERSION,
      dbVersion: DB_VERSION,
      erstelltAm: this.jetzt(),
      mitDateien,
      fahrzeug: {
        bezeichnung,
        art,
        artName: Fahrzeugarten.art(art)?.name ?? art,
        artPfad: Fahrzeugarten.vorfahren(art),
        abgabeDatum: abgabe.datum,
        grund: abgabe.grund,
        uebergabeId: [fahrzeugId, abgabe.datum, abgabe.erfasstAm].join('|'),
      },
      tabellen,
      zaehlung: Object.fromEntries(
        Object.entries(tabellen).map(([tabelle, saetze]) => [tabelle, saetze.length]),
      ),
    };
    const { inhalte, ohneInhalt } = sammlung;
    const bytes = await Sicherung.bauen(kopf, inhalte, schluessel);
    return {
      ok: true,
      bytes,
      name: `Drovalin-Uebergabe_${dateiNameSauber(bezeichnung)}_${abgabe.datum}.dvuebergabe`,
      groesse: bytes.size,
      zahlen: (await regeln()).uebergabezahlen(tabellen),
      dateien: inhalte.length,
      ohneInhalt,
      mitDateien,
      verschluesselt: schluessel !== '',
    };
  },
});

type UebergebenDaten = typeof uebergebenDaten;
declare module '../../kern/daten/daten.ts' {
  // Merges these methods into `Daten`, so that other sections can call them on `this` with their
  // types.
  interface Daten extends UebergebenDaten {}
}

/** What belongs to the vehicle and not to the time of its owner with it. */
async function technischeHistorie(
  { speicher }: Daten,
  { abgabe: _, abgabeVerlauf: __, ...fahrzeug }: Fahrzeug,
  mitDateien: boolean,
  sammlung: Dateisammlung,
): Promise<Uebergabesaetze> {
  // The give-away and its history were already taken out of the record in the parameter list and
  // cannot reach the file.
  const { id } = fahrzeug;
  const [eintraege, komponenten, zaehler, fristen, vorgaenge, alleDokumente] = await Promise.all([
    speicher.gehalten('eintraege', [id]),
    speicher.gehalten('komponenten', [id]),
    speicher.wo('zaehler', 'fahrzeugId', id),
    speicher.wo('fristen', 'fahrzeugId', id),
    speicher.wo('vorgaenge', 'fahrzeugId', id),
    speicher.wo('dokumente', 'fahrzeugId', id),
  ]);
  // Has to happen before the second round of reading: histories and files are fetched by the ids
  // of these documents, so one that the buyer does not get brings neither of them along.
  const dokumente = alleDokumente.filter((dokument) => bekommt('kaeufer', dokument));
  const mitVerlauf = [...fristen, ...zaehler, ...vorgaenge, ...dokumente];
  // Needs the ids from the first round. Without files the list stays empty, but the documents
  // themselves are still handed over.
  const [komponenteneintraege, zaehlerstaende, durchfuehrungen, verlaeufe, dateien] =
    await Promise.all([
      speicher.gehalten('komponenteneintraege', ids(komponenten)),
      speicher.gehalten('zaehlerstaende', ids(zaehler)),
      speicher.gehalten('durchfuehrungen', ids(fristen)),
      speicher.gehalten('verlaeufe', ids(mitVerlauf)),
      mitDateien ? speicher.woEines('dateien', 'dokumentId', ids(dokumente)) : [],
    ]);
  // Workshops are found only through the histories. As a set, three entries that name the same
  // address ask for it once.
  const werkstaetten = new Set(verlaeufe.map(({ werte }) => textOderNull(werte?.['adresseId'])));
  const [adressen, adressverlaeufe] = await Promise.all([
    speicher.woEines('adressen', 'id', [...werkstaetten]),
    speicher.gehalten('verlaeufe', [...werkstaetten]),
  ]);
  const { oeffentlicheAdresse, ohneAndereFahrzeuge, ohneEigenes } = await regeln();
  return {
    fahrzeuge: [ohneEigenes(fahrzeug)],
    eintraege: eintraege.map(ohneEigenes).map(ohneAndereFahrzeuge),
    komponenten: komponenten.map(ohneEigenes),
    komponenteneintraege: komponenteneintraege.map(ohneEigenes),
    zaehler: zaehler.map(ohneEigenes),
    zaehlerstaende: zaehlerstaende.map(ohneEigenes).map(ohneReise),
    fristen: fristen.map(ohneEigenes),
    durchfuehrungen: durchfuehrungen.map(ohneEigenes),
    vorgaenge: vorgaenge.map(ohneEigenes),
    dokumente: dokumente.map(ohneEigenes),
    adressen: adressen.map(ohneEigenes),
    verlaeufe: [...verlaeufe, ...adressverlaeufe.filter(hatWerte).map(oeffentlicheAdresse)].map(
      ohneEigenes,
    ),
    dateien: (await ohneAufnahmeorte(dateien)).map(ohneEigenes).map(sammlung.mitVerweis),
  };
}

/** One after another: each is read for it. */
async function ohneAufnahmeorte(dateien: readonly SatzVon<'dateien'>[]) {
  // A new list, because the stored records must keep their contents as they are.
  const neue: SatzVon<'dateien'>[] = [];
  for (const datei of dateien) {
    const { inhalt } = datei;
    // Only the copy gets the changed contents. A record without contents passes as it is and stays
    // in the table, so that it can still be counted.
    neue.push(inhalt ? { ...datei, inhalt: await dateiOhneAufnahmeort(inhalt) } : datei);
  }
  return neue;
}

/**
 * The records of the second round refer to their owners by these ids.
 */
function ids(saetze: readonly Satz[]): string[] {
  return saetze.map(({ id }) => id);
}
