/** How the forecast and the marine service are asked, and what they say of one moment. */
import { MEERDIENST, WETTERDIENST } from '../../../../kern/regeln/programm/bau.ts';
import { zahl } from '../zahl.ts';
import { stundenVon, zurStunde } from './stunden.ts';
import { wetterText } from './wettercodes.ts';

/**
 * Every field can be null on its own when its series has no value at that hour.
 */
export interface Wetter {
  readonly temperatur: number | null;
  readonly regenMm: number | null;
  readonly regenWahrscheinlichkeit: number | null;
  /** In the unit that was asked for, like the gusts. */
  readonly wind: number | null;
  readonly boeen: number | null;
  /** Where the wind comes from, in degrees. */
  readonly windRichtung: number | null;
  readonly code: number | null;
  /**
   * Null also for a code that the table of texts does not know.
   */
  readonly himmel: string | null;
}

export interface Meer {
  readonly welle: number | null;
  readonly wellenRichtung: number | null;
  readonly wellenPeriode: number | null;
  /** Metres above mean sea level. */
  readonly wasserstand: number | null;
  /**
   * Compares the hour before with the hour after; the level of the hour itself plays no part.
   */
  readonly trend: 'steigend' | 'fallend' | 'gleich' | null;
}

export type GekuerzteAntwort = { readonly hourly: Readonly<Record<string, unknown>> };

/**
 * The names must match those that wetterZurZeit reads. A name missing here raises no error, its
 * field just turns null.
 */
const WETTERREIHEN =
  'temperature_2m,precipitation,precipitation_probability,wind_speed_10m,wind_direction_10m,wind_gusts_10m,weather_code';
const MEERREIHEN = 'wave_height,wave_direction,wave_period,sea_level_height_msl';
/**
 * The hours are compared as seconds since 1970. A date written as text would be read by zahl as
 * little more than its year.
 */
const ZEITFORM = 'timezone=GMT&timeformat=unixtime';

/** Callers replace `&hourly=` and `forecast_days=…` in both addresses: keep the order of the keys. */
export function wetterUrl(breite: number, laenge: number, windEinheit?: string): string {
  // Anything but 'kn', a missing unit included, asks for km/h.
  const wind = `wind_speed_unit=${windEinheit === 'kn' ? 'kn' : 'kmh'}`;
  return `${WETTERDIENST}/v1/forecast?${ort(breite, laenge)}&hourly=${WETTERREIHEN}&${wind}&${ZEITFORM}&forecast_days=16`;
}

export function marineUrl(breite: number, laenge: number): string {
  return `${MEERDIENST}/v1/marine?${ort(breite, laenge)}&hourly=${MEERREIHEN}&${ZEITFORM}&forecast_days=8`;
}

/** Only the hours of a window, its ends included; nothing for an answer without hours. */
export function kuerzen(antwort: unknown, vonSek: number, bisSek: number): GekuerzteAntwort | null {
  // One list of hour numbers cuts every series, so values stay beside their time. With hours 0,
  // 3600 and 7200 and a window from 3600 to 7200 the numbers are 1 and 2. A window that meets no
  // hour gives empty series, not null.
  const stunden = stundenVon(antwort);
  if (!stunden) return null;
  const nummern = stunden.time.flatMap((zeit, nummer) => {
    // An hour whose time cannot be read is dropped, since it cannot be placed in the window.
    const sek = zahl(zeit);
    return sek !== null && sek >= vonSek && sek <= bisSek ? [nummer] : [];
  });
  // `time` is one of the entries and is cut along with the rest. Entries that are no list pass
  // unchanged, and gaps become null.
  const reihen = Object.entries(stunden).map(([name, reihe]) => [
    name,
    Array.isArray(reihe) ? nummern.map((nummer) => reihe[nummer] ?? null) : reihe,
  ]);
  return { hourly: Object.fromEntries(reihen) };
}

/**
 * Null when no hour lies near enough to the moment; otherwise all values come from the same hour.
 */
export function wetterZurZeit(antwort: unknown, sek: number): Wetter | null {
  const lies = zurStunde(antwort, sek);
  if (!lies) return null;
  const code = lies('weather_code', 0);
  return {
    temperatur: lies('temperature_2m', 1),
    regenMm: lies('precipitation', 1),
    regenWahrscheinlichkeit: lies('precipitation_probability', 0),
    wind: lies('wind_speed_10m', 0),
    boeen: lies('wind_gusts_10m', 0),
    windRichtung: lies('wind_direction_10m', 0),
    code,
    himmel: wetterText(code),
  };
}

export function meerZurZeit(antwort: unknown, sek: number): Meer | null {
  const lies = zurStunde(antwort, sek);
  if (!lies) return null;
  // Reads the level so many hours from the chosen one. Before the first or after the last hour
  // there is no entry, so the trend is null there.
  const stand = (spaeter: number) => lies('sea_level_height_msl', 2, spaeter);
  const welle = lies('wave_height', 1);
  const wasserstand = stand(0);
  // Direction and period alone do not count as a sea: without wave height and level there is no
  // result.
  if (welle === null && wasserstand === null) return null;
  return {
    welle,
    wellenRichtung: lies('wave_direction', 0),
    wellenPeriode: lies('wave_period', 0),
    wasserstand,
    trend: wasserstand === null ? null : trend(stand(-1), stand(1)),
  };
}

/**
 * The levels arrive rounded to two decimals, so 1.001 and 1.004 count as equal.
 */
function trend(vorher: number | null, nachher: number | null): Meer['trend'] {
  if (vorher === null || nachher === null) return null;
  if (vorher === nachher) return 'gleich';
  return nachher > vorher ? 'steigend' : 'fallend';
}

function ort(breite: number, laenge: number): string {
  return `latitude=${encodeURIComponent(breite)}&longitude=${encodeURIComponent(laenge)}`;
}
