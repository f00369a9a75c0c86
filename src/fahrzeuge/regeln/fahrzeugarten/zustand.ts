import { type Anpassungen, KEINE_ANPASSUNGEN } from './anpassungen.ts';
import { type Artenbaum, artenbaumAus } from './artenbaum.ts';

/**
 * The tree of vehicle kinds is asked by every list, page and check, so it is kept in memory from
 * one change to the next. This is the only state that rules hold.
 */
let anpassungen = KEINE_ANPASSUNGEN;
let baum: Artenbaum | null = null;

export function geltendeAnpassungen(): Anpassungen {
  return anpassungen;
}

export function anpassen(aenderung: Partial<Anpassungen>): void {
  anpassungen = { ...anpassungen, ...aenderung };
  baum = null;
}

export function artenbaum(): Artenbaum {
  baum ??= artenbaumAus(anpassungen);
  return baum;
}

/** With the deleted ones, of which a vehicle can still come. */
export function ganzerArtenbaum(): Artenbaum {
  return artenbaumAus(anpassungen, true);
}
