/*
 * Checks the two steps that turn a foreign table into fields: guessing the target of each column
 * from its heading, then converting each cell into the text its field expects. The real field
 * definitions are used, so a changed unit, label or option can alter these results.
 */
import { expect, test } from 'vitest';
import { FELDER, felder } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { importziele } from '../import/ziele.ts';
import { type Lesezelle, spaltenRaten, wertUmwandeln } from './index.ts';

const geraten = (kopf: string[]) => spaltenRaten(kopf, importziele(null));

test('a table of another program finds its fields by its headings', () => {
  const kopf = ['Marke', 'Modell', 'Kennz.', 'Länge', 'zGG', 'EZ', 'Sprit', 'Art'];
  const ziele = ['marke', 'modell', 'kennzeichen', 'laenge', 'gesamtgewicht', 'erstzulassung'];
  // "Art" comes last because it is the kind, which gets only a heading that no field has taken.
  expect(geraten(kopf)).toEqual([...ziele, 'kraftstoff', '__art']);
});

test.each<[string[], string[]]>([
  [
    ['Länge (m)', 'Breite m', 'LÜA', 'Zul. Gesamtgewicht'],
    ['laenge', 'breite', '', 'gesamtgewicht'],
  ],
  [
    ['Kennzeichen', 'Kfz-Kennzeichen'],
    ['kennzeichen', ''],
  ],
  [
    ['Antrieb', 'Kraftstoff', 'Antrieb'],
    ['kraftstoff', '', 'antrieb'],
  ],
  [
    ['', '–', '(m)', 'Farbe'],
    ['', '', '', ''],
  ],
  [
    ['Fahrzeugart', 'Gattung'],
    ['__art', ''],
  ],
])('the headings %j go to %j', (kopf, ziele) => {
  // An empty text means no target. "LÜA" is a synonym of laenge, but "Länge (m)" to its left has
  // already taken that.
  expect(geraten(kopf)).toEqual(ziele);
});

// A single point is read by the unit: 3.080 kg is 3080, because kilograms run into thousands, but
// 3.500 t is 3.5 times 1000. Feet and inches are added before converting: 32'6" is 32.5 times
// 0.3048, rounded to 9.91. Cells that can't be read come back unchanged, such as 24 yd.
test.each<[keyof typeof FELDER, Lesezelle | null, string]>([
  ['laenge', null, ''],
  ['laenge', 4.85, '4.85'],
  ['laenge', '4,85', '4.85'],
  ['laenge', '1,234', '1.234'],
  ['laenge', '3.500', '3.500'],
  ['laenge', 'ca. 12.4 m', '12.4'],
  ['laenge', 'ca. 12 m', '12'],
  ['laenge', ',5', '.5'],
  ['laenge', 'k. A.', 'k. A.'],
  ['gesamtgewicht', '3.080 kg', '3080'],
  ['gesamtgewicht', '3\u00a0080 kg', '3080'],
  ['gesamtgewicht', 'max. 3’080 kg', '3080'],
  ['gesamtgewicht', '1.234,5', '1234.5'],
  ['gesamtgewicht', '1,234.5', '1234.5'],
  ['gesamtgewicht', '1.234.567', '1234567'],
  ['gesamtgewicht', '3,5 t', '3500'],
  ['gesamtgewicht', '3.500 t', '3500'],
  ['gesamtgewicht', '7.716 lbs', '3499.92'],
  ['gesamtgewicht', '3,5 m', '3,5 m'],
  ['verdraengung', '8.500 kg', '8.5'],
  ['laenge', '699 cm', '6.99'],
  ['laenge', '12.500 mm', '12.5'],
  ['laenge', '22 ft', '6.71'],
  ['laenge', '32\'6"', '9.91'],
  ['laenge', '22½ ft', '6.86'],
  ['laenge', '32´', '9.75'],
  ['laenge', '9 m 90', '9.9'],
  ['gesamtgewicht', '3 t 500 kg', '3500'],
  ['laenge', '12 m (40 ft)', '12'],
  ['laenge', '12 m / 39 ft 4 in', '12'],
  ['laenge', '24 yd', '24 yd'],
  ['laenge', '1,2 bis 1,8 m', '1,2 bis 1,8 m'],
  ['hoechstgeschwindigkeit', '20 kn', '37.04'],
  ['achsen', '2 Stück', '2'],
  ['achsen', '12,00', '12'],
  ['erstzulassung', '3.11.98', '1998-11-03'],
  ['erstzulassung', '3.11.27', '2027-11-03'],
  ['erstzulassung', '3.11.28', '1928-11-03'],
  ['erstzulassung', '03/11/2026, 14:30', '2026-11-03'],
  ['erstzulassung', '2026-3-5T10:00', '2026-03-05'],
  ['erstzulassung', 45000, '2023-03-15'],
  ['erstzulassung', 2019, '2019'],
  ['erstzulassung', 'November 2026', 'November 2026'],
  ['kraftstoff', 'Dies', 'Diesel'],
  ['kraftstoff', 'super', 'Benzin'],
  ['kraftstoff', 'El', 'El'],
  ['kraftstoff', '–', ''],
  ['fin', 4711, '4711'],
  ['fin', " '=A1 ", '=A1'],
  ['fin', "'48", "'48"],
])('for %s the cell %j is read as „%s“', (key, zelle, text) => {
  // The year is fixed at 2026 so that two-digit years don't shift with the calendar: 27 is still
  // next year and becomes 2027, while 28 becomes 1928.
  expect(wertUmwandeln({ ...FELDER[key], key }, zelle, 2026)).toBe(text);
});

test('a choice is found by the beginning of its label', () => {
  const aufbau = felder('auto').find(({ key }) => key === 'aufbau');
  // Three letters are the shortest beginning that counts, which is why "El" above stays as it is.
  // If the field were missing, undefined would fail the comparison.
  expect(aufbau && wertUmwandeln(aufbau, 'SUV')).toBe('SUV / Geländewagen');
});
