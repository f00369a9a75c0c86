/*
 * Turns rows of cells into the bytes of a CSV file; a cell becomes text first and is quoted last,
 * so that quoting also covers decimal commas and the apostrophe against formulas.
 */
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import { iso2Datum } from './datum.ts';
import { textZelle } from './formelschutz.ts';
import type { Schreibzelle } from './tabelle.ts';

/** CSV as German spreadsheet programs open it: semicolons, decimal commas, a byte-order mark. */
export function csvSchreiben(
  zeilen: readonly (readonly Schreibzelle[])[],
): Uint8Array<ArrayBuffer> {
  const text = zeilen.map((zeile) => `${zeile.map(feld).join(';')}\r\n`).join('');
  return new TextEncoder().encode(`\uFEFF${text}`);
}

function feld(zelle: Schreibzelle): string {
  const text = feldtext(zelle);
  // Quotes inside are doubled: 5" Rohr is written as "5"" Rohr".
  return /[";\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

function feldtext(zelle: Schreibzelle): string {
  if (zelle === null || zelle === undefined) return '';
  if (typeof zelle === 'number') {
    // NaN and the infinities leave the cell empty.
    return Number.isFinite(zelle) ? mitKomma(zelle) : '';
  }
  return typeof zelle === 'object' ? iso2Datum(zelle.d) : textZelle(zelle);
}
