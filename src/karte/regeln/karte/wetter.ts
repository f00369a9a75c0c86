/** The weather at the own position as an entry of the logbook, and the rhythm of such entries. */

import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { heisst } from '../../../logbuch/regeln/logbuch/artnamen.ts';
import * as Routen from '../../../routen/regeln/routen/index.ts';
import { wetterTeile } from '../../../routen/regeln/wettertexte.ts';

/** The two kinds of events that are tools: one fetches the weather, the other only opens the map. */
export const WETTER_ART = 'Wetter';
export const KARTE_ART = 'Karte';

export const RHYTHMEN = [
  { wert: 0, label: 'Aus' },
  { wert: 30, label: 'Alle 30 Minuten' },
  { wert: 60, label: 'Jede Stunde' },
  { wert: 120, label: 'Alle 2 Stunden' },
  { wert: 180, label: 'Alle 3 Stunden' },
  { wert: 360, label: 'Alle 6 Stunden' },
] as const;

export const NEUER_VERSUCH_MS = 600_000;

export function istWetterArt(name: unknown): boolean {
  return heisst(name, WETTER_ART);
}

export function istKartenArt(name: unknown): boolean {
  return heisst(name, KARTE_ART);
}

export function rhythmusGueltig(wert: unknown): number | null {
  const minuten = Routen.zahl(wert);
  return RHYTHMEN.find((rhythmus) => rhythmus.wert === minuten)?.wert ?? null;
}

export function wetterJetztUrl(breite: number, laenge: number, windEinheit?: string): string {
  return nurZweiTage(Routen.wetterUrl(breite, laenge, windEinheit));
}

export function meerJetztUrl(breite: number, laenge: number): string {
  return nurZweiTage(Routen.marineUrl(breite, laenge));
}

export function wetterJetztText(
  w: Partial<Routen.Wetter> | null,
  m: Partial<Routen.Meer> | null,
  einheit: string,
  automatisch = false,
): string | null {
  const werte = wetterTeile(w, m, einheit).join(', ');
  if (!werte) return null;
  return `Wetter${automatisch ? ' (automatisch)' : ''}: ${werte}. Modellwert der aktuellen Stunde (Open-Meteo), nicht gemessen.`;
}

export function letztesWetterMs(
  ereignisse: readonly {
    artName: string;
    datum: string;
    zeit?: string | null;
    /** Its instant, where the clock may have been set back since. */
    geschehen?: string;
  }[],
): number | null {
  const zeitpunkte = ereignisse
    .filter(({ artName, datum }) => istWetterArt(artName) && /^\d{4}-\d{2}-\d{2}$/.test(datum))
    .map(({ datum, zeit, geschehen }) =>
      Date.parse(geschehen ?? `${datum}T${zeit?.match(/^\d\d:\d\d/)?.[0] ?? '00:00'}`),
    )
    .filter(Number.isFinite);
  return zeitpunkte.length > 0 ? Math.max(...zeitpunkte) : null;
}

/** After an attempt there is a pause, however it ended. */
export function wetterFaellig(
  minuten: number,
  letzteMs: number | null | undefined,
  versuchMs: number | null | undefined,
  jetztMs: number,
): boolean {
  const vergangen = (seit: number | null | undefined) => jetztMs - (seit ?? -Infinity);
  if (!(minuten > 0) || vergangen(versuchMs) < NEUER_VERSUCH_MS) return false;
  return vergangen(letzteMs) >= minuten * MINUTE_MS;
}

function nurZweiTage(url: string): string {
  return url.replace(/forecast_days=\d+/, 'forecast_days=2');
}
