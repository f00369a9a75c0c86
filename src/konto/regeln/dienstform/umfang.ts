// What travels between the devices of an account, and what of it only sealed or not at all.
import { EINSTELLUNG_ID } from '../../../kern/regeln/abgleich.ts';
import { eingefroren } from '../../../kern/regeln/klon.ts';
import { DATEI_TABELLEN as DATEIEN, type Tabelle } from '../../../kern/regeln/tabellen.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';

export type Abgleichstabelle = Exclude<Tabelle, 'datenraeume'>;

/** The kinds of data that the account page lists, in its order. */
export const ARTEN = eingefroren({
  fahrzeuge: 'Fahrzeuge und Komponenten',
  zaehler: 'Zähler',
  fristen: 'Fristen',
  stoerungen: 'Störungen und Werkstatt',
  aktivitaeten: 'Aktivitäten und Besatzung',
  ereignisse: 'Logbuch und Ereignisse',
  pruefung: 'Prüfergebnisse',
  dokumente: 'Dokumente und Bilder (Angaben dazu)',
  nachweise: 'Nachweise',
  kosten: 'Kosten und Reisekasse',
  reisen: 'Routen, Besuche und Reisechecks',
  stamm: 'Orte, Standorte, Gebiete, Personen, Tiere und Adressen',
  einstellungen: 'Einstellungen (Wechselpunkte, Tagesrouten, Kartenauswahl, Cockpit-Wechsel)',
  verlaeufe: 'Änderungsverläufe',
});

export type Datenart = keyof typeof ARTEN;

/** Each store with its kind of data and the name of one of its records, in the order of sending. */
const TABELLEN: Readonly<Record<Abgleichstabelle, readonly [art: Datenart, name: string]>> = {
  fahrzeuge: ['fahrzeuge', 'Fahrzeug'],
  eintraege: ['fahrzeuge', 'Fahrzeugangaben'],
  komponenten: ['fahrzeuge', 'Komponente'],
  komponenteneintraege: ['fahrzeuge', 'Komponentenangaben'],
  zaehler: ['zaehler', 'Zähler'],
  zaehlerstaende: ['zaehler', 'Zählerstand'],
  fristen: ['fristen', 'Frist'],
  durchfuehrungen: ['fristen', 'Erledigung'],
  vorgaenge: ['stoerungen', 'Vorgang'],
  vorgangsentscheidungen: ['stoerungen', 'Entscheidung im Vorgang'],
  aktivitaeten: ['aktivitaeten', 'Aktivität'],
  aktivitaetsarten: ['aktivitaeten', 'Art der Aktivität'],
  besatzung: ['aktivitaeten', 'Besatzung'],
  verantwortung: ['aktivitaeten', 'Verantwortung'],
  tagesabschnitte: ['ereignisse', 'Tag der Aktivität'],
  ereignisse: ['ereignisse', 'Ereignis'],
  ereignisarten: ['ereignisse', 'Art des Ereignisses'],
  tagespruefungen: ['pruefung', 'Prüfergebnis'],
  dokumente: ['dokumente', 'Dokument'],
  dateien: ['dokumente', 'Datei zum Dokument'],
  ereignisdateien: ['dokumente', 'Foto zum Ereignis'],
  nachweisarten: ['nachweise', 'Nachweisart'],
  nachweise: ['nachweise', 'Nachweis'],
  nachweisdateien: ['nachweise', 'Scan zum Nachweis'],
  kosten: ['kosten', 'Kostenposten'],
  kostenstamm: ['kosten', 'Fixkosten-Vorlage'],
  kostenarten: ['kosten', 'Kostenart'],
  zahlungsmittel: ['kosten', 'Zahlungsmittel'],
  kassen: ['kosten', 'Kasse'],
  kassenbuchungen: ['kosten', 'Kassenbuchung'],
  routen: ['reisen', 'Route'],
  besuche: ['reisen', 'Besuch'],
  reisechecks: ['reisen', 'Reisecheck'],
  personen: ['stamm', 'Person'],
  tiere: ['stamm', 'Tier'],
  adressen: ['stamm', 'Adresse'],
  orte: ['stamm', 'Ort'],
  standorte: ['stamm', 'Standort'],
  gebiete: ['stamm', 'Gebiet'],
  regeln: ['stamm', 'Regel'],
  anforderungen: ['aktivitaeten', 'Anforderung'],
  einstellungen: ['einstellungen', 'Einstellung'],
  verlaeufe: ['verlaeufe', 'Änderung'],
};

/** Of a proof only these values go in plain. */
export const NACHWEIS_FELDER = eingefroren([
  'ausgestelltAm',
  'gueltigBis',
  'dateiName',
  'dateiTyp',
  'dateiGroesse',
]);

/**
 * The kinds of history that travel, each with the values that go in plain; of most all. Where a
 * vehicle stands is no one else's business: "fahrzeugstandort" stays on its device.
 */
export const VERLAUF_TYPEN: Readonly<Record<string, readonly string[] | null>> = eingefroren({
  zaehler: null,
  frist: null,
  vorgang: null,
  aktivitaet: null,
  besatzung: null,
  verantwortung: null,
  tagesabschnitt: null,
  ereignis: null,
  aktivitaetsart: null,
  ereignisart: null,
  ort: null,
  standort: null,
  gebiet: null,
  regel: null,
  dokument: null,
  kosten: null,
  kostenstamm: null,
  kostenart: null,
  zahlungsmittel: null,
  kassenbuchung: null,
  besuch: null,
  route: null,
  nachweisart: null,
  anforderung: null,
  person: ['bezeichnung', 'funktionen', 'ausgeblendet'],
  tier: ['bezeichnung', 'tierart', 'ausgeblendet'],
  adresse: ['bezeichnung', 'art', 'plz', 'ort', 'land', 'ausgeblendet'],
  nachweis: NACHWEIS_FELDER,
});

/** Fields that travel only inside the keyword block, wherever they stand in a record. */
export const PRIVAT_SCHLUESSEL = eingefroren([
  'notiz',
  'abschlussNotiz',
  'erledigtNotiz',
  'email',
  'telefon',
  'chipnummer',
  'adresse',
  'ansprechpartner',
  'geburtsdatum',
  'wohnort',
  'wachepos',
  // Of a part of a settings document all that it holds.
  'verdeckt',
]);

/** Fields that travel with no record: files and tracks go another way, a closed block as it is. */
export const NIE_SCHLUESSEL = eingefroren(['inhalt', 'spur', 'geheim']);

/** No record may show any of these to the service. */
export const LOKALE_SCHLUESSEL = eingefroren([...PRIVAT_SCHLUESSEL, ...NIE_SCHLUESSEL]);

/** Further fields of single stores that travel only inside the block. */
export const EXTRA_LOKAL: Readonly<Record<string, readonly string[]>> = eingefroren({
  reisechecks: ['namen'],
});

/** Their records describe one file each. */
export const DATEI_TABELLEN: readonly string[] = eingefroren([...DATEIEN]);
/** Of these the files travel sealed. */
export const VERSCHLUESSELTE_DATEIEN: readonly string[] = eingefroren(['nachweisdateien']);

const KARTENBILD = /^kb-/;

/** A picture of the way tells where somebody was, as the way does. */
export function nurVersiegelt(tabelle: string, id: string): boolean {
  return (
    VERSCHLUESSELTE_DATEIEN.includes(tabelle) ||
    (tabelle === 'ereignisdateien' && KARTENBILD.test(id))
  );
}

/** The longest text of one record, in characters; a longer one stays on the device. */
export const MAX_NUTZLAST = 256 * 1024;
/** What one packet may hold, in characters. */
export const MAX_PAKET_BYTES = 900 * 1024;
export const SENDE_PAKET = 40;
export const MAX_KONFLIKTE = 30;
export const MAX_DATEI_BYTES = 20 * 1024 * 1024;
export const MAX_SICHERUNG_BYTES = 8 * 1024 * 1024;

/** The document by which the devices see that they have the same keyword. */
export const EINSTELLUNG_PRUEFUNG = 'wortpruefung';

export function tabellenListe(): Abgleichstabelle[] {
  return Object.keys(TABELLEN) as Abgleichstabelle[];
}

export function istAbgleichstabelle(tabelle: string): tabelle is Abgleichstabelle {
  return Object.hasOwn(TABELLEN, tabelle);
}

export function artVon(tabelle: Abgleichstabelle): Datenart {
  return TABELLEN[tabelle][0];
}

/** What one record of a store is called. */
export function anzeigename(tabelle: string): string {
  return istAbgleichstabelle(tabelle) ? TABELLEN[tabelle][1] : tabelle;
}

/** Whether a record takes part. */
export function dazu(tabelle: string, satz: unknown): boolean {
  if (!istAbgleichstabelle(tabelle) || !istTafel(satz)) return false;
  const { id, objektTyp } = satz;
  if (typeof id !== 'string' || !id) return false;
  if (tabelle === 'einstellungen') return EINSTELLUNG_ID.test(id);
  return tabelle !== 'verlaeufe' || Object.hasOwn(VERLAUF_TYPEN, String(objektTyp));
}

/** The values of a history entry that go in plain; nothing when all do. */
export function offeneWerte(tabelle: string, satz: Readonly<Record<string, unknown>>) {
  return tabelle === 'verlaeufe' ? (VERLAUF_TYPEN[String(satz['objektTyp'])] ?? null) : null;
}

/** How many records there are of each kind that has any. */
export function zusammenfassung(
  eintraege: readonly { readonly tabelle: string }[] | ReadonlyMap<string, number>,
): { art: Datenart; name: string; anzahl: number }[] {
  const jeTabelle: Iterable<readonly [string, number]> = Array.isArray(eintraege)
    ? eintraege.map(({ tabelle }) => [tabelle, 1] as const)
    : (eintraege as ReadonlyMap<string, number>);
  const anzahlen = new Map<Datenart, number>();
  for (const [tabelle, anzahl] of jeTabelle) {
    if (!istAbgleichstabelle(tabelle)) continue;
    anzahlen.set(artVon(tabelle), (anzahlen.get(artVon(tabelle)) ?? 0) + anzahl);
  }
  return (Object.keys(ARTEN) as Datenart[]).flatMap((art) => {
    const anzahl = anzahlen.get(art);
    return anzahl ? [{ art, name: ARTEN[art], anzahl }] : [];
  });
}
