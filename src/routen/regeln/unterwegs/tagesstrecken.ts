import { runden } from '../../../kern/regeln/zahl.ts';
import type { Strecke } from '../etappen/strecke.ts';
import type { Planort } from '../ort.ts';
import type { Position, Routenpunkt } from '../routen/punkt.ts';
import { HAFEN_KM, kommende, kommendeAb, passagen } from './passagen.ts';

export interface Tagesenden {
  readonly start: Planort | Position | null;
  readonly ziel: Planort | null;
}

/** What a day travels of the route of its trip. */
export interface Tagesstrecke {
  /** Where along the route it begins, and where its goal lies. */
  readonly vonKm: number;
  readonly zielKm: number;
  /** Nothing where its start is not known, or lies off the route. */
  readonly strecke: Strecke | null;
}

/**
 * Lays the days of a trip along its route, one after the other: each goes on where the one before has
 * ended, so that the way home is not taken for the way out. A day whose goal lies off the route has none.
 */
export function tagesstrecken(
  punkte: readonly Routenpunkt[],
  tage: readonly (readonly [id: string, enden: Tagesenden])[],
): Map<string, Tagesstrecke> {
  const strecken = new Map<string, Tagesstrecke>();
  const ziele = tage.map(([, { ziel }]) => passagen(punkte, ziel));
  // Who stays in his harbour for a day does not use up the way that later days need.
  const reicht = (km: number, danach: number) =>
    ziele.slice(danach).every((ziel) => (ziel.at(-1) ?? km) >= km - HAFEN_KM);
  let gestern = { ziel: null as Tagesenden['ziel'], vonKm: 0, bisKm: 0 };
  for (const [i, [id, { start, ziel }]] of tage.entries()) {
    const starts = passagen(punkte, start);
    const [anfang] = start === gestern.ziel ? [] : kommende(starts, gestern.vonKm);
    const vonKm = anfang ?? gestern.bisKm;
    const moegliche = kommendeAb(ziele[i] ?? [], vonKm);
    const zielKm = moegliche.find((km) => reicht(km, i + 1)) ?? moegliche[0];
    gestern = { ziel, vonKm, bisKm: zielKm ?? vonKm };
    if (zielKm === undefined) continue;
    const km = runden(Math.abs(zielKm - vonKm), 1);
    strecken.set(id, { vonKm, zielKm, strecke: starts.length > 0 ? { km, art: 'route' } : null });
  }
  return strecken;
}
