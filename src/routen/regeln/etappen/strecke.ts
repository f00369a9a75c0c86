/** How far it is from one place to another: along a route that both lie on, else in a straight line. */

import { runden } from '../../../kern/regeln/zahl.ts';
import { abstandKm } from '../routen/entfernung.ts';
import { lotAufRoute } from '../routen/lot.ts';
import { hatPosition, type Routenpunkt } from '../routen/punkt.ts';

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

/** Stages reckon with a rounder figure than the map. */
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

export function naechsterAufRoute(
  punkte: readonly Routenpunkt[] | null | undefined,
  ort: unknown,
): Routenstelle | null {
  if (!punkte || !hatPosition(ort)) return null;
  const lage = lotAufRoute(punkte, ort, KM_JE_BREITENGRAD);
  return lage && { km: lage.km, abstandKm: lage.abstandKm };
}
