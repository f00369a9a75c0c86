/*
 * Turns the bytes of an Excel workbook into tables of cell values. The archive is opened once, and
 * the parts describing the workbook are read before its sheets: blattLesen needs the shared texts,
 * the date styles and the day offset to make sense of a cell. Sheets reach their parts through the
 * relationships, which link an id to a path.
 */
import { blattLesen } from './blatt-lesen.ts';
import { istDatumFormat } from './datum.ts';
import { AustauschFehler } from './fehler.ts';
import type { Lesezelle, Tabelle } from './tabelle.ts';
import { attribute, elemente, erstesElement, ohnePraefixe, textInnen } from './xml.ts';
import { type Teilleser, zipOeffnen } from './zip-lesen.ts';

/** The tables of a workbook, one for each sheet, empty ones included. */
export async function xlsxLesen(bytes: Uint8Array): Promise<Tabelle[]> {
  const teil = zipOeffnen(bytes);
  const [mappe, beziehungen, texte, stile] = await Promise.all([
    teilText(teil, 'xl/workbook.xml'),
    teilText(teil, 'xl/_rels/workbook.xml.rels'),
    teilText(teil, 'xl/sharedStrings.xml'),
    teilText(teil, 'xl/styles.xml'),
  ]);
  // Only this part is required; the other three fall back to empty text. An archive that can't be
  // opened has already failed in zipOeffnen.
  if (mappe === null) throw keineArbeitsmappe();

  const angaben = {
    texte: Array.from(elemente(texte ?? '', 'si'), ({ inhalt }) => textInnen(inhalt)),
    datumsstile: datumsstile(stile ?? ''),
    tageVersatz: zaehltAb1904(mappe) ? TAGE_BIS_1904 : 0,
  };
  // Sheets that share one part cost only once, however many a damaged workbook names.
  const gelesen = new Map<string, Lesezelle[][]>();
  const tabellen: Tabelle[] = [];
  for (const { name, ort } of blaetter(mappe, beziehungen ?? '')) {
    // Sheets are awaited one by one, so a second sheet with the same part finds the rows of the
    // first. Both tables then hold the same array. A part that is absent gives no rows.
    const zeilen = gelesen.get(ort) ?? blattLesen((await teilText(teil, ort)) ?? '', angaben);
    gelesen.set(ort, zeilen);
    tabellen.push({ name, zeilen });
  }
  return tabellen;
}

const TAGE_BIS_1904 = 1462;

/**
 * Prefixes go from tags only, so `<x:sheet ns:id="r1">` becomes `<sheet ns:id="r1">`.
 */
async function teilText(teil: Teilleser, name: string): Promise<string | null> {
  const bytes = await teil(name);
  return bytes && ohnePraefixe(new TextDecoder().decode(bytes));
}

/** Name of each sheet and of the part that holds its cells, in the order of the workbook. */
function blaetter(mappe: string, beziehungen: string): { name: string; ort: string }[] {
  const ziele = new Map<string, string>();
  for (const { kopf } of elemente(beziehungen, 'Relationship')) {
    const merkmale = attribute(kopf);
    const id = merkmale.get('Id');
    if (id) ziele.set(id, merkmale.get('Target') ?? '');
  }

  const gefunden: { name: string; ort: string }[] = [];
  for (const { kopf } of elemente(mappe, 'sheet')) {
    const merkmale = attribute(kopf);
    // The prefix varies between workbooks, so the attribute is found by its ending; `sheetId`
    // doesn't match. Without an id the lookup uses '', which is never a key of `ziele`.
    const [, id = ''] = [...merkmale].find(([name]) => name.endsWith(':id')) ?? [];
    const ziel = ziele.get(id);
    if (!ziel) continue;
    gefunden.push({
      name: merkmale.get('name') ?? `Blatt ${gefunden.length + 1}`,
      ort: ziel.startsWith('/') ? ziel.slice(1) : `xl/${ziel}`,
    });
  }
  return gefunden;
}

/** Numbers of the cell styles that show a date. */
function datumsstile(stile: string): Set<number> {
  const formate = new Map<number, string>();
  for (const { kopf } of elemente(stile, 'numFmt')) {
    const merkmale = attribute(kopf);
    formate.set(Number(merkmale.get('numFmtId')), merkmale.get('formatCode') ?? '');
  }

  const nummern = new Set<number>();
  let nummer = 0;
  // The position of an `xf` in the first `cellXfs` is the number cells refer to, so the counter
  // also advances for styles without a date. The `xf` elements of `cellStyleXfs` must not be
  // counted.
  for (const { kopf } of elemente(erstesElement(stile, 'cellXfs')?.inhalt ?? '', 'xf')) {
    const format = Number(attribute(kopf).get('numFmtId') ?? 0);
    if (istDatumFormat(format, formate.get(format))) nummern.add(nummer);
    nummer++;
  }
  return nummern;
}

/** Older programs on the Mac counted days from 1904, and their workbooks still do. */
function zaehltAb1904(mappe: string): boolean {
  const merkmale = attribute(erstesElement(mappe, 'workbookPr')?.kopf ?? '');
  return ['1', 'true'].includes(merkmale.get('date1904') ?? '');
}

function keineArbeitsmappe(): AustauschFehler {
  return new AustauschFehler(
    'format',
    'Das ist keine Excel-Datei (.xlsx). Bitte in Excel mit „Speichern unter“ als „Excel-Arbeitsmappe (.xlsx)“ oder als CSV speichern.',
  );
}
