/** When each point of a route is reached at a constant speed. All times are the device's own. */

import { dauer } from '../../../kern/regeln/hilfen/zeiten.ts';
import { lokaleDatumZeit, MINUTE_MS, zweistellig } from '../../../kern/regeln/zeit.ts';
import type { Position, Routenpunkt } from './punkt.ts';
import { geschwindigkeitKmh } from './tempo.ts';

/**
 * Both km and minuten count from the start of the route, not from the row before. Without a
 * readable departure eta is null in each row.
 */
export interface Fahrplanzeile extends Position {
  readonly nr: number;
  readonly name: string | null;
  readonly km: number;
  readonly minuten: number;
  readonly eta: string | null;
}

export type Fahrplan =
  | { readonly ok: false; readonly grund: 'keine_route' | 'keine_geschwindigkeit' }
  | {
      readonly ok: true;
      readonly laengeKm: number;
      readonly dauerMin: number;
      readonly abfahrt: string | null;
      readonly ankunft: string | null;
      readonly zeilen: readonly Fahrplanzeile[];
    };

export function fahrplan(
  punkte: readonly Routenpunkt[],
  opt: { geschwindigkeit?: unknown; einheit?: unknown; abfahrt?: string | null },
): Fahrplan {
  const ziel = punkte.at(-1);
  if (!ziel || punkte.length < 2) return { ok: false, grund: 'keine_route' };
  const kmh = geschwindigkeitKmh(opt.geschwindigkeit, opt.einheit);
  // This also catches 0, by which fahrminuten would otherwise divide.
  if (!kmh) return { ok: false, grund: 'keine_geschwindigkeit' };
  const abfahrtMs = zeitMs(opt.abfahrt);
  // The comparison is with null because 0 is a valid instant.
  const nach = (minuten: number) =>
    abfahrtMs === null ? null : zeitIso(abfahrtMs + minuten * MINUTE_MS);
  const zeilen = punkte.map(({ name, breite, laenge, km }, i) => {
    // Rounding the whole way to each point keeps errors from adding up: at 50 km/h, points at 1, 2
    // and 3 km are reached after 1, 2 and 4 minutes, while three rounded legs would give 3.
    const minuten = fahrminuten(km, kmh);
    return { nr: i + 1, name: name || null, breite, laenge, km, minuten, eta: nach(minuten) };
  });
  // The same calculation as in the last row, so ankunft equals its eta.
  const dauerMin = fahrminuten(ziel.km, kmh);
  return {
    ok: true,
    laengeKm: ziel.km,
    dauerMin,
    abfahrt: nach(0),
    ankunft: nach(dauerMin),
    zeilen,
  };
}

export function fahrminuten(km: number, kmh: number): number {
  return Math.round((km / kmh) * 60);
}

/** The instant of a text that begins like 2026-06-01T08:00. */
export function zeitMs(iso: string | null | undefined): number | null {
  // The pattern has no end anchor: seconds or a zone after the minutes are ignored, and the digits
  // count as local time.
  const teile = /^(\d{4})-(\d{2})-(\d{2})T(\d{2}):(\d{2})/.exec(iso ?? '');
  if (!teile) return null;
  const [jahr = 0, monat = 0, tag, stunde, minute] = teile.slice(1).map(Number);
  // Date counts months from 0, hence the subtraction.
  return new Date(jahr, monat - 1, tag, stunde, minute).getTime();
}

export function zeitIso(ms: number): string {
  return lokaleDatumZeit(ms);
}

/** Such as 45 min, 2 h or 2 h 05 min. */
export function dauerText(minuten: number): string {
  return dauer(minuten).replace(' 00 min', '');
}

/** Such as 14:05, and 03.11. 14:05 on another day than that of the reference. */
export function sekText(sek: number, bezugMs?: number | null): string {
  // The point's time comes in seconds, the reference in milliseconds.
  const ms = sek * 1000;
  const uhrzeit = zeitIso(ms).slice(-5);
  const tag = tagUndMonat(ms);
  return bezugMs == null || tag === tagUndMonat(bezugMs) ? uhrzeit : `${tag} ${uhrzeit}`;
}

function tagUndMonat(ms: number): string {
  const d = new Date(ms);
  return `${zweistellig(d.getDate())}.${zweistellig(d.getMonth() + 1)}.`;
}
