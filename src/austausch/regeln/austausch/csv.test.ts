/*
 * Pins down how CSV text is split into rows and how rows are written back as bytes. The reader is
 * tested on separators, quoting, blank lines and its size limits, the writer on its exact output.
 * The last table sends texts through both, so it holds only while the two agree on separator and
 * quoting.
 */
import { expect, test } from 'vitest';
import { csvLesen, csvSchreiben, MAX_ZEILEN } from './index.ts';

test.each([
  ['a;b,c;d,e', ['a', 'b,c', 'd,e'], 'a tie goes to the semicolon'],
  ['a\tb,c\td,e', ['a', 'b,c', 'd,e'], 'a tie of tab and comma goes to the tab'],
  ['a,b,c;d', ['a', 'b', 'c;d'], 'the most frequent one wins'],
  ['\r\n \na,b', ['a', 'b'], 'empty lines before it do not count'],
  ['"a,b,c,d";e', ['a,b,c,d', 'e'], 'separators in quotes do not count'],
  ['\uFEFFsep=,\r\na,b;c;d', ['a', 'b;c;d'], 'Excel names it in a line of its own'],
])('the first line of %j decides the separator: %s (%s)', (text, zeile) => {
  // The result is a single row, so blank lines and the sep= line must not turn up as rows
  // themselves.
  expect(csvLesen(text)).toEqual([zeile]);
});

test.each([
  [
    'a;b\r\nc;d\re;f\ng;h',
    [
      ['a', 'b'],
      ['c', 'd'],
      ['e', 'f'],
      ['g', 'h'],
    ],
  ],
  ['\uFEFFa;\n', [['a', '']]],
  ['a;', [['a', '']]],
  ['a\n\n ; \n;;\nb', [['a'], ['b']]],
  ['"sagt ""Ahoi""";"x;\r\ny"z', [['sagt "Ahoi"', 'x;\r\nyz']]],
  ['5" Rohr;""', [['5" Rohr', '']]],
  ['a;"nie zu\nb;c', [['a', 'nie zu\nb;c']]],
  ['', []],
])('%j is read as rows of fields', (text, zeilen) => {
  // A quote opens a field only at its start, so 5" Rohr keeps its mark; text behind a closing
  // quote is joined on, as in yz.
  expect(csvLesen(text)).toEqual(zeilen);
});

test('a table may have 20000 lines, empty ones included, and not one more', () => {
  expect(csvLesen('a\n'.repeat(MAX_ZEILEN))).toHaveLength(MAX_ZEILEN);
  // Only the first of these 20001 lines has text, so the limit must count lines before the empty
  // ones are dropped.
  expect(() => csvLesen(`a${'\n'.repeat(MAX_ZEILEN + 1)}`)).toThrow(
    expect.objectContaining({
      code: 'zu_gross',
      message: 'Die Tabelle hat mehr als 20000 Zeilen. Bitte in kleinere Dateien teilen.',
    }),
  );
});

test('a table has two hundred columns, however many separators stand in its lines', () => {
  const zeile = `a${';'.repeat(16_383)}b\n`;
  // 16383 separators would make 16384 fields in each line.
  expect(csvLesen(zeile.repeat(3)).map((felder) => felder.length)).toEqual([200, 200, 200]);
});

test('a quote that is never closed makes no cell of the whole file', () => {
  const [[erste, rest] = []] = csvLesen(`a;"${'b;c\n'.repeat(50_000)}`);
  // The open quote swallows 200000 characters, of which the cell keeps 32767.
  expect([erste, rest?.length]).toEqual(['a', 32_767]);
});

test('written CSV suits German spreadsheet programs', () => {
  const bytes = csvSchreiben([
    ['Name', 'Länge', 'Datum'],
    ['Möwe; „Süd“', 1234.5, { d: '2026-11-03' }],
    ['5" Rohr\nneu', Number.NaN, { d: 'bald' }],
    [null, undefined, -3],
  ]);
  // Without ignoreBOM the decoder would drop the byte-order mark, and the test could not see it.
  const text = new TextDecoder('utf-8', { ignoreBOM: true }).decode(bytes);
  expect(text).toBe(
    '\uFEFFName;Länge;Datum\r\n"Möwe; „Süd“";1234,5;03.11.2026\r\n"5"" Rohr\nneu";;\r\n;;-3\r\n',
  );
});

test.each([
  ['=1+1', "'=1+1"],
  ['@SUMME(A1)', "'@SUMME(A1)"],
  ['\t=1', "'\t=1"],
  ['-2+3+HYPERLINK("http://x.example")', '\'-2+3+HYPERLINK("http://x.example")'],
  ['+49 171/123-45', '+49 171/123-45'],
  ['-1.234,50', '-1.234,50'],
  ['-', "'-"],
  ['a=b', 'a=b'],
])('the text %j is written as %j, so that nobody can smuggle in a formula', (text, geschrieben) => {
  const bytes = csvSchreiben([['Notiz', 'Ort'], [text]]);
  // The header row fixes the semicolon as separator; alone, the comma in -1.234,50 would split it.
  // The apostrophe is still there because wertUmwandeln takes it off, not the reader.
  expect(csvLesen(new TextDecoder().decode(bytes))[1]).toEqual([geschrieben]);
});
