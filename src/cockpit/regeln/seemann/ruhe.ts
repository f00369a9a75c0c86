/** What the detectors of tacks and manoeuvres share: a short series of fixes, and its calm end. */

import { winkel } from './geometrie.ts';

/** A course counts as calm when it spreads over no more degrees for so many seconds. */
export interface Ruheregel {
  readonly ruhigSek: number;
  readonly ruhigGrad: number;
}

export const RUHE_STANDARD: Ruheregel = { ruhigSek: 20, ruhigGrad: 10 };
/** A longer gap between two fixes breaks a series. */
export const LUECKE_MS = 10_000;

/** A fix with its course, as it came and without its jumps at north. */
export interface Kurspunkt {
  readonly t: number;
  readonly k: number;
  readonly u: number;
}

const MAX_PUNKTE = 400;
export const MIN_PUNKTE = 3;

export function aufnehmen<P>(punkte: P[], punkt: P): void {
  if (punkte.push(punkt) > MAX_PUNKTE) punkte.shift();
}

/** After a gap the series begins anew. */
export function kursAufnehmen<P extends Kurspunkt>(punkte: P[], punkt: Omit<P, 'u'>): void {
  if (punkt.t - (punkte.at(-1)?.t ?? punkt.t) > LUECKE_MS) punkte.length = 0;
  const davor = punkte.at(-1);
  const u = davor ? davor.u + winkel(davor.k, punkt.k) : punkt.k;
  aufnehmen(punkte, { ...punkt, u } as P);
}

/**
 * The newest points, as far back as they follow each other without a gap and `passt` takes them.
 * Nothing unless they are enough and span so many seconds.
 */
export function letzteStrecke<P extends { readonly t: number }>(
  punkte: readonly P[],
  sekunden: number,
  passt: (punkt: P) => boolean,
): [P, ...P[]] | null {
  const bruch = punkte.findLastIndex(
    (punkt, i) => (punkte[i + 1] ?? punkt).t - punkt.t > LUECKE_MS || !passt(punkt),
  );
  const [erster, ...weitere] = punkte.slice(bruch + 1);
  const letzter = weitere.at(-1);
  if (!erster || !letzter || weitere.length + 1 < MIN_PUNKTE) return null;
  return letzter.t - erster.t >= sekunden * 1000 ? [erster, ...weitere] : null;
}

/** Takes values one by one and tells the largest so far and how far they spread. */
export function streuung(): (wert: number) => { readonly max: number; readonly breite: number } {
  let [min, max] = [Infinity, -Infinity];
  return (wert) => {
    min = Math.min(min, wert);
    max = Math.max(max, wert);
    return { max, breite: max - min };
  };
}
