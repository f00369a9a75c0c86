/** How far apart the points lie for which the weather is fetched. */

import type { Wahl } from '../../../../kern/regeln/feld.ts';
import { KM_PRO_SM } from '../../../../kern/regeln/ortung/erde.ts';
import type { Rohwerte } from '../../../../kern/regeln/werte.ts';
import { mitKomma, runden } from '../../../../kern/regeln/zahl.ts';
import { positiv } from '../zahl.ts';

/**
 * The unit 'h' belongs to 'zeit' and the two lengths to 'strecke'; wetterRegel keeps these pairs
 * together.
 */
export interface Wetterregel {
  readonly art: 'strecke' | 'zeit';
  readonly abstand: number;
  readonly einheit: 'km' | 'sm' | 'h';
}

export const WETTER_ARTEN: readonly Wahl[] = [
  { wert: 'strecke', label: 'Nach Entfernung' },
  { wert: 'zeit', label: 'Nach Fahrzeit' },
];

/**
 * Keeps the step above 0, since the spacing of points divides by it.
 */
export const MIN_SCHRITT_KM = 0.1;

export function wetterRegelStandard(welt: string): Wetterregel {
  return welt === 'wasser'
    ? { art: 'strecke', abstand: 10, einheit: 'sm' }
    : { art: 'zeit', abstand: 1, einheit: 'h' };
}

/** The route's own rule, or the default of its world. */
export function wetterRegel(werte: Rohwerte, welt: string): Wetterregel {
  const art = werte['wetterArt'];
  const abstand = positiv(werte['wetterAbstand']);
  // A missing or non-positive distance, or an unknown kind, discards the whole stored rule, not
  // just the bad part.
  if (!abstand || (art !== 'strecke' && art !== 'zeit')) return wetterRegelStandard(welt);
  if (art === 'zeit') return { art, abstand, einheit: 'h' };
  return { art, abstand, einheit: werte['wetterEinheit'] === 'sm' ? 'sm' : 'km' };
}

/**
 * A rule by time depends on the speed: 2 h at 15 km/h are 30 km. A rule by distance ignores kmh.
 */
export function regelSchrittKm({ art, abstand, einheit }: Wetterregel, kmh: number): number {
  const strecke = einheit === 'sm' ? abstand * KM_PRO_SM : abstand;
  return Math.max(MIN_SCHRITT_KM, art === 'zeit' ? kmh * abstand : strecke);
}

export function regelText({ art, abstand, einheit }: Wetterregel): string {
  const wert = mitKomma(runden(abstand, 2));
  if (art !== 'zeit') return `alle ${wert} ${einheit}`;
  // Compares the finished text, so 1.001 is rounded to 1 and also reads as 'jede Stunde'.
  return wert === '1' ? 'jede Stunde' : `alle ${wert} Stunden`;
}
