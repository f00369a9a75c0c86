/*
 * Pins down how dates are read from text: which spellings count, which century a year of two
 * digits gets, and when a misread digit may be replaced. A fixed day is handed to each call, so
 * the results don't change with the calendar.
 */
import { expect, test } from 'vitest';
import { datenInText, datumLesen } from './datum.ts';

const HEUTE = '2026-07-01';

// An expiry may lie up to 60 years ahead, so 86 is 2086 and 87 is 1987. For a birth only the year
// is compared: 26 is still 2026, 27 is 1927.
test.each([
  ['10.07.70', 'geburt', '1970-07-10'],
  ['10.07.70', 'ablauf', '2070-07-10'],
  ['01.01.26', 'geburt', '2026-01-01'],
  ['01.01.27', 'geburt', '1927-01-01'],
  ['01.01.86', 'ablauf', '2086-01-01'],
  ['01.01.87', 'ablauf', '1987-01-01'],
  ['10 . 07 , 1970', 'geburt', '1970-07-10'],
  ['1 0.0 7.19 70', 'geburt', '1970-07-10'],
  ['10. Juli 1970', 'geburt', '1970-07-10'],
  ['10.Juli 1970', 'geburt', '1970-07-10'],
  ['10 Juli 1970', 'geburt', '1970-07-10'],
  ['am 10. Jul. 1970 in', 'geburt', '1970-07-10'],
  ['29. Februar 2024', 'geburt', '2024-02-29'],
  ['2024-07-10', 'ausgestellt', '2024-07-10'],
  ['10-07-2024 14:33', 'ausgestellt', '2024-07-10'],
] as const)('„%s“ (%s) is the day %s', (text, art, iso) => {
  expect(datumLesen(text, art, HEUTE)).toEqual({ iso, korrigiert: false });
});

// In 23.28.37 only the month can be at fault, and of the digits that 2 and 8 are confused with
// just 7 and 0 for the 2 come first: 78 is no month, 08 is. For 29.02.2023 several changes give a
// valid day, such as 28 or 20, so none is chosen.
test.each([
  ['23.28.37', '1937-08-23'],
  ['31.04.2020', '2020-01-31'],
  ['00.01.1980', null],
  ['31.13.1970', null],
  ['29.02.2023', null],
])('of „%s“ one digit is put right only where a single one can be meant', (text, iso) => {
  const roh = iso ? {} : { roh: text };
  expect(datumLesen(text, 'geburt', HEUTE)).toEqual({ iso, korrigiert: iso !== null, ...roh });
});

test.each(['', '10.07.197', '31. Februar 2020', '10. Foo 1970'])('„%s“ holds no date', (text) => {
  expect(datumLesen(text, 'geburt', HEUTE)).toBeNull();
});

// Dates in digits and those with a month's name are searched separately and then sorted by
// position. An impossible one stays only if it is in digits.
test('all dates of a text come in their order, also one that nobody can read', () => {
  const text = 'am 10. Juli 1970, gültig 31.13.1970 und 01,02,2020, nicht 31. Februar 2020';
  expect(datenInText(text, 'geburt', HEUTE)).toEqual([
    { roh: '10. Juli 1970', iso: '1970-07-10' },
    { roh: '31.13.1970', iso: null },
    { roh: '01,02,2020', iso: '2020-02-01' },
  ]);
});
