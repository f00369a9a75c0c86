import { gekuerzt } from '../../../kern/regeln/werte.ts';
import { isoZuSerial } from './datum.ts';
import { textZelle } from './formelschutz.ts';
import { spalteName } from './spalten.ts';
import type { Schreibzelle } from './tabelle.ts';
import { xmlMaskieren } from './xml.ts';

export const TABELLEN_SCHEMA = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';

/** Numbers of the cell styles, which the workbook defines in this order behind the plain one. */
const STIL = { datum: 1, kopfzeile: 2 };

/** With a longer cell, spreadsheet programs call the whole workbook damaged. */
const LAENGSTE_ZELLE = 32_767;

const BREITE = { mindestens: 8, hoechstens: 60, luft: 2 };
const DATUMSLAENGE = 'TT.MM.JJJJ'.length;

/** A sheet whose first row is a header: bold, and in view however far one scrolls. */
export function blattXml(zeilen: readonly (readonly Schreibzelle[])[]): string {
  const laengen: number[] = [];
  const zeilenXml = zeilen.map((zeile, z) => {
    const zellen: string[] = [];
    for (const [s, zelle] of zeile.entries()) {
      const inhalt = zellinhalt(zelle, z === 0);
      if (!inhalt) continue;
      zellen.push(`<c r="${spalteName(s)}${z + 1}"${inhalt.xml}</c>`);
      laengen[s] = Math.max(laengen[s] ?? 0, inhalt.laenge);
    }
    return `<row r="${z + 1}">${zellen.join('')}</row>`;
  });
  return `<worksheet xmlns="${TABELLEN_SCHEMA}">${ANSICHT}${spaltenXml(laengen)}\
<sheetData>${zeilenXml.join('')}</sheetData></worksheet>`;
}

const ANSICHT =
  '<sheetViews><sheetView workbookViewId="0">' +
  '<pane ySplit="1" topLeftCell="A2" activePane="bottomLeft" state="frozen"/>' +
  '</sheetView></sheetViews>';

/** What follows the reference in a cell's element, and the number of characters it will show. */
type Zellinhalt = { xml: string; laenge: number };

/** Null for a cell that stays empty. */
function zellinhalt(zelle: Schreibzelle, inKopfzeile: boolean): Zellinhalt | null {
  if (zelle === null || zelle === undefined || zelle === '') return null;
  if (typeof zelle === 'number') {
    const text = String(zelle);
    return Number.isFinite(zelle) ? { xml: `><v>${text}</v>`, laenge: text.length } : null;
  }
  if (typeof zelle === 'object') {
    const serial = isoZuSerial(zelle.d);
    if (serial === null) return null;
    return { xml: ` s="${STIL.datum}"><v>${serial}</v>`, laenge: DATUMSLAENGE };
  }
  const text = gekuerzt(inKopfzeile ? zelle : textZelle(zelle), LAENGSTE_ZELLE);
  const stil = inKopfzeile ? ` s="${STIL.kopfzeile}"` : '';
  // Readers would take `_x0041_` for the letter A.
  const woertlich = text.replace(/_(?=x[\da-fA-F]{4}_)/g, '_x005F_');
  const inhalt = `<is><t xml:space="preserve">${xmlMaskieren(woertlich)}</t></is>`;
  return { xml: `${stil} t="inlineStr">${inhalt}`, laenge: ersteZeile(text).length };
}

function ersteZeile(text: string): string {
  const umbruch = text.search(/[\r\n]/);
  return umbruch < 0 ? text : text.slice(0, umbruch);
}

/** Columns as wide as their longest cell; a column without cells is a hole in `laengen`. */
function spaltenXml(laengen: readonly number[]): string {
  const spalten = laengen.map((laenge, s) => {
    const passend = (laenge || BREITE.mindestens) + BREITE.luft;
    const breite = Math.min(Math.max(passend, BREITE.mindestens), BREITE.hoechstens);
    return `<col min="${s + 1}" max="${s + 1}" width="${breite}" customWidth="1"/>`;
  });
  return spalten.length ? `<cols>${spalten.join('')}</cols>` : '';
}
