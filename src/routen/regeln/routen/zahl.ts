/** Reads a number as people and files write it: `7,5`, ` 7.5 kn`, `7.5`; null when there is none. */
export function zahl(x: unknown): number | null {
  const wert = typeof x === 'string' ? Number.parseFloat(x.replace(',', '.')) : x;
  return typeof wert === 'number' && Number.isFinite(wert) ? wert : null;
}

/** Rounds to a number of decimals; a half goes up. */
export function runden(x: number, stellen: number): number {
  const faktor = 10 ** stellen;
  return Math.round(x * faktor) / faktor;
}

/** What `zahl` reads when it is above 0, as every speed, distance and measure must be. */
export function positiv(x: unknown): number | null {
  const wert = zahl(x);
  return wert !== null && wert > 0 ? wert : null;
}

/** A number with all its digits and a decimal comma, as it would be typed; none is the empty text. */
export function mitKomma(x: number | string | null | undefined): string {
  return String(x ?? '').replace('.', ',');
}

/** Always one decimal, such as 6,0. */
export function zehntel(x: number): string {
  return mitKomma(runden(x, 1).toFixed(1));
}
