export { einzeilig } from '../../kern/regeln/feld.ts';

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
