/** Where a position lies on a planned route, and how that compares with the timetable. */

import { runden } from '../../kern/regeln/zahl.ts';
import { MINUTE_MS, STUNDE_MS, uhrzeit } from '../../kern/regeln/zeit.ts';
import { lotAufRoute, type Routenlage } from '../../routen/regeln/routen/lot.ts';
import { gueltig, type Routenpunkt } from '../../routen/regeln/routen/punkt.ts';

/**
 * Whatever is missing here, except `maxAbstandKm`, makes the delay null.
 */
export interface Verspaetungsfrage {
  readonly position?: Routenlage | null;
  readonly kmh?: number | null;
  readonly abfahrtMs?: number | null;
  readonly jetztMs?: number | null;
  readonly maxAbstandKm?: number | null;
}

/**
 * Stands in when the question names no limit; a limit of 0 is kept.
 */
const MAX_ABSTAND_KM = 3;
/** More than twelve hours off the plan is another trip. */
const MAX_VERSPAETUNG_MIN = 720;
const IM_PLAN_MIN = 5;

/**
 * Null without a usable route or position. Both distances are rounded to ten metres, so a limit is
 * compared with the rounded value.
 */
export function aufRoute(
  punkte: readonly Routenpunkt[] | null | undefined,
  breite: number,
  laenge: number,
): Routenlage | null {
  if (!punkte || !gueltig(breite, laenge)) return null;
  const lage = lotAufRoute(punkte, { breite, laenge });
  return lage && { ...lage, km: runden(lage.km, 2), abstandKm: runden(lage.abstandKm, 2) };
}

/** Whole minutes later than planned; negative when earlier. */
export function verspaetungMin(frage: Verspaetungsfrage | null | undefined): number | null {
  const { position, kmh, abfahrtMs, jetztMs, maxAbstandKm } = frage ?? {};
  // A speed of 0 is caught here too, before it becomes a divisor.
  if (!position || !kmh || kmh < 0) return null;
  // Checked by type, because 0 is a valid instant.
  if (typeof abfahrtMs !== 'number' || typeof jetztMs !== 'number') return null;
  // Before the departure there is no delay yet. The limit itself still counts as on the route.
  if (jetztMs < abfahrtMs || position.abstandKm > (maxAbstandKm ?? MAX_ABSTAND_KM)) return null;
  // 10 km at 10 km/h are due 60 minutes after the departure; at minute 125 that makes 65 late.
  const geplantMs = abfahrtMs + (position.km / kmh) * STUNDE_MS;
  const minuten = Math.round((jetztMs - geplantMs) / MINUTE_MS);
  return Math.abs(minuten) <= MAX_VERSPAETUNG_MIN ? minuten : null;
}

/**
 * Expects whole minutes. Parts that are zero are left out: 65 gives '1 h 5 min', -60 gives '1 h'.
 * Null gives an empty text.
 */
export function verspaetungText(minuten: number | null | undefined): string {
  if (typeof minuten !== 'number') return '';
  const betrag = Math.abs(minuten);
  if (betrag < IM_PLAN_MIN) return 'im Plan';
  const [h, min] = [Math.floor(betrag / 60), betrag % 60];
  const dauer = [h > 0 && `${h} h`, min > 0 && `${min} min`].filter(Boolean).join(' ');
  return `${dauer} ${minuten > 0 ? 'später' : 'früher'} als geplant`;
}

export function etaText(ms: number): string {
  return uhrzeit(ms);
}
