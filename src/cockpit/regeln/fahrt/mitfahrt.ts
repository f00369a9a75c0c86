import { type GpsPunkt, LUECKE_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { MINUTE_MS, STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';
import { MIN_FAHR_KMH } from './stand.ts';

/** Where something was seen, and when. */
export type Sichtung = Pick<GpsPunkt, 'breite' | 'laenge' | 'zeitMs'>;

/** The length of a ship, and what two receivers scatter. */
const NEBENEINANDER_M = 200;

/** What devices with a network know of each other is no older. */
const NACHRICHT_MS = 2 * MINUTE_MS;

/**
 * Whether a device goes along with a vehicle under way, by where that was seen last. It does if it has come
 * from there just now, at its own speed. One in a house near the water has not, however close the boat
 * passes, nor has who brought the others to the quay and rides home by bus. Nothing is said while it lies
 * where the vehicle was, for so does one that stays behind. Of a vehicle that nobody has seen, whoever moves
 * tells where it is.
 */
export function faehrtMit(
  geraet: Sichtung,
  kmh: number | null,
  fahrzeug: Sichtung | null,
): boolean | null {
  const faehrt = (kmh ?? 0) >= MIN_FAHR_KMH || null;
  if (!fahrzeug) return faehrt;
  const dauerMs = Math.abs(geraet.zeitMs - fahrzeug.zeitMs);
  if (dauerMs > LUECKE_MS) return false;
  if (kmh === null) return null;
  const meter = entfernungMeter(geraet.breite, geraet.laenge, fahrzeug.breite, fahrzeug.laenge);
  const gefahrenM = (kmh * 1000 * Math.min(dauerMs, NACHRICHT_MS)) / STUNDE_MS;
  if (meter > NEBENEINANDER_M + gefahrenM) return false;
  return faehrt;
}
