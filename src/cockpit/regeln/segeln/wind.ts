/*
 * Holds the wind units and the sixteen compass points, and converts between stored values, degrees
 * and the words shown. Compass points are stored in their German short form, and their place in
 * the list gives the angle, so its order must stay.
 */
import type { Wahl } from '../../../kern/regeln/feld.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { ganzeGrad } from '../seemann/geometrie.ts';

export const WIND_KURZ = { bft: 'Bft', kn: 'kn', ms: 'm/s', kmh: 'km/h' } as const;

export type Windeinheit = keyof typeof WIND_KURZ;

export const WIND_EINHEITEN = [
  { wert: 'bft', label: 'Beaufort (Bft)' },
  { wert: 'kn', label: 'Knoten (kn)' },
  { wert: 'ms', label: 'Meter je Sekunde (m/s)' },
  { wert: 'kmh', label: 'km/h' },
] as const satisfies readonly Wahl[];

/** Clockwise from north. */
export const HIMMEL: readonly string[] =
  'N NNO NO ONO O OSO SO SSO S SSW SW WSW W WNW NW NNW'.split(' ');

export function windEinheitVon(wert: unknown): Windeinheit | null {
  return WIND_EINHEITEN.find((einheit) => einheit.wert === wert)?.wert ?? null;
}

export function himmelsstrich(grad: number): string {
  // The remainder closes the circle: 350 / 22.5 rounds to 16, which becomes 0 and so N.
  return HIMMEL[Math.round(ganzeGrad(grad) / 22.5) % HIMMEL.length] ?? '';
}

/** Where the true wind comes from, as an event tells: what somebody has seen before what was forecast. */
export function windAus({ windRichtung, windArt, wetterWindAus }: Werte): number | null {
  // Apparent wind, a missing direction or an unknown one gives -1 and falls back to the forecast.
  // SW stands at place 10, which makes 225°.
  const strich = windArt === 'scheinbar' ? -1 : HIMMEL.indexOf(String(windRichtung));
  return strich < 0 ? zahlOderNull(wetterWindAus) : strich * 22.5;
}
