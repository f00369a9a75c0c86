import { type GpsPunkt, LUECKE_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';
import { MIN_FAHR_KMH } from './stand.ts';

/** Where something was seen, and when. */
export type Sichtung = Pick<GpsPunkt, 'breite' | 'laenge' | 'zeitMs'>;

/** The length of a ship, and what two receivers scatter. */
const NEBENEINANDER_M = 200;

/**
 * Whether a device goes along with a vehicle under way, by where that was seen last. It does if it can have
 * come from there at its own speed: one in a house near the water can't, however close the boat passes.
 * Nothing is said while it lies where the vehicle was, for so does one that stays behind.
 */
export function faehrtMit(
  geraet: Sichtung,
  kmh: number | null,
  fahrzeug: Sichtung,
): boolean | null {
  const dauerMs = Math.abs(geraet.zeitMs - fahrzeug.zeitMs);
  if (dauerMs > LUECKE_MS) return false;
  if (kmh === null) return null;
  const meter = entfernungMeter(geraet.breite, geraet.laenge, fahrzeug.breite, fahrzeug.laenge);
  if (meter > NEBENEINANDER_M + (kmh * 1000 * dauerMs) / STUNDE_MS) return false;
  return kmh >= MIN_FAHR_KMH || null;
}
