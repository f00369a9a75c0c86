/*
 * Builds the XML parts of a workbook as strings and packs them into an uncompressed ZIP archive.
 * The tables first become numbered sheets with cleaned names and finished cell XML; the content
 * types, the workbook and its relationships are then derived from that one list. These parts refer
 * to one another by path and by relationship id, so numbering and order must agree between them.
 */
import { blattXml, TABELLEN_SCHEMA } from './blatt-schreiben.ts';
import { blattnamen } from './blattnamen.ts';
import type { Schreibzelle, Tabelle } from './tabelle.ts';
import { xmlMaskieren } from './xml.ts';
import { zipSchreiben } from './zip-schreiben.ts';

/**
 * `ort` is relative to `xl/`, as targets in the workbook's relationships are. Entries in the
 * archive and in the content types need that folder put in front.
 */
type Blatt = { name: string; nummer: number; ort: string; xml: string };

/** An Excel workbook with one sheet per table; the first row of a table is its header. */
export function xlsxSchreiben(tabellen: readonly Tabelle<Schreibzelle>[]): Uint8Array<ArrayBuffer> {
  const namen = blattnamen(tabellen.map(({ name }) => name));
  // The number starts at 1 and serves as file number, sheetId and relationship id: the second
  // table gets `worksheets/sheet2.xml`, sheetId 2 and `rId2`.
  const blaetter = tabellen.map(({ zeilen }, i): Blatt => {
    const ort = `worksheets/sheet${i + 1}.xml`;
    return { name: namen[i] ?? '', nummer: i + 1, ort, xml: blattXml(zeilen) };
  });
  return zipSchreiben([
    teil('[Content_Types].xml', inhaltsarten(blaetter)),
    teil('_rels/.rels', beziehungen([['officeDocument', 'xl/workbook.xml']])),
    teil('xl/workbook.xml', mappe(blaetter)),
    teil('xl/_rels/workbook.xml.rels', mappenbeziehungen(blaetter)),
    teil('xl/styles.xml', STILE),
    ...blaetter.map(({ ort, xml }) => teil(`xl/${ort}`, xml)),
  ]);
}

/**
 * The schema addresses are identifiers that programs compare letter by letter; nothing is loaded
 * from them.
 */
const SCHEMA = 'http://schemas.openxmlformats.org';
const BEZIEHUNGSARTEN = `${SCHEMA}/officeDocument/2006/relationships`;
const DATEIART = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

/** Cell styles in this order: plain, date, header. */
const STILE = `<styleSheet xmlns="${TABELLEN_SCHEMA}">\
<fonts count="2"><font><sz val="11"/><name val="Calibri"/></font>\
<font><b/><sz val="11"/><name val="Calibri"/></font></fonts>\
<fills count="2"><fill><patternFill patternType="none"/></fill>\
<fill><patternFill patternType="gray125"/></fill></fills>\
<borders count="1"><border/></borders>\
<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>\
<cellXfs count="3"><xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>\
<xf numFmtId="14" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/>\
<xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/></cellXfs>\
<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>\
</styleSheet>`;

function inhaltsarten(blaetter: readonly Blatt[]): string {
  // Without an entry here a part would count as plain `application/xml`, the default for its
  // extension. A new kind of part under `xl/` needs its own pair.
  const arten = [
    ['workbook.xml', 'sheet.main'],
    ['styles.xml', 'styles'],
    ...blaetter.map(({ ort }) => [ort, 'worksheet']),
  ];
  return `<Types xmlns="${SCHEMA}/package/2006/content-types">\
<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>\
<Default Extension="xml" ContentType="application/xml"/>\
${arten
  .map(([ort, art]) => `<Override PartName="/xl/${ort}" ContentType="${DATEIART}.${art}+xml"/>`)
  .join('')}</Types>`;
}

function mappe(blaetter: readonly Blatt[]): string {
  // The name comes from outside and stands in an attribute, so it has to be masked. `r:id` relies
  // on mappenbeziehungen listing the sheets in this same order.
  const eintraege = blaetter.map(({ name, nummer }) => {
    return `<sheet name="${xmlMaskieren(name)}" sheetId="${nummer}" r:id="rId${nummer}"/>`;
  });
  return `<workbook xmlns="${TABELLEN_SCHEMA}" xmlns:r="${BEZIEHUNGSARTEN}">\
<sheets>${eintraege.join('')}</sheets></workbook>`;
}

function mappenbeziehungen(blaetter: readonly Blatt[]): string {
  // The sheets must come first, because ids follow the position: with two sheets they get rId1 and
  // rId2, and the styles rId3. Styles in front would shift the ids, and the first sheet would
  // point to them.
  return beziehungen([
    ...blaetter.map(({ ort }): Beziehung => ['worksheet', ort]),
    ['styles', 'styles.xml'],
  ]);
}

type Beziehung = [art: string, ziel: string];

/** Numbered from rId1 in the order given. */
function beziehungen(ziele: readonly Beziehung[]): string {
  // Targets are written unmasked, which holds as long as they are paths put together in this
  // module.
  const eintraege = ziele.map(([art, ziel], i) => {
    return `<Relationship Id="rId${i + 1}" Type="${BEZIEHUNGSARTEN}/${art}" Target="${ziel}"/>`;
  });
  return `<Relationships xmlns="${SCHEMA}/package/2006/relationships">${eintraege.join('')}</Relationships>`;
}

function teil(name: string, xml: string) {
  const kopf = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n';
  return { name, bytes: new TextEncoder().encode(kopf + xml) };
}
