import { gekuerzt } from '../../kern/regeln/werte.ts';

/** A line of at most so many characters; a longer one ends after a whole word, with an ellipsis. */
export function mitAuslassung(zeile: string, hoechstens: number): string {
  if (zeile.length <= hoechstens) return zeile;
  return `${gekuerzt(zeile, hoechstens - 1).replace(/ [^ ]*$/, '')}…`;
}
