// Lendings are reckoned in whole days, written as 2026-03-09; a period has both its ends.
import { alsText } from '../../kern/regeln/werte.ts';
import { addMonate, istDatum } from '../../kern/regeln/zeit.ts';

/** Nothing for whatever is no day of the calendar. */
export function alsTag(roh: unknown): string | null {
  const text = alsText(roh);
  return istDatum(text) ? text : null;
}

export function plusMonate(tag: unknown, n: number): string | null {
  return addMonate(alsTag(tag), n);
}

export function tageUeberschneiden(a1: string, a2: string, b1: string, b2: string): boolean {
  return a1 <= b2 && b1 <= a2;
}
