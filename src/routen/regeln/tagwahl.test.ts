/*
 * Checks which months and cells the calendar draws and which day it opens with. The shared days
 * are out of order and two fall on one date, so sorting and duplicates are tested along the way.
 */
import { expect, test } from 'vitest';
import * as Tagwahl from './tagwahl.ts';

const TAGE = [
  { id: 'b', datum: '2026-12-30' },
  { id: 'c', datum: '2026-12-30' },
  { id: 'a', datum: '2026-12-27' },
];

test('the calendar spans the trip and offers the days that the logbook has inside it', () => {
  const monate = Tagwahl.monate('2026-12-28', '2027-01-03', TAGE, 'b', '2026-12-29');
  expect(
    monate.map(({ titel, wochen }) => [titel, wochen.length, wochen[0]?.findIndex(Boolean)]),
  ).toEqual([
    ['Dezember 2026', 5, 1],
    ['Januar 2027', 5, 4],
  ]);
  // One blank cell precedes Tuesday, 1 December, so index 27 is the 27th. Of the two days on the
  // 30th, the first in the list, `b`, gets the cell.
  expect(monate[0]?.wochen.flat().slice(27, 31)).toMatchObject([
    { art: 'ausserhalb', id: 'a' },
    { art: 'frei', nr: 1 },
    { heute: true },
    { art: 'aktiv', id: 'b', nr: 3, gewaehlt: true },
  ]);
});

test('a mistyped year draws three years around the chosen day', () => {
  const titel = (von: string, bis: string) =>
    Tagwahl.monate(von, bis, TAGE, 'b', '').map((m) => m.titel);
  expect(titel('0026-12-28', '2027-01-03')).toHaveLength(36);
  expect(titel('0026-12-28', '2027-01-03').at(-1)).toBe('Januar 2027');
  expect(titel('2026-12-28', '9027-01-03')[0]).toBe('Dezember 2026');
  // With both ends far off, the window begins 18 months before the chosen day.
  expect(titel('0026-12-28', '9027-01-03')[18]).toBe('Dezember 2026');
});

test('the chosen day goes before today, and today before the earliest', () => {
  const gezeigt = [
    Tagwahl.standard(TAGE, '2026-12-30', 'c'),
    Tagwahl.standard(TAGE, '2026-12-30', 'weg'),
    Tagwahl.standard(TAGE, ''),
  ];
  expect(gezeigt).toEqual(['c', 'b', 'a']);
});
