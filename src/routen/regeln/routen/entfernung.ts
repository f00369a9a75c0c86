import type { Position } from './punkt.ts';

export const ERDRADIUS_KM = 6371.0088;
export const KM_PRO_SM = 1.852;

/** Great-circle distance between two positions in degrees. */
export function entfernungKm(b1: number, l1: number, b2: number, l2: number): number {
  const sinBreite = Math.sin(bogenmass(b2 - b1) / 2);
  const sinLaenge = Math.sin(bogenmass(l2 - l1) / 2);
  const a = sinBreite ** 2 + Math.cos(bogenmass(b1)) * Math.cos(bogenmass(b2)) * sinLaenge ** 2;
  return 2 * ERDRADIUS_KM * Math.asin(Math.min(1, Math.sqrt(a)));
}

export function abstandKm(von: Position, nach: Position): number {
  return entfernungKm(von.breite, von.laenge, nach.breite, nach.laenge);
}

/** The initial course of the great circle in whole degrees from true north, 0 to 359. */
export function peilung(b1: number, l1: number, b2: number, l2: number): number {
  const [von, nach, nachOsten] = [bogenmass(b1), bogenmass(b2), bogenmass(l2 - l1)];
  const ost = Math.sin(nachOsten) * Math.cos(nach);
  const nord =
    Math.cos(von) * Math.sin(nach) - Math.sin(von) * Math.cos(nach) * Math.cos(nachOsten);
  return Math.round((Math.atan2(ost, nord) * 180) / Math.PI + 360) % 360;
}

export function kursNach(von: Position, nach: Position): number {
  return peilung(von.breite, von.laenge, nach.breite, nach.laenge);
}

export function bogenmass(grad: number): number {
  return (grad * Math.PI) / 180;
}
