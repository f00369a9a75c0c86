/** How far it is from one place to another: along a route that both lie on, else in a straight line. */
import { abstandKm, bogenmass } from '../routen/entfernung.ts';
import { hatPosition, type Routenpunkt } from '../routen/punkt.ts';
import { runden } from '../routen/zahl.ts';

export interface Strecke {
  readonly km: number;
  readonly art: 'route' | 'luftlinie';
}

/** The foot point of a place on a route: how far along it lies, and how far off the place is. */
export interface Routenstelle {
  readonly km: number;
  readonly abstandKm: number;
}

/** A place this near to a route lies on it. */
export const NAHE_KM = 5;

const KM_JE_LAENGENGRAD = 111.32;
const KM_JE_BREITENGRAD = 110.57;

export function strecke(
  punkte: readonly Routenpunkt[] | null | undefined,
  start: unknown,
  ziel: unknown,
): Strecke | null {
  const luftlinie = luftlinieKm(start, ziel);
  if (luftlinie === null) return null;
  const [von, bis] = [kmAufRoute(punkte, start), kmAufRoute(punkte, ziel)];
  if (von === null || bis === null) return { km: runden(luftlinie, 1), art: 'luftlinie' };
  return { km: runden(Math.abs(bis - von), 1), art: 'route' };
}

export function luftlinieKm(a: unknown, b: unknown): number | null {
  return hatPosition(a) && hatPosition(b) ? abstandKm(a, b) : null;
}

/** How far along a route a place lies; nothing when it lies off the route. */
export function kmAufRoute(
  punkte: readonly Routenpunkt[] | null | undefined,
  ort: unknown,
): number | null {
  const stelle = naechsterAufRoute(punkte, ort);
  return stelle && stelle.abstandKm <= NAHE_KM ? stelle.km : null;
}

/** Measured in a flat plane around the place; of equally near legs the earlier one counts. */
export function naechsterAufRoute(
  punkte: readonly Routenpunkt[] | null | undefined,
  ort: unknown,
): Routenstelle | null {
  if (!punkte || !hatPosition(ort)) return null;
  const nachOsten = Math.cos(bogenmass(ort.breite)) * KM_JE_LAENGENGRAD;
  const ebene = punkte.map(({ breite, laenge, km }) => ({
    x: (laenge - ort.laenge) * nachOsten,
    y: (breite - ort.breite) * KM_JE_BREITENGRAD,
    km,
  }));
  return ebene.reduce<Routenstelle | null>((beste, b, i) => {
    const a = ebene[i - 1];
    if (!a) return beste;
    const [dx, dy] = [b.x - a.x, b.y - a.y];
    const l2 = dx * dx + dy * dy;
    const t = l2 ? Math.min(1, Math.max(0, -(a.x * dx + a.y * dy) / l2)) : 0;
    const abstand = Math.hypot(a.x + t * dx, a.y + t * dy);
    return beste && beste.abstandKm <= abstand
      ? beste
      : { km: a.km + t * (b.km - a.km), abstandKm: abstand };
  }, null);
}
