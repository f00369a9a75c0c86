import { alsText } from '../../kern/regeln/feld.ts';

/** The text with one blank for every run of white space, and none at its ends. */
export function einzeilig(text: unknown): string {
  return alsText(text).replace(/\s+/g, ' ');
}

/** A line of at most so many characters; a longer one ends after a whole word, with an ellipsis. */
export function gekuerzt(zeile: string, hoechstens: number): string {
  if (zeile.length <= hoechstens) return zeile;
  return `${zeile.slice(0, hoechstens - 1).replace(/ [^ ]*$/, '')}…`;
}

/** The parts that are there, as in „Störung, seit 03.11.2026“. */
export function aufgezaehlt(
  teile: readonly (string | null | undefined | false)[],
  zwischen = ', ',
): string {
  return teile.filter(Boolean).join(zwischen);
}
