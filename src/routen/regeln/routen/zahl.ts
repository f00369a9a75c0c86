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
