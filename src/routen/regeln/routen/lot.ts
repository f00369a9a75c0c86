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

/** Rounding makes no leg nearer than the same one on the way back. */
const GLEICH_NAH_KM = 0.001;

/** Of equally near legs the earlier one counts. */
export function lotAufRoute(
  punkte: readonly Routenpunkt[],
  ort: Position,
  nachNorden = KM_JE_BREITENGRAD,
): Routenlage | null {
  return loteAufRoute(punkte, ort, nachNorden).reduce<Routenlage | null>(
    (naechstes, lot) =>
      naechstes && naechstes.abstandKm < lot.abstandKm + GLEICH_NAH_KM ? naechstes : lot,
    null,
  );
}

/**
 * Each point at which a route, having come nearer to a place, leads away from it again, in the order of
 * the route. Measured in a flat plane around the place.
 */
export function loteAufRoute(
  punkte: readonly Routenpunkt[],
  ort: Position,
  nachNorden = KM_JE_BREITENGRAD,
): Routenlage[] {
  const nachOsten = KM_JE_LAENGENGRAD * Math.cos(bogenmass(ort.breite));
  const lote: Routenlage[] = [];
  const letzter = punkte.length - 1;
  let kamNaeher = false;
  for (let index = 1; index <= letzter; index++) {
    const [a, b] = [punkte[index - 1], punkte[index]];
    if (!a || !b) continue;
    const [ax, ay] = [(a.laenge - ort.laenge) * nachOsten, (a.breite - ort.breite) * nachNorden];
    const [dx, dy] = [(b.laenge - a.laenge) * nachOsten, (b.breite - a.breite) * nachNorden];
    const anteil = Math.min(1, Math.max(0, -(ax * dx + ay * dy) / (dx ** 2 + dy ** 2) || 0));
    if (anteil === 0 && (kamNaeher || index === 1)) {
      lote.push({ km: a.km, abstandKm: Math.hypot(ax, ay), index: Math.max(1, index - 1) });
    } else if (anteil > 0 && (anteil < 1 || index === letzter)) {
      const abstandKm = Math.hypot(ax + anteil * dx, ay + anteil * dy);
      lote.push({ km: a.km + anteil * (b.km - a.km), abstandKm, index });
    }
    kamNaeher = anteil === 1;
  }
  return lote;
}
