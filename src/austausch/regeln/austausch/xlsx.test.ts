/*
 * Checks reading and writing of workbooks against each other and against fixed results. Reading is
 * tested with small handwritten XML parts packed by zipSchreiben, so odd input can be given that
 * xlsxSchreiben wouldn't produce. Writing is tested mostly by reading the result back; column
 * widths, ZIP bytes and the checksum are compared directly.
 */
import { expect, test } from 'vitest';
import {
  crc32,
  type Schreibzelle,
  spalteName,
  xlsxLesen,
  xlsxSchreiben,
  zipOeffnen,
  zipSchreiben,
} from './index.ts';

const utf8 = new TextEncoder();

/** A workbook of one sheet, made of the XML that a test is about. */
function arbeitsmappe(zeilen: string, stile = '', texte = '', mappe = ''): Uint8Array {
  // Three sheets cover three cases: a target with a leading slash, an id without a relationship,
  // and a nameless sheet whose part `xl/zwei.xml` isn't in the archive. A root element isn't
  // needed, since the reader searches for tags in the text.
  const teile = {
    'xl/workbook.xml': `${mappe}<sheet name="A &amp; B" r:id="r1"/><sheet r:id="fehlt"/><sheet r:id="r2"/>`,
    'xl/_rels/workbook.xml.rels':
      '<Relationship Id="r1" Target="/xl/eins.xml"/><Relationship Id="r2" Target="zwei.xml"/>',
    'xl/sharedStrings.xml': texte,
    'xl/styles.xml': stile,
    'xl/eins.xml': zeilen,
  };
  return zipSchreiben(
    Object.entries(teile).map(([name, xml]) => ({ name, bytes: utf8.encode(xml) })),
  );
}

async function ersteZeilen(...xml: Parameters<typeof arbeitsmappe>) {
  return (await xlsxLesen(arbeitsmappe(...xml)))[0]?.zeilen;
}

test('sheets without a target are left out, those without a part or name are empty and numbered', async () => {
  expect(await xlsxLesen(arbeitsmappe('<row><c><v>1</v></c></row>'))).toEqual([
    { name: 'A & B', zeilen: [[1]] },
    { name: 'Blatt 2', zeilen: [] },
  ]);
});

test.each([
  ['<c t="inlineStr"><is><r><t>M&#246;</t></r><rPh><t>x</t></rPh><t/><t>we</t></is></c>', 'Möwe'],
  ['<c t="s"><v>1</v></c>', 'zwei'],
  ['<c t="s"><v>9</v></c>', ''],
  ['<c t="str"><f>A1&amp;""</f><v> a&lt;b&nbsp;&#x110000; </v></c>', ' a<b&nbsp; '],
  ['<c t="b"><v>1</v></c>', 'Ja'],
  ['<c t="b"><v>0</v></c>', 'Nein'],
  ['<c t="e"><v>#REF!</v></c>', ''],
  ['<c t="d"><v>2026-05-04T10:00:00</v></c>', '2026-05-04'],
  ['<c><v>-1.5E3</v></c>', -1500],
  ['<c><v>12 kg</v></c>', '12 kg'],
  ['<c><v></v></c>', ''],
  ['<c s="1"><v>45000</v></c>', '2023-03-15'],
  ['<c s="1"><v>46146.75</v></c>', '2026-05-04'],
  ['<c s="1"><v>0</v></c>', 0],
  ['<c s="2"><v>45000</v></c>', '2023-03-15'],
  ['<c s="3"><v>45000</v></c>', 45000],
])('the cell %s is read as %j', async (zelle, wert) => {
  // Styles 1 and 2 are dates, 0 and 3 are not: in format 165 the letters d and h are only quoted
  // or escaped text, or part of a colour. The second `cellXfs` lies outside the first, so its `xf`
  // gets no number.
  const stile = `<numFmt numFmtId="164" formatCode='[$-407]d. mmmm'/>
    <numFmt numFmtId="165" formatCode="0.0 &quot;Std&quot;\\h[Red]"/>
    <cellXfs><xf/><xf numFmtId="14"><alignment/></xf><xf numFmtId="164"/><xf numFmtId="165"/></cellXfs>
    <cellXfs><xf numFmtId="14"/></cellXfs>`;
  const texte = '<sst><si><t>eins</t></si><si><t>zwei</t></si></sst>';
  // The 7 in front keeps the row in place when the tested cell is blank; a row of blanks alone is
  // left out, as row 4 of the next test shows.
  const zeile = `<row><c><v>7</v></c>${zelle}</row>`;
  expect(await ersteZeilen(zeile, stile, texte)).toEqual([[7, wert]]);
});

test('cells and rows stand where their references say, and missing rows close up', async () => {
  // Cells without a reference follow the previous one, so the 4 lands in D5. The row without a
  // number follows row 2 and becomes row 3, where `neu` then replaces `alt`. GS is column 201 (7 ×
  // 26 + 19); it is dropped, as are rows 40001 and 0.
  const zeilen = await ersteZeilen(`
    <row r="5"><c r="C5"><v>3</v></c><c><v>4</v></c><c r="A5"><v>1</v></c><c r="GS5"><v>9</v></c></row>
    <row r="2"><c r="B2" t='str'><v>b</v></c></row>
    <row><c><v>alt</v></c></row>
    <row r="3"><c r="a3"><v>neu</v></c></row>
    <row r="4"><c r="A4" t="str"><v> </v></c></row>
    <row r="40001"><c><v>9</v></c></row><row r="0"><c><v>9</v></c></row>`);
  expect(zeilen).toEqual([['', 'b'], ['neu'], [1, '', 3, 4]]);
});

test('an exported workbook reads back with numbers, dates and texts as they were', async () => {
  const tabelle: Schreibzelle[][] = [
    ['=Kopf', 'Länge', 'Datum'],
    ['  „Süd“ & <Co>\u0007 😀', 1.5, { d: '2026-05-04' }],
    [null, Number.POSITIVE_INFINITY, { d: 'bald' }],
    ['=1+1', -3],
  ];
  // Covers forbidden characters, names that differ only in case, an empty name, and two long names
  // that are still distinct after shortening to at most 31 characters.
  const namen = ['Kosten/Jahr', 'kosten:jahr', '', 'x'.repeat(40), 'x'.repeat(40)];
  const gelesen = await xlsxLesen(xlsxSchreiben(namen.map((name) => ({ name, zeilen: tabelle }))));
  expect(gelesen.map(({ name }) => name)).toEqual([
    'Kosten Jahr',
    'kosten jahr 2',
    'Blatt',
    'x'.repeat(31),
    `${'x'.repeat(28)} 2`,
  ]);
  // The control character is gone, and the third row vanishes because none of its values can be
  // written. `=1+1` gets an apostrophe so that it stays text, while the header `=Kopf` is left as
  // it is.
  expect(gelesen[4]?.zeilen).toEqual([
    ['=Kopf', 'Länge', 'Datum'],
    ['  „Süd“ & <Co> 😀', 1.5, '2026-05-04'],
    ["'=1+1", -3],
  ]);
});

test('a workbook with prefixes, odd part names, escapes and a padded currency is read', async () => {
  // `_x000D_` plus a line feed becomes one line feed. `_x005F_` stands for an underscore, so
  // `_x005F_x0041_` yields the literal text `_x0041_` and not `A`. D and M in the format are only
  // padding widths, so 12500 stays a number.
  const teile = {
    'xl\\workbook.xml': '<x:workbook><x:sheet name="A" ns:id="r1"/></x:workbook>',
    'xl/_rels/workbook.xml.rels': '<Relationship Id="r1" Target="s.xml"/>',
    'xl/SharedStrings.xml': '<x:si><x:t>a_x000D_\nb _x005F_x0041_</x:t></x:si>',
    'xl/styles.xml':
      '<numFmt numFmtId="164" formatCode="#,##0.00\\ _D_M"/><cellXfs><xf numFmtId="164"/></cellXfs>',
    'xl/s.xml': '<x:row><x:c t="s"><x:v>0</x:v></x:c><x:c s="0"><x:v>12500</x:v></x:c></x:row>',
  };
  const datei = zipSchreiben(
    Object.entries(teile).map(([name, xml]) => ({ name, bytes: utf8.encode(xml) })),
  );
  const gelesen = await xlsxLesen(datei);
  expect(gelesen).toEqual([{ name: 'A', zeilen: [['a\nb _x0041_', 12500]] }]);
  expect(await xlsxLesen(xlsxSchreiben(gelesen))).toEqual(gelesen);
});

test('columns are as wide as their longest cell, within limits', async () => {
  const zeilen = [
    ['abc', null, 'x'.repeat(70), 'Zwei\nlange Zeilen'],
    [123456789.5, null, 'y'],
  ];
  const teil = zipOeffnen(xlsxSchreiben([{ name: '', zeilen }]));
  const xml = new TextDecoder().decode((await teil('xl/worksheets/sheet1.xml')) ?? undefined);
  const breiten = [...xml.matchAll(/<col min="(\d)" max="\d" width="(\d+)"/g)];
  // The longest cell of column 1, `123456789.5`, has 11 characters and gets 13. The 70 letters are
  // capped at 60, and the empty column 2 has no entry.
  expect(breiten.map(([, spalte, breite]) => [spalte, breite])).toEqual([
    ['1', '13'],
    ['3', '60'],
    ['4', '8'],
  ]);
});

test('columns are lettered as in spreadsheet programs', () => {
  expect([0, 25, 26, 701, 702].map(spalteName)).toEqual(['A', 'Z', 'AA', 'ZZ', 'AAA']);
});

test('an archive has the bytes that the ZIP format asks for', () => {
  // The name takes two bytes in UTF-8, so the directory starts at 30 + 2 + 1 = 33 (0x21) and is 46
  // + 2 = 48 (0x30) bytes long.
  const archiv = zipSchreiben([{ name: 'ä', bytes: utf8.encode('x') }]);
  expect(Array.from(archiv, (byte) => byte.toString(16).padStart(2, '0')).join('')).toBe(
    '504b0304140000080000000021008316dc8c010000000100000002000000c3a478' +
      '504b01021400140000080000000021008316dc8c0100000001000000020000000000000000000000000000000000c3a4' +
      '504b0506000000000100010030000000210000000000',
  );
});

test('the checksum is the one of ZIP', () => {
  expect(crc32(utf8.encode('123456789'))).toBe(0xcbf43926);
});

test('a cell holds no more than spreadsheet programs take, and no half of an emoji', async () => {
  // The limit is 32,767 UTF-16 units. The sailboat takes one and just fits; the speedboat takes
  // two. In the row shortened by one letter a single unit is left, so the speedboat is dropped
  // whole.
  const zelle = `${'a'.repeat(32_766)}⛵🚤 und noch viel mehr`;
  const mappe = xlsxSchreiben([{ name: '', zeilen: [['Notiz'], [zelle], [zelle.slice(1)]] }]);
  const zeilen = (await xlsxLesen(mappe))[0]?.zeilen ?? [];
  expect(zeilen.slice(1).map(([text]) => String(text).slice(32_764))).toEqual(['aa⛵', 'a⛵']);
});
