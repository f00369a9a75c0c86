/** Where a route passes a place: once, or again on the way home. */

import { NAHE_KM } from '../etappen/strecke.ts';
import { abstandKm } from '../routen/entfernung.ts';
import { loteAufRoute, type Routenlage } from '../routen/lot.ts';
import { hatPosition, type Routenpunkt } from '../routen/punkt.ts';

/** Within a harbour one has arrived, wherever the berth lies. */
export const HAFEN_KM = 1;

/** The kilometres at which a route comes to a place; nothing when the place lies off the route. */
export function passagen(punkte: readonly Routenpunkt[], ort: unknown): number[] {
  if (!hatPosition(ort)) return [];
  const lote = loteAufRoute(punkte, ort);
  const naechster = Math.min(...lote.map((lot) => lot.abstandKm));
  if (naechster > NAHE_KM) return [];
  // It may pass the mouth of the fjord before it comes to the harbour.
  const dortKm = 2 * naechster + HAFEN_KM / 2;
  const istFort = (von: Routenlage, bis: Routenlage) =>
    punkte.slice(von.index, bis.index).some((punkt) => abstandKm(punkt, ort) > dortKm);
  const besuche: Routenlage[] = [];
  for (const lot of lote.filter(({ abstandKm: km }) => km <= dortKm)) {
    const letzter = besuche.at(-1);
    if (!letzter || istFort(letzter, lot)) besuche.push(lot);
    else if (lot.abstandKm < letzter.abstandKm) besuche.splice(-1, 1, lot);
  }
  return besuche.map(({ km }) => km);
}

/** Those still ahead of whoever is at `km`; the last one where all lie behind. */
export function kommende(alle: readonly number[], km: number): readonly number[] {
  const voraus = alle.filter((einer) => einer >= km - HAFEN_KM);
  return voraus.length > 0 ? voraus : alle.slice(-1);
}

/** The same for whoever sets out at `km`: a way that begins at its goal leads round to it. */
export function kommendeAb(alle: readonly number[], km: number): readonly number[] {
  const voraus = kommende(alle, km);
  const [hier, ...weitere] = voraus;
  return hier !== undefined && hier <= km + HAFEN_KM ? [...weitere, hier] : voraus;
}
