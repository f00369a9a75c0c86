/** Directions lie on a circle: 359° and 1° are 2° apart, and 0° is a course like any other. */
import * as Logbuch from '../../../logbuch/regeln/logbuch/position.ts';

export { entfernungMeter as meter } from '../../../logbuch/regeln/logbuch/ortsnamen.ts';
export { peilung as richtung } from '../../../routen/regeln/routen/entfernung.ts';

export interface Ort {
  readonly breite: number;
  readonly laenge: number;
}

export const SM_M = 1852;
/** Knots in one metre per second. */
export const KN = 1.943844;

/** From -180 to 180, negative to port. Half a turn keeps the sign of `nach - von`. */
export function winkel(von: number, nach: number): number {
  const rest = (nach - von) % 360;
  if (rest > 180) return rest - 360;
  return rest < -180 ? rest + 360 : rest + 0;
}

/** Whole degrees, 0 to 359. */
export function ganzeGrad(grad: number): number {
  return ((Math.round(grad) % 360) + 360) % 360;
}

/** Such as 045°. */
export function kursText(grad: number): string {
  return Logbuch.kursText(ganzeGrad(grad));
}
