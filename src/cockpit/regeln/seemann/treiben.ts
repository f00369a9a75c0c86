/** How something drifts in the water, for the search after a person over board. */

import { bogenmass, richtungNach } from '../../../kern/regeln/ortung/erde.ts';
import type { Ort } from './geometrie.ts';

/** A speed in knots and the direction toward which it sets. */
export interface Drift {
  readonly kn: number;
  readonly grad: number;
}

/** A share of the wind speed downwind, fanned out by so many degrees to each side. */
export const MOB_STANDARD = { driftProzent: 1.2, driftWinkel: 30 } as const;
/** The drift that is assumed while no wind is known. */
export const MOB_ANNAHME_KN = 0.5;
export const MOB_KREIS_MIN_M = 50;

const METER_JE_GRAD = 111_195;

/** Over the distances of a search the earth is flat. */
export function ziel(breite: number, laenge: number, grad: number, meter: number): Ort {
  const meterJeLaengengrad = METER_JE_GRAD * Math.max(0.05, Math.cos(bogenmass(breite)));
  return {
    breite: breite + (meter * Math.cos(bogenmass(grad))) / METER_JE_GRAD,
    laenge: laenge + (meter * Math.sin(bogenmass(grad))) / meterJeLaengengrad,
  };
}

export function summe(a: Drift, b: Drift): Drift {
  const anteil = (achse: (bogen: number) => number) =>
    a.kn * achse(bogenmass(a.grad)) + b.kn * achse(bogenmass(b.grad));
  const [nord, ost] = [anteil(Math.cos), anteil(Math.sin)];
  return { kn: Math.hypot(nord, ost), grad: richtungNach(ost, nord) };
}
