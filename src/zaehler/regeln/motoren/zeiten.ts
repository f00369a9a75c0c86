import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import {
  lokaleDatumZeit,
  lokalesDatum,
  STUNDE_MS,
  zeitpunkteAusOrtszeit,
} from '../../../kern/regeln/zeit.ts';

/** To hundredths, as hour counters count. */
export function runde(zahl: number): number {
  return runden(zahl, 2) + 0;
}

/** Nothing when a time is unreadable or the stop lies before the start. */
export function laufStunden(start: string, stopp: string): number | null {
  const ms = Date.parse(stopp) - Date.parse(start);
  return ms >= 0 ? runde(ms / STUNDE_MS) : null;
}

/** Such as 12 min, 2 h or 1 h 25 min; the empty text for what is no duration. */
export function stundenText(stunden: unknown): string {
  if (!istZahl(stunden) || stunden < 0) return '';
  const minuten = Math.round(stunden * 60);
  const ganze = Math.floor(minuten / 60);
  const rest = minuten % 60;
  if (ganze === 0) return `${rest} min`;
  return rest === 0 ? `${ganze} h` : `${ganze} h ${rest} min`;
}

export function dauerText(ms: number): string {
  return stundenText(ms / STUNDE_MS);
}

/** The instant of a local date and time of day; nothing when either does not exist. */
export function zeitpunktAusOrtszeit(datum: unknown, zeit: unknown): string | null {
  return zeitpunkteAusOrtszeit(datum, zeit)[0] ?? null;
}

export function ortsdatum(instant: string): string {
  return lokalesDatum(instant);
}

export function ortszeit(instant: string): string {
  return lokaleDatumZeit(instant).slice(-5);
}

/** The local minute with which a text such as 2026-03-09T09:05 begins. */
export function ortszeitMs(text: unknown): number | null {
  const [minute = ''] = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}/.exec(String(text)) ?? [];
  const ms = Date.parse(minute);
  return Number.isNaN(ms) ? null : ms;
}
