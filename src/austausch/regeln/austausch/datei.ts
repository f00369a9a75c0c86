import { csvLesen } from './csv-lesen.ts';
import { AustauschFehler } from './fehler.ts';
import type { Tabelle } from './tabelle.ts';
import { textDekodieren } from './text.ts';
import { xlsxLesen } from './xlsx-lesen.ts';

export type Gelesen = { art: 'xlsx' | 'csv'; blaetter: Tabelle[] };

const ALTES_EXCEL = [0xd0, 0xcf, 0x11, 0xe0];
const ZIP = [0x50, 0x4b];
const TABULATOR = 0x09;

/** Reads the tables of a file that the user chose; its content decides what it is, not its name. */
export async function dateiLesen(bytes: Uint8Array | null): Promise<Gelesen> {
  if (!bytes?.length) throw new AustauschFehler('leer', 'Die Datei ist leer.');
  if (bytes.length > ALTES_EXCEL.length && beginntMit(bytes, ALTES_EXCEL)) {
    throw new AustauschFehler(
      'xls',
      'Das ist das alte Excel-Format (.xls). Bitte in Excel mit „Speichern unter“ als „Excel-Arbeitsmappe (.xlsx)“ oder als CSV speichern.',
    );
  }
  return istArchiv(bytes) ? arbeitsmappe(bytes) : csvDatei(bytes);
}

/** In an archive a control character follows; a table may begin with the word "PKW". */
function istArchiv(bytes: Uint8Array): boolean {
  return beginntMit(bytes, ZIP) && (bytes[ZIP.length] ?? 0) < TABULATOR;
}

async function arbeitsmappe(bytes: Uint8Array): Promise<Gelesen> {
  const blaetter = (await xlsxLesen(bytes)).filter((blatt) => blatt.zeilen.length > 0);
  if (!blaetter.length) throw new AustauschFehler('leer', 'In der Excel-Datei steht nichts.');
  return { art: 'xlsx', blaetter };
}

function csvDatei(bytes: Uint8Array): Gelesen {
  const zeilen = csvLesen(textDekodieren(bytes));
  if (!zeilen.length) throw new AustauschFehler('leer', 'In der Datei steht nichts.');
  return { art: 'csv', blaetter: [{ name: 'CSV', zeilen }] };
}

function beginntMit(bytes: Uint8Array, anfang: readonly number[]): boolean {
  return anfang.every((byte, i) => bytes[i] === byte);
}
