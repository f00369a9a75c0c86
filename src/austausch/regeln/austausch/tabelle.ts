import { gekuerzt } from '../../../kern/regeln/werte.ts';

/** Lines of a CSV text; a workbook may number its rows up to twice as far, since rows may be empty. */
export const MAX_ZEILEN = 20_000;
export const MAX_SPALTEN = 200;
/** No cell of Excel holds more. A quote that is never closed makes one cell of the whole rest of a file. */
const MAX_ZEICHEN = 32_767;

/** A cell as the readers deliver it: dates as ISO text, truth values as "Ja" and "Nein". */
export type Lesezelle = string | number;

/** A cell as the writers take it: `d` is a calendar date in ISO form, nothing is an empty cell. */
export type Schreibzelle = string | number | { d: string } | null | undefined;

export type Tabelle<Zelle = Lesezelle> = { name: string; zeilen: Zelle[][] };

/** Rows in which something stands, each cell within its limit. */
export function leereZeilenWeg<Zelle extends Lesezelle>(zeilen: Zelle[][]): Zelle[][] {
  return zeilen
    .map((zeile) => (zeile.some(zuLang) ? zeile.map(begrenzt) : zeile))
    .filter((zeile) => zeile.some((zelle) => String(zelle).trim() !== ''));
}

function zuLang(zelle: Lesezelle): boolean {
  return typeof zelle === 'string' && zelle.length > MAX_ZEICHEN;
}

function begrenzt<Zelle extends Lesezelle>(zelle: Zelle): Zelle {
  return zuLang(zelle) ? (gekuerzt(String(zelle), MAX_ZEICHEN) as Zelle) : zelle;
}
