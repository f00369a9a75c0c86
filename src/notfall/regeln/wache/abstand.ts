/*
 * Turns two positions in degrees into a distance in metres and a bearing, and puts both into words
 * for display.
 */
import { bogenmass, grosskreis } from '../../../kern/regeln/ortung/erde.ts';
import { mitKomma } from '../../../kern/regeln/zahl.ts';

const ERDRADIUS_M = 6_371_000;
const RICHTUNGEN = ['N', 'NO', 'O', 'SO', 'S', 'SW', 'W', 'NW'] as const;

export type Himmelsrichtung = (typeof RICHTUNGEN)[number];

export const RICHTUNG_WORT: Readonly<Record<Himmelsrichtung, string>> = {
  N: 'Nord',
  NO: 'Nordost',
  O: 'Ost',
  SO: 'Südost',
  S: 'Süd',
  SW: 'Südwest',
  W: 'West',
  NW: 'Nordwest',
};

export function meter(b1: number, l1: number, b2: number, l2: number): number {
  // The great circle comes as an angle in radians; times the radius it is metres.
  return grosskreis(b1, l1, b2, l2) * ERDRADIUS_M;
}

/** From the first position to the second, in degrees from north. */
export function richtungGrad(b1: number, l1: number, b2: number, l2: number): number {
  const [von, nach, dl] = [bogenmass(b1), bogenmass(b2), bogenmass(l2 - l1)];
  const ost = Math.sin(dl) * Math.cos(nach);
  const nord = Math.cos(von) * Math.sin(nach) - Math.sin(von) * Math.cos(nach) * Math.cos(dl);
  // `atan2` gives −180 to 180; due west is −90 and becomes 270.
  return ((Math.atan2(ost, nord) * 180) / Math.PI + 360) % 360;
}

export function himmelsrichtung(grad: number): Himmelsrichtung {
  // 350 / 45 rounds to 8, and the remainder brings it back to 0, north.
  return RICHTUNGEN[Math.round(grad / 45) % 8] ?? 'N';
}

export function abstandText(m: number | null | undefined): string {
  if (m === null || m === undefined) return '–';
  // From 1000 metres on, one decimal: 2540 becomes 25 hundreds, so 2.5 km.
  return m >= 1000 ? `${mitKomma(Math.round(m / 100) / 10)} km` : `${Math.round(m)} m`;
}
