/** Numbers as they are stored and typed. How they read in a sentence is the matter of `Hilfen`. */

export function istZahl(wert: unknown): wert is number {
  return Number.isFinite(wert);
}

export function istPositiv(wert: unknown): wert is number {
  return istZahl(wert) && wert > 0;
}

/** Rounds to a number of decimals; a half goes up, also 8,995, which binary digits put just below it. */
export function runden(x: number, stellen: number): number {
  const faktor = 10 ** stellen;
  const verschoben = x * faktor;
  return Math.round(verschoben + Math.abs(verschoben) * UNSCHAERFE) / faktor;
}

/** What a few calculations lose of a number. */
const UNSCHAERFE = 4 * Number.EPSILON;

/** A number with all its digits and a decimal comma, as it would be typed; none is the empty text. */
export function mitKomma(x: number | string | null | undefined): string {
  return String(x ?? '').replace('.', ',');
}

/** Without trailing zeros, such as 0,5 or 15. */
export function dezimal(wert: number, stellen: number): string {
  return mitKomma(runden(wert, stellen));
}

/**
 * A quantity as it was typed, with its thousands points taken away: 12.345 is twelve thousand, as the
 * application itself writes it. Where three decimals are usual, a point stays a decimal point.
 */
export function ohneTausenderpunkte<T>(wert: T): T | string {
  return inTausendergruppen(wert) ? wert.replaceAll('.', '') : wert;
}

export function inTausendergruppen(wert: unknown): wert is string {
  return typeof wert === 'string' && TAUSENDERGRUPPEN.test(wert.trim());
}

const TAUSENDERGRUPPEN = /^[1-9]\d{0,2}(\.\d{3})+(,\d+)?$/;

/** Always one decimal, such as 6,0. */
export function zehntel(x: number): string {
  return mitKomma(runden(x, 1).toFixed(1));
}

/** A stored number as a form shows it again, with all its decimals. */
export function zahlAlsEingabe(wert: unknown): string {
  return mitKomma(zahlOderNull(wert));
}

export function zahlOderNull(wert: unknown): number | null {
  return istZahl(wert) ? wert : null;
}
