import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Tabelle } from '../../../kern/regeln/tabellen.ts';

/** The stores of which a hand-over file holds what belongs to its vehicle. */
export const UEBERGABE_TABELLEN = [
  'fahrzeuge',
  'eintraege',
  'komponenten',
  'komponenteneintraege',
  'zaehler',
  'zaehlerstaende',
  'fristen',
  'durchfuehrungen',
  'vorgaenge',
  'dokumente',
  'dateien',
  'adressen',
  'verlaeufe',
] as const satisfies readonly Tabelle[];

export type Uebergabetabelle = (typeof UEBERGABE_TABELLEN)[number];

/** The records by the name of their store. Those of files refer to their contents. */
export type Uebergabesaetze = { readonly [T in Uebergabetabelle]: readonly Satz[] };

/** What is counted for the user. */
export const UEBERGABE_ZAEHLUNG = [
  ['komponenten', 'Komponenten'],
  ['zaehler', 'Zähler'],
  ['fristen', 'Fristen'],
  ['vorgaenge', 'Vorgänge'],
  ['dokumente', 'Dokumente'],
] as const satisfies readonly (readonly [Uebergabetabelle, string])[];

export type Uebergabezahlen = Readonly<Record<(typeof UEBERGABE_ZAEHLUNG)[number][0], number>>;

export function uebergabezahlen(
  tabellen: Readonly<Record<string, readonly unknown[]>>,
): Uebergabezahlen {
  const zahlen = UEBERGABE_ZAEHLUNG.map(([tabelle]) => [tabelle, tabellen[tabelle]?.length ?? 0]);
  return Object.fromEntries(zahlen) as Uebergabezahlen;
}
