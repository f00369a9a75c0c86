import { dezimal, runden } from '../../kern/regeln/zahl.ts';

export function summe(zahlen: readonly number[]): number {
  return zahlen.reduce((bisher, zahl) => bisher + zahl, 0);
}

/** Levels and quantities count in tenths, unless a rule asks for more. */
export function runde(x: number, stellen = 1): number {
  return runden(x, stellen);
}

export function text(x: number, stellen = 1): string {
  return dezimal(x, stellen);
}

/** How long it took, such as 1 Tag or 2,5 Tagen. */
export function tageText(tage: number): string {
  const anzahl = text(tage);
  return `${anzahl} ${anzahl === '1' ? 'Tag' : 'Tagen'}`;
}
