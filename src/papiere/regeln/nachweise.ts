import type { Wahl } from '../../kern/regeln/feld.ts';

/** The value types of the rows that a user adds to a proof kind. */
export const FELDTYPEN: readonly Wahl[] = [
  { wert: 'text', label: 'Text' },
  { wert: 'datum', label: 'Datum' },
  { wert: 'zahl', label: 'Zahl' },
];
