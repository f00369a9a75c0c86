import { alsText } from './werte.ts';

/** Made with the first comparison: the start would wait for it. */
let vergleicher: Intl.Collator | undefined;

/** German order of names: Boot 2 before Boot 10, letter case and accents ignored. */
export function vergleicheNamen(a: unknown, b: unknown): number {
  vergleicher ??= new Intl.Collator('de', { numeric: true, sensitivity: 'base' });
  return vergleicher.compare(String(a ?? ''), String(b ?? ''));
}

/** The order of identifiers and points in time, character by character. */
export function vergleicheTexte(a: string, b: string): number {
  return a < b ? -1 : Number(a > b);
}

/** Names are the same whatever their letter case and the blanks around them. */
export function gleichText(a: unknown, b: unknown): boolean {
  return vergleichsform(a) === vergleichsform(b);
}

export function vergleichsform(text: unknown): string {
  return alsText(text).toLowerCase();
}
