import { runden } from '../../../kern/regeln/zahl.ts';
import { entfernungKm } from './entfernung.ts';
import type { Position, Wegpunkt } from './punkt.ts';
import { bleibendeNummern } from './vereinfachen.ts';

/** At most this many points of a way are kept, unless more of them have names. */
export const MAX_PUNKTE = 800;

/** Measures a way and thins it. Distances and length are those of all points, so they stay exact. */
export function punkteAufbereiten<P extends Wegpunkt>(
  punkte: readonly P[],
): { punkte: (P & { km: number })[]; laengeKm: number } {
  const bleibende = bleibendeNummern(punkte, MAX_PUNKTE);
  const gemessene: (P & { km: number })[] = [];
  let summe = 0;
  punkte.forEach((punkt, nummer) => {
    const { breite, laenge } = punkte[nummer - 1] ?? punkt;
    summe += entfernungKm(breite, laenge, punkt.breite, punkt.laenge);
    if (bleibende.has(nummer)) gemessene.push({ ...punkt, km: runden(summe, 3) });
  });
  return { punkte: gemessene, laengeKm: runden(summe, 3) };
}

/** The position at a distance along a way; before its start the first point, past its end the last. */
export function punktBeiKm(
  punkte: readonly (Position & { km: number })[],
  km: number,
): Position | null {
  const nummer = punkte.findIndex((punkt) => punkt.km >= km);
  const ziel = punkte[nummer] ?? punkte.at(-1);
  if (!ziel) return null;
  const start = nummer > 0 ? punkte[nummer - 1] : undefined;
  if (!start) return { breite: ziel.breite, laenge: ziel.laenge };
  const spanne = ziel.km - start.km;
  return zwischen(start, ziel, spanne > 0 ? (km - start.km) / spanne : 0);
}

/** Interpolates on the shorter way round the earth, so that a leg over the date line stays there. */
function zwischen(start: Position, ziel: Position, anteil: number): Position {
  const nachOsten = ziel.laenge - start.laenge;
  const umrundung = Math.abs(nachOsten) > 180 ? 360 * Math.sign(nachOsten) : 0;
  const laenge = start.laenge + (nachOsten - umrundung) * anteil;
  return {
    breite: start.breite + (ziel.breite - start.breite) * anteil,
    laenge: Math.abs(laenge) > 180 ? laenge - 360 * Math.sign(laenge) : laenge,
  };
}
