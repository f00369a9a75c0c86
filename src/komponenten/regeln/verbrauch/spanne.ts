import { gruppiere } from '../../../kern/regeln/listen.ts';
import { summe } from '../zahlen.ts';

/** From one reading of a counter to a later one. Nothing compares the readings of two counters. */
export interface Spanne {
  readonly zaehler: string;
  readonly von: number;
  readonly bis: number;
}

/** What they cover together: what some have in common counts once. */
export function gemeinsam(spannen: readonly Spanne[]): number {
  return summe([...gruppiere(spannen, ({ zaehler }) => zaehler).values()].map(aufEinem));
}

function aufEinem(spannen: readonly Spanne[]): number {
  let gezaehltBis = Number.NEGATIVE_INFINITY;
  const neue = spannen
    .toSorted((a, b) => a.von - b.von)
    .map(({ von, bis }) => {
      const neu = Math.max(0, bis - Math.max(gezaehltBis, von));
      gezaehltBis = Math.max(gezaehltBis, bis);
      return neu;
    });
  return summe(neue);
}
