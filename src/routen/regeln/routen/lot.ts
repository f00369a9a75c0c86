import {
  bogenmass,
  KM_JE_BREITENGRAD,
  KM_JE_LAENGENGRAD,
} from '../../../kern/regeln/ortung/erde.ts';
import type { Position, Routenpunkt } from './punkt.ts';

export interface Routenlage {
  /** Along the route, to its nearest point. */
  readonly km: number;
  readonly abstandKm: number;
  /** Of the point that ends the nearest segment. */
  readonly index: number;
}

/**
 * The point of a route that lies nearest to a place, measured in a flat plane around the place.
 * Of equally near legs the earlier one counts.
 */
export function lotAufRoute(
  punkte: readonly Routenpunkt[],
  ort: Position,
  nachNorden = KM_JE_BREITENGRAD,
): Routenlage | null {
  const nachOsten = KM_JE_LAENGENGRAD * Math.cos(bogenmass(ort.breite));
  const eben = punkte.map(({ breite, laenge, km }) => ({
    x: (laenge - ort.laenge) * nachOsten,
    y: (breite - ort.breite) * nachNorden,
    km,
  }));
  let lage: Routenlage | null = null;
  for (const [index, b] of eben.entries()) {
    const a = eben[index - 1];
    if (!a) continue;
    const [dx, dy] = [b.x - a.x, b.y - a.y];
    const anteil = Math.min(1, Math.max(0, -(a.x * dx + a.y * dy) / (dx ** 2 + dy ** 2) || 0));
    const abstandKm = Math.hypot(a.x + anteil * dx, a.y + anteil * dy);
    if (lage && abstandKm >= lage.abstandKm) continue;
    lage = { km: a.km + anteil * (b.km - a.km), abstandKm, index };
  }
  return lage;
}
