/*
 * Reads sample files from start to finish, from raw bytes through the recognition of their format
 * to the finished rows. The samples are fetched over a URL relative to this module. CSV cells are
 * expected as text just as written, while workbook cells come as numbers, ISO dates or words.
 */
import { expect, test } from 'vitest';
import { dateiLesen } from './index.ts';

/** Files that LibreOffice wrote. */
async function beispiel(name: string): Promise<Uint8Array> {
  const antwort = await fetch(new URL(`./beispiele/${name}`, import.meta.url));
  return new Uint8Array(await antwort.arrayBuffer());
}

test.each([
  'windows-1252-semikolon.csv',
  'utf-8-komma.csv',
  'utf-8-tabulator.csv',
  'utf-16-tabulator.csv',
])('%s is read with umlauts, euro sign and line breaks', async (name) => {
  // One expected value serves all four files, so neither encoding nor separator may leave a trace
  // in the result.
  expect(await dateiLesen(await beispiel(name))).toEqual({
    art: 'csv',
    blaetter: [
      {
        name: 'CSV',
        zeilen: [
          ['Bezeichnung', 'Länge (m)', 'Erstzulassung', 'Notiz'],
          ['Möwe', '7,41', '30.04.2019', '5 € je Tag; „Süd“'],
          ['Jolle', '', '01.06.1987', 'sagt "Ahoi"\nund geht'],
        ],
      },
    ],
  });
});

test('a table that begins with the word PKW is not taken for a workbook', async () => {
  const zeilen = [['PKW', 'Golf']];
  // PK are also the first two bytes of a ZIP archive. The third byte decides: W is 0x57 and not
  // below 0x09, so this is read as CSV.
  expect(await dateiLesen(new TextEncoder().encode('PKW;Golf\n'))).toEqual({
    art: 'csv',
    blaetter: [{ name: 'CSV', zeilen }],
  });
});

test('a workbook of another program is read with its dates, numbers and results of formulas', async () => {
  // Numbers stay numbers here, 7.41 and not "7,41", and empty cells between others are empty
  // texts, so that the columns keep their places.
  expect(await dateiLesen(await beispiel('arbeitsmappe.xlsx'))).toEqual({
    art: 'xlsx',
    blaetter: [
      {
        name: 'Meine Fahrzeuge',
        zeilen: [
          ['Bezeichnung', 'Länge (m)', 'Erstzulassung', 'Preis', 'Wohnmobil', 'Notiz'],
          ['Möwe „Süd“', 7.41, '2019-04-30', 48900.5, 'Ja', 'Gas & Wasser; 2 × 11 kg'],
          ['Jolle', '', '1987-06-01', '', 'Nein', 14.82],
          ['Größe', '', '', '', '', 'Maß 7.41'],
        ],
      },
    ],
  });
});

test('a workbook that counts its days from 1904 gives the same dates', async () => {
  const { blaetter } = await dateiLesen(await beispiel('ab-1904.xlsx'));
  // Counted from 1904, the first of January 1904 is day 0, which serialZuIso by itself would
  // answer with null.
  expect(blaetter[0]?.zeilen).toEqual([
    ['Fahrzeug', 'Erstzulassung'],
    ['Jolle', '1987-06-01'],
    ['Oldtimer', '1904-01-01'],
  ]);
});
