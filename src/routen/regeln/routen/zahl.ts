import { zahlOderNull } from '../../../kern/regeln/zahl.ts';

/** Reads a number as people and files write it: `7,5`, ` 7.5 kn`, `7.5`; null when there is none. */
export function zahl(x: unknown): number | null {
  const wert = typeof x === 'string' ? Number.parseFloat(x.replace(',', '.')) : x;
  return zahlOderNull(wert);
}

/** What `zahl` reads when it is above 0, as every speed, distance and measure must be. */
export function positiv(x: unknown): number | null {
  const wert = zahl(x);
  return wert !== null && wert > 0 ? wert : null;
}
