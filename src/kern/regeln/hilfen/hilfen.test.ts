/*
 * Runs the helpers that turn stored values into German text, and the tile layout, against fixed
 * expectations. Most tests walk a table of input and expected text in a loop and hand the input to
 * `expect` as its message, so that a failure names its case. The layout is checked by properties
 * instead: rows that fill the height, and columns within their limit.
 */
import { expect, test } from 'vitest';
import type { Feld } from '../feld.ts';
import type { Wert } from '../werte.ts';
import * as Hilfen from './index.ts';

/**
 * Intl puts this no-break space before the sign when it formats a currency; `euro` formats a bare
 * number and appends a plain blank and the sign itself.
 */
const NBSP = '\u00a0';

test('numbers are written in German, rounded half away from zero on their decimal digits', () => {
  // 1.005 and 8.345 lie slightly below their decimal form in binary, so rounding the binary value
  // would give 1 and 8,34. The formatter gets the digits as text instead, and reads 1e-7 in that
  // form too.
  const faelle: [number, string][] = [
    [0, '0'],
    [2.5, '2,5'],
    [1000, '1.000'],
    [1234.5, '1.234,5'],
    [1_500_000, '1.500.000'],
    [-2.5, '-2,5'],
    [0.125, '0,13'],
    [-0.125, '-0,13'],
    [1.005, '1,01'],
    [8.345, '8,35'],
    [-0.001, '0'],
    [1e-7, '0'],
    [Number.NaN, ''],
  ];
  for (const [n, text] of faelle) expect(Hilfen.zahl(n), String(n)).toBe(text);
});

test('amounts have two decimals and a plain blank before the euro sign', () => {
  expect(Hilfen.euro(1234.5)).toBe('1.234,50 €');
  expect(Hilfen.euro(0)).toBe('0,00 €');
  expect(Hilfen.euro(-0.004)).toBe('0,00 €');
  expect(Hilfen.euro(1.005)).toBe('1,01 €');
  expect(Hilfen.euro(-1_000_000)).not.toContain(NBSP);
});

test('a date is taken from the text as it stands, an instant is moved to local time', () => {
  expect(Hilfen.datum('2026-11-03')).toBe('03.11.2026');
  // At UTC+1 this instant already falls on the 4th, but `datum` reads only the leading ten
  // characters.
  expect(Hilfen.datum('2026-11-03T23:30:00.000Z')).toBe('03.11.2026');
  expect(Hilfen.datum('03.11.2026')).toBe('');
  expect(Hilfen.datum(null)).toBe('');

  // The instants with a Z expect a device at UTC+1 in November and UTC+2 in July, as in Berlin; in
  // another zone these two lines fail.
  expect(Hilfen.zeitpunkt('2026-11-03T12:30:00.000Z')).toBe('03.11.2026, 13:30');
  expect(Hilfen.zeitpunkt('2026-07-31T22:05:00.000Z')).toBe('01.08.2026, 00:05');
  expect(Hilfen.zeitpunkt('2026-11-03T12:30')).toBe('03.11.2026, 12:30');
  // The last text has the right shape, so the pattern alone would let the 30th of February
  // through.
  for (const keiner of [null, '', 'gestern', '03.11.2026 12:30', '2026-02-30T12:30']) {
    expect(Hilfen.zeitpunkt(keiner), String(keiner)).toBe('');
  }
});

test('the size of a file chooses its unit before it is rounded', () => {
  // 1,048,575 bytes are one short of a megabyte: the unit stays KB, and 1023.999 then rounds up to
  // 1.024.
  const faelle: [number, string][] = [
    [0, '0 Byte'],
    [1023, '1023 Byte'],
    [1024, '1 KB'],
    [1536, '1,5 KB'],
    [1_048_575, '1.024 KB'],
    [5 * 1024 ** 2, '5 MB'],
    [1024 ** 3, '1 GB'],
    [-1, ''],
    [Number.POSITIVE_INFINITY, ''],
  ];
  for (const [bytes, text] of faelle) expect(Hilfen.groesse(bytes), String(bytes)).toBe(text);
});

test('a stored value reads as its field says', () => {
  const wahl = [
    { wert: 'a', label: 'Diesel' },
    { wert: 'b', label: 'Benzin' },
  ];
  // Several choices keep the stored order, not that of the options, and a value without an option
  // stands for itself. The key `literpreis` brings three to four decimals and drops the unit,
  // whereas the unit € alone rounds to cents. A `ganzzahl` gets no thousands separator.
  const faelle: [Partial<Feld>, Wert, string | null][] = [
    [{ typ: 'text' }, null, null],
    [{ typ: 'text' }, '', null],
    [{ typ: 'text' }, 'Bug', 'Bug'],
    [{ typ: 'fahrzeuge' }, ['fz-1'], null],
    [{ typ: 'mehrfach', optionen: wahl }, ['b', 'a', 'x'], 'Benzin, Diesel, x'],
    [{ typ: 'mehrfach', optionen: wahl }, [], null],
    [{ typ: 'auswahl', optionen: wahl }, 'a', 'Diesel'],
    [{ typ: 'auswahl', optionen: wahl }, 'alt', 'alt'],
    [{ typ: 'auswahl', optionen: ['Rot'] }, 'Rot', 'Rot'],
    [{ typ: 'zahl', koordinate: 'breite' }, 47.1234567, '47,12346'],
    [{ typ: 'zahl', einheit: 'l' }, 2.5, '2,5 l'],
    [{ typ: 'zahl', einheit: 'l' }, '2.5', '2,5 l'],
    [{ typ: 'zahl', einheit: '€' }, 1.759, '1,76 €'],
    [{ typ: 'zahl', einheit: '€/l', key: 'literpreis' }, 1.759, '1,759'],
    [{ typ: 'zahl', key: 'literpreis' }, 1.7, '1,700'],
    [{ typ: 'zahl', key: 'literpreis' }, 1.75912, '1,7591'],
    [{ typ: 'ganzzahl' }, 12345, '12345'],
    [{ typ: 'zeit' }, '14:30', '14:30 Uhr'],
    [{ typ: 'datum' }, '2026-11-03', '03.11.2026'],
    [{ typ: 'zeilen' }, [], null],
    [
      { typ: 'zeilen' },
      [{ label: 'Klasse', papier: 'Feld 9' }, { label: 'Ort' }],
      'Klasse (Feld 9); Ort',
    ],
    [
      { typ: 'liste' },
      [
        { name: 'Leistung', wert: '50', einheit: 'kW', bezug: 'Welle' },
        { name: 'Farbe', wert: 'rot' },
      ],
      'Leistung: 50 kW, bezogen auf Welle; Farbe: rot',
    ],
  ];
  for (const [feld, gespeichert, text] of faelle) {
    // The defaults come first so that a case overrides them; the key `k` keeps the other numbers
    // out of the branch for `literpreis`.
    const ganz: Feld = { key: 'k', label: 'K', typ: 'text', ...feld };
    expect(Hilfen.wert(ganz, gespeichert), JSON.stringify([feld, gespeichert])).toBe(text);
  }
});

test('a name is found in a title whatever its capitals and blanks', () => {
  expect(Hilfen.nameSchonDrin('Sommertörn mit der SEEADLER  II', 'Seeadler ii')).toBe(true);
  expect(Hilfen.nameSchonDrin('Sommertörn', 'Seeadler')).toBe(false);
  // A name of blanks is reduced to the empty text, which `includes` would find in every title.
  expect(Hilfen.nameSchonDrin('Sommertörn', '  ')).toBe(false);
});

test('tiles fill the screen, and never take more columns than allowed', () => {
  const handy = { breite: 324, hoehe: 520, rem: 18, abstand: 15 };
  const schirm = { breite: 1404, hoehe: 640, rem: 18, abstand: 15 };

  for (const frage of [
    { ...handy, anzahl: 4 },
    { ...schirm, anzahl: 16 },
  ]) {
    // The phone has room for one column: 4 rows of 118.75 and 3 gaps of 15 make 520. On the wide
    // screen 3 columns would leave rows of about 94, below the comfortable 99, so 4 columns with
    // rows of 148.75 are taken.
    const { spalten, hoehe } = Hilfen.kachelRaster(frage);
    const reihen = Math.ceil(frage.anzahl / spalten);
    expect(reihen * hoehe + (reihen - 1) * frage.abstand).toBeCloseTo(frage.hoehe);
  }
  // Two tiles share one row, which stops at 9 rem, here 162 pixels, instead of stretching to 640.
  expect(Hilfen.kachelRaster({ ...schirm, anzahl: 2 }).hoehe).toBeLessThan(schirm.hoehe / 2);

  for (let anzahl = 1; anzahl <= 40; anzahl += 1) {
    for (const hoechstSpalten of [3, 2, 1]) {
      const { spalten, hoehe } = Hilfen.kachelRaster({ ...schirm, anzahl, hoechstSpalten });
      expect(spalten).toBeLessThanOrEqual(hoechstSpalten);
      expect(spalten).toBeGreaterThanOrEqual(1);
      // Forty tiles in one column would leave 1.375 pixels a row; the lower limit of 4.8 rem lifts
      // that to 86.4.
      expect(hoehe).toBeGreaterThan(0);
    }
  }
  // Before the page has a usable size the width yields zero columns, which would divide by zero
  // further on; the result is held at one.
  expect(Hilfen.kachelRaster({ ...handy, breite: 0, hoehe: -300, anzahl: 9 }).spalten).toBe(1);
});
