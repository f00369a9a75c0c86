/** Lines of a CSV text; a workbook may number its rows up to twice as far, since rows may be empty. */
export const MAX_ZEILEN = 20_000;
export const MAX_SPALTEN = 200;

/** A cell as the readers deliver it: dates as ISO text, truth values as "Ja" and "Nein". */
export type Lesezelle = string | number;

/** A cell as the writers take it: `d` is a calendar date in ISO form, nothing is an empty cell. */
export type Schreibzelle = string | number | { d: string } | null | undefined;

export type Tabelle<Zelle = Lesezelle> = { name: string; zeilen: Zelle[][] };

/** Rows in which something stands. */
export function leereZeilenWeg<Zelle extends Lesezelle>(zeilen: Zelle[][]): Zelle[][] {
  return zeilen.filter((zeile) => zeile.some((zelle) => String(zelle).trim() !== ''));
}
