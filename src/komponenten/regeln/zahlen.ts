export function istZahl(wert: unknown): wert is number {
  return Number.isFinite(wert);
}

export function istPositiv(wert: unknown): wert is number {
  return istZahl(wert) && wert > 0;
}

export function summe(zahlen: readonly number[]): number {
  return zahlen.reduce((bisher, zahl) => bisher + zahl, 0);
}

/** Halves go upward, on the scaled value. */
export function runde(x: number, stellen = 1): number {
  return Math.round(x * 10 ** stellen) / 10 ** stellen;
}

/** With a decimal comma, without trailing zeros and without points between the thousands. */
export function text(x: number, stellen = 1): string {
  return String(runde(x, stellen)).replace('.', ',');
}
