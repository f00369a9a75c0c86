/*
 * Turns a weather code into a German text and a bearing into one of eight compass points, with
 * null for input that holds no number and for codes without a text.
 */
import { zahl } from '../zahl.ts';

/** The state of the sky by its WMO code. */
export const WETTER_CODES: Readonly<Record<number, string>> = {
  0: 'klar',
  1: 'überwiegend klar',
  2: 'wolkig',
  3: 'bedeckt',
  45: 'Nebel',
  48: 'Nebel mit Reif',
  51: 'leichter Nieselregen',
  53: 'Nieselregen',
  55: 'starker Nieselregen',
  56: 'gefrierender Nieselregen',
  57: 'starker gefrierender Nieselregen',
  61: 'leichter Regen',
  63: 'Regen',
  65: 'starker Regen',
  66: 'gefrierender Regen',
  67: 'starker gefrierender Regen',
  71: 'leichter Schneefall',
  73: 'Schneefall',
  75: 'starker Schneefall',
  77: 'Schneegriesel',
  80: 'leichte Regenschauer',
  81: 'Regenschauer',
  82: 'heftige Regenschauer',
  85: 'leichte Schneeschauer',
  86: 'starke Schneeschauer',
  95: 'Gewitter',
  96: 'Gewitter mit Hagel',
  99: 'Gewitter mit starkem Hagel',
};

/**
 * Clockwise from north in steps of 45 degrees; himmelsrichtung uses the position as the step
 * number.
 */
export const WINDROSE = ['N', 'NO', 'O', 'SO', 'S', 'SW', 'W', 'NW'] as const;

export function wetterText(code: unknown): string | null {
  // -1 stands in for an unreadable code, as the table has no such entry.
  return WETTER_CODES[zahl(code) ?? -1] ?? null;
}

export function himmelsrichtung(grad: unknown): string | null {
  const wert = zahl(grad);
  if (wert === null) return null;
  // The double remainder brings negative degrees into range: -10 becomes 350, 350 / 45 rounds to
  // 8, and % 8 leads back to N.
  return WINDROSE[Math.round((((wert % 360) + 360) % 360) / 45) % 8] ?? null;
}
