import type { Tabelle } from '../../kern/regeln/tabellen.ts';

/** The stores that are counted for the user, on the device and in a backup, and their names. */
export const ZAEHL_TABELLEN = [
  ['fahrzeuge', 'Fahrzeuge'],
  ['komponenten', 'Komponenten'],
  ['fristen', 'Fristen'],
  ['zaehler', 'Zähler'],
  ['personen', 'Personen'],
  ['tiere', 'Tiere'],
  ['nachweise', 'Nachweise'],
  ['aktivitaeten', 'Aktivitäten'],
  ['dokumente', 'Dokumente'],
  ['orte', 'Orte'],
  ['standorte', 'Standorte'],
  ['gebiete', 'Gebiete'],
  ['regeln', 'Regeln'],
  ['tagesabschnitte', 'Tagesabschnitte'],
  ['ereignisse', 'Ereignisse'],
  ['vorgaenge', 'Vorgänge'],
  ['adressen', 'Adressen'],
  ['kosten', 'Kostenposten'],
  ['besuche', 'Besuche'],
  ['kassenbuchungen', 'Kassenbuchungen'],
  ['routen', 'Routen'],
  ['reisechecks', 'Reisechecks'],
] as const satisfies readonly (readonly [Tabelle, string])[];

export type Zaehltabelle = (typeof ZAEHL_TABELLEN)[number][0];
export type Zahlen = Readonly<Record<Zaehltabelle, number>>;

/** Counted as well, but not named on the pages. */
const UNGENANNT: readonly Zaehltabelle[] = [
  'orte',
  'standorte',
  'gebiete',
  'regeln',
  'reisechecks',
];

/** The kinds of records that pages name. */
export const GENANNTE_TABELLEN = ZAEHL_TABELLEN.filter(([tabelle]) => !UNGENANNT.includes(tabelle));

/** One number for each counted store. */
export function jeZaehltabelle(anzahl: (tabelle: Zaehltabelle, stelle: number) => number): Zahlen {
  const paare = ZAEHL_TABELLEN.map(([tabelle], stelle) => [tabelle, anzahl(tabelle, stelle)]);
  return Object.fromEntries(paare) as Zahlen;
}

/** Such as „2 Fahrzeuge, 5 Fristen“. */
export function zahlenListe(zahlen: Zahlen): string {
  const teile = GENANNTE_TABELLEN.filter(([tabelle]) => zahlen[tabelle] > 0).map(
    ([tabelle, name]) => `${zahlen[tabelle]} ${name}`,
  );
  return teile.join(', ') || 'noch nichts';
}
