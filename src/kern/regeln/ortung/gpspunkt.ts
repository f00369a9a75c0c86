/** What track, speed figures and driven way agree on about a fix: when it counts, and when not. */

import { istZahl } from '../zahl.ts';
import { STUNDE_MS } from '../zeit.ts';

/** A fix as the counting rules take it. */
export interface Ortung {
  readonly breite: number;
  readonly laenge: number;
  readonly genauigkeit?: number | null;
  readonly zeitMs: number;
  /** Metres per second, as the receiver measured it. */
  readonly geschwindigkeit?: number | null;
}

export interface GpsPunkt {
  readonly breite: number;
  readonly laenge: number;
  readonly zeitMs: number;
  readonly genauigkeit: number;
}

/** Nothing is ever estimated for a longer span between two fixes. */
export const LUECKE_MS = 600_000;

/** Whoever has stood for so long has not made a break, but stayed. */
export const NACHT_MS = 4 * STUNDE_MS;

const GENAUIGKEIT_OHNE_ANGABE_M = 25;
const GENAUIGKEIT_GRENZE_M = 50;
const HOECHSTENS_KMH: Readonly<Record<string, number>> = { wasser: 80, luft: 1200 };
const HOECHSTENS_AN_LAND_KMH = 150;

/** Nothing for a fix that is no position on earth, or has no time. */
export function gpsPunkt(fix: Ortung | null | undefined): GpsPunkt | null {
  if (!fix) return null;
  const { breite, laenge, zeitMs, genauigkeit } = fix;
  if (![breite, laenge, zeitMs].every(Number.isFinite)) return null;
  if (Math.abs(breite) > 90 || Math.abs(laenge) > 180) return null;
  const bekannt = istZahl(genauigkeit);
  return { breite, laenge, zeitMs, genauigkeit: bekannt ? genauigkeit : GENAUIGKEIT_OHNE_ANGABE_M };
}

export function zuUngenau(punkt: GpsPunkt): boolean {
  return punkt.genauigkeit > GENAUIGKEIT_GRENZE_M;
}

/** Two fixes that lie fewer metres apart than this may well be the same spot. */
export function rauschenM(a: GpsPunkt, b: GpsPunkt): number {
  return Math.min(100, Math.max(15, a.genauigkeit + b.genauigkeit));
}

/** Zero when no time has passed, as after a clock went back. */
export function tempoKmh(km: number, dauerMs: number): number {
  return dauerMs > 0 ? km / (dauerMs / STUNDE_MS) : 0;
}

/** Faster than a vehicle of its world goes: the receiver has jumped. */
export function zuSchnell(kmh: number, welt: string): boolean {
  return kmh > (HOECHSTENS_KMH[welt] ?? HOECHSTENS_AN_LAND_KMH);
}

/** Whether the second point is the later one, or the only one. */
export function istSpaeter(erster: GpsPunkt | null, zweiter: GpsPunkt | null): boolean {
  return !!zweiter && (!erster || zweiter.zeitMs > erster.zeitMs);
}
