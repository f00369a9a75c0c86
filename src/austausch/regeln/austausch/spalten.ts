const BUCHSTABEN = 26;
const A = 'A'.charCodeAt(0);

/** Letters of a column counted from 0: A to Z, AA to ZZ, AAA and so on. */
export function spalteName(index: number): string {
  let name = '';
  for (let rest = index + 1; rest > 0; rest = Math.floor((rest - 1) / BUCHSTABEN)) {
    name = String.fromCharCode(A + ((rest - 1) % BUCHSTABEN)) + name;
  }
  return name;
}

/** Column of a cell reference such as B7, counted from 0; null without letters at its start. */
export function spalteIndex(bezug: string): number | null {
  const buchstaben = /^[a-z]+/i.exec(bezug)?.[0].toUpperCase();
  if (!buchstaben) return null;
  let nummer = 0;
  for (const buchstabe of buchstaben) {
    nummer = nummer * BUCHSTABEN + buchstabe.charCodeAt(0) - A + 1;
  }
  return nummer - 1;
}
