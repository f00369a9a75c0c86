import type { Datei } from './saetze.ts';

/** How many files there are, and the size that they state together. */
export interface Belegung {
  readonly anzahl: number;
  readonly bytes: number;
}

export function belegung(dateien: readonly Datei[]): Belegung {
  const bytes = dateien.reduce((summe, { groesse }) => summe + (Number(groesse) || 0), 0);
  return { anzahl: dateien.length, bytes };
}
