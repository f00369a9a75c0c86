/*
 * Keeps the bounds of a watch's radius in metres, the choices for each kind and a suggestion drawn
 * from depth and length. The keys of `RADIEN` also decide which kinds `neu` and `lesen` accept.
 */
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Wachart } from './dokument.ts';

export const RADIEN: Readonly<Record<Wachart, readonly number[]>> = {
  anker: [30, 50, 80, 120],
  standort: [20, 50, 100, 250],
};
export const MIN_RADIUS = 10;
export const MAX_RADIUS = 1000;

export function radiusOk(r: unknown): boolean {
  return istZahl(r) && r >= MIN_RADIUS && r <= MAX_RADIUS;
}

export function radiusVerlangen(r: unknown): void {
  if (radiusOk(r)) return;
  throw new Error(`Der Radius muss zwischen ${MIN_RADIUS} und ${MAX_RADIUS} Metern liegen.`);
}

/** A rule of thumb: five times the depth of chain, and the boat at its end. */
export function radiusVorschlag(tiefeM: number, laengeM: number): number | null {
  // The negated test refuses NaN as well as zero.
  if (!(tiefeM > 0)) return null;
  // 4 m of depth and 10 m of boat give 20 + 10 = 30.
  const kette = Math.round(5 * tiefeM + Math.max(laengeM, 0));
  return Math.min(MAX_RADIUS, Math.max(MIN_RADIUS, kette));
}
