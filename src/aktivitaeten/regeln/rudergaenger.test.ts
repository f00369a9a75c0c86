/*
 * Checks the rules of the helm on fixed local times: minutes per person, lines of the logbook,
 * bounds of presence and the text of a duration. `wechsel` uses the name as the identifier too,
 * and its cast covers the fields it leaves out.
 */
import { expect, test } from 'vitest';
import * as Rudergaenger from './rudergaenger.ts';
import type { Wechsel } from './wechsel.ts';

const ANNA = { personId: 'Anna', name: 'Anna' };
const um = (zeit: string) => `2026-07-01T${zeit}`;
const wechsel = (name: string, zeit: string) => ({ personId: name, name, ab: um(zeit) }) as Wechsel;

test('the time at the helm counts from the start to the end, whatever lies outside', () => {
  // The list is unsorted. Ben's change at 07:00 puts him at the helm at 09:00, which gives him 60
  // minutes until Cleo, and 55 more from 12:05 make 115. Dirk's change falls on the end itself and
  // adds no section.
  const liste = [
    wechsel('Anna', '12:00'),
    wechsel('Ben', '07:00'),
    wechsel('Cleo', '10:00'),
    wechsel('Ben', '12:05'),
    wechsel('Dirk', '13:00'),
  ];
  expect(Rudergaenger.zeiten(ANNA, liste, um('09:00'), um('13:00'))).toMatchObject([
    { name: 'Cleo', minuten: 120, abschnitte: 1 },
    { name: 'Ben', minuten: 115, abschnitte: 2 },
    { name: 'Anna', minuten: 5, abschnitte: 1 },
  ]);
  expect(Rudergaenger.zeiten(null, liste, um('09:00'), um('13:00'))).toEqual([]);
  expect(Rudergaenger.zeiten(ANNA, liste, um('09:00'), um('08:00'))).toEqual([]);
});

test('a line of the logbook names who was at the helm before', () => {
  const liste = [wechsel('Cleo', '11:00'), wechsel('Ben', '10:00')];
  expect(Rudergaenger.wechselEreignisse(ANNA, liste)).toMatchObject([
    { datum: '2026-07-01', zeit: '10:00', text: 'Ben steht ab jetzt am Ruder (vorher Anna).' },
    { text: 'Cleo steht ab jetzt am Ruder (vorher Ben).' },
  ]);
  expect(Rudergaenger.wechselEreignisse(null, liste)[0]?.text).toBe('Ben steht ab jetzt am Ruder.');
});

test('both bounds of a presence count as present', () => {
  const werte = { dabeiVonDatum: '2026-07-01', dabeiVonZeit: '10:00', dabeiBisDatum: '2026-07-01' };
  // Without `dabeiBisZeit` the last day counts in full, so 23:59 is present and the following
  // midnight is not.
  const zeiten = [um('09:59'), um('10:00'), um('23:59'), '2026-07-02T00:00'];
  expect(zeiten.map((zeit) => Rudergaenger.dabei(werte, zeit))).toEqual([false, true, true, false]);
});

test('a duration is written in hours and minutes', () => {
  expect([45, 125, 119.6].map(Rudergaenger.dauerText)).toEqual([
    '45 min',
    '2 h 05 min',
    '2 h 00 min',
  ]);
});
