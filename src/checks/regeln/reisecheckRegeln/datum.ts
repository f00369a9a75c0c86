import { alsText } from '../../../kern/regeln/werte.ts';

/** The date that a time begins with, as it is written. */
export function datumVon(zeit: unknown): string | null {
  return /^\d{4}-\d{2}-\d{2}/.exec(alsText(zeit))?.[0] ?? null;
}
