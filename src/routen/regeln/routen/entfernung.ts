import { bogenmass, grosskreis, richtungNach } from '../../../kern/regeln/ortung/erde.ts';
import type { Position } from './punkt.ts';

export const ERDRADIUS_KM = 6371.0088;

/** Great-circle distance between two positions in degrees. */
export function entfernungKm(b1: number, l1: number, b2: number, l2: number): number {
  return ERDRADIUS_KM * grosskreis(b1, l1, b2, l2);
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
  return Math.round(richtungNach(ost, nord)) % 360;
}

export function kursNach(von: Position, nach: Position): number {
  return peilung(von.breite, von.laenge, nach.breite, nach.laenge);
}
