import { alsText } from '../../../kern/regeln/werte.ts';
import { ganzeGrad } from './geometrie.ts';

/** A number as it was typed, with a comma or a point; null when there is none. */
export function zahl(eingabe: unknown): number | null {
  const text = alsText(eingabe).replace(',', '.');
  const wert = /^[+-]?(\d+\.?\d*|\.\d+)$/.test(text) ? Number(text) : Number.NaN;
  return Number.isFinite(wert) ? wert : null;
}

/** A course as it was typed: null when nothing was, not a number when it is none from 0 to 360. */
export function gradEingabe(eingabe: unknown): number | null {
  const text = alsText(eingabe);
  if (text === '') return null;
  const grad = zahl(text.replace('°', ''));
  return grad === null || grad < 0 || grad > 360 ? Number.NaN : ganzeGrad(grad);
}

/** Whole seconds, such as 59 s or 1 min 0 s. */
export function dauerText(sekunden: number): string {
  return sekunden < 60 ? `${sekunden} s` : `${Math.floor(sekunden / 60)} min ${sekunden % 60} s`;
}

export function mittel(werte: readonly number[]): number {
  return werte.reduce((summe, wert) => summe + wert, 0) / werte.length;
}
