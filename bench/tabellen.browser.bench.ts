/*
 * Times writing and reading the same table as a workbook and as a CSV file. The table is built
 * once, and reading goes through a single function for both formats.
 */
import { expect, test } from 'vitest';
import {
  csvSchreiben,
  dateiLesen,
  type Schreibzelle,
  xlsxSchreiben,
} from '../src/austausch/regeln/austausch/index.ts';
import { messe } from './messen.ts';

const ZEILEN = 20_000;
const UMFANG = '20,000 rows, 10 columns';

test('a workbook and a CSV file of 20,000 rows', async (lauf) => {
  const zeilen = kostentabelle();
  const mappe = () => xlsxSchreiben([{ name: 'Kosten', zeilen }]);
  await messe(lauf, 'write a workbook', 10, mappe, UMFANG);
  await messe(lauf, 'read a workbook', 10, leserVon(mappe()), UMFANG);
  await messe(lauf, 'write a CSV file', 10, () => csvSchreiben(zeilen), UMFANG);
  await messe(lauf, 'read a CSV file', 10, leserVon(csvSchreiben(zeilen)), UMFANG);
});

/**
 * The argument is worked out before the measurement begins, so the timed function only reads. It
 * checks the number of rows on each run.
 */
function leserVon(bytes: Uint8Array) {
  return async () => {
    const { blaetter } = await dateiLesen(bytes);
    expect(blaetter[0]?.zeilen).toHaveLength(ZEILEN);
  };
}

/** Costs as ten years of travelling bring them; the header is the first row. */
function kostentabelle(): Schreibzelle[][] {
  const kopf = [
    'Datum',
    'Fahrzeug',
    'Art',
    'Betrag',
    'Menge',
    'Preis',
    'Ort',
    'Land',
    'km',
    'Notiz',
  ];
  // One row fewer, since the header counts too. The remainders keep every date real: months run
  // from 01 to 09 and days from 10 to 28, and i = 20 gives 2013-03-11.
  const zeilen = Array.from({ length: ZEILEN - 1 }, (_, i): Schreibzelle[] => [
    { d: `20${10 + (i % 17)}-0${1 + (i % 9)}-${10 + (i % 19)}` },
    `Wohnmobil „Möwe“ ${i % 10}`,
    ['Kraftstoff', 'Maut', 'Stellplatz & Hafen'][i % 3],
    (i % 20_000) / 100,
    i % 3 ? null : (i % 900) / 10,
    1.799,
    `Überlingen ${i}`,
    'Deutschland',
    100_000 + i * 7,
    i % 4 ? '' : 'Quittung liegt im Handschuhfach',
  ]);
  return [kopf, ...zeilen];
}
