/*
 * Derives what the engine switches show: the layout of the bar, the label of a single switch, and
 * the short names that could be confused. The functions keep no state and take just the fields
 * they need from the engine entries.
 */
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Schaltereintrag } from '../schaltereintrag.ts';

/** Up to so many engines each have a switch of their own in the bar of the cockpit. */
export const MAX_EINZELN = 2;

export interface Leiste {
  readonly modus: 'keine' | 'einzeln' | 'sammel';
  readonly laufen: number;
  readonly gesamt: number;
  /** What the one switch for many engines says. */
  readonly text: string | null;
}

export interface Beschriftung {
  readonly name: string;
  readonly aktion: 'Start' | 'Stopp';
  readonly zustand: 'laeuft' | 'aus';
}

export function leiste(motoren: readonly Pick<Schaltereintrag, 'laeuft'>[]): Leiste {
  const gesamt = motoren.length;
  const laufen = motoren.filter(({ laeuft }) => laeuft).length;
  if (gesamt <= MAX_EINZELN) {
    return { modus: gesamt === 0 ? 'keine' : 'einzeln', laufen, gesamt, text: null };
  }
  const text = laufen === 0 ? 'keiner läuft' : `${laufen} von ${gesamt} laufen`;
  return { modus: 'sammel', laufen, gesamt, text };
}

/**
 * `aktion` is what a press would do and `zustand` what holds now, so a running engine offers
 * "Stopp".
 */
export function schalter({ kurz, laeuft }: Pick<Schaltereintrag, 'kurz' | 'laeuft'>): Beschriftung {
  return { name: kurz, aktion: laeuft ? 'Stopp' : 'Start', zustand: laeuft ? 'laeuft' : 'aus' };
}

/**
 * Returns the upper-case form, once per clash: "mo" and "Mo" give "MO". Names used once map to an
 * empty list, which flatMap drops.
 */
export function doppelteKurznamen(motoren: readonly Pick<Schaltereintrag, 'kurz'>[]): string[] {
  const jeName = gruppiere(motoren, ({ kurz }) => kurz.toUpperCase());
  return [...jeName].flatMap(([name, gleiche]) => (gleiche.length > 1 ? name : []));
}
