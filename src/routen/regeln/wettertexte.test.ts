/*
 * Checks that the calendar day decides whether a tide shows its date: 23:00 on its own day gives
 * none, 01:00 on the next does.
 */
import { expect, test } from 'vitest';
import { wetterPunktText } from './wettertexte.ts';

test('on another day a tide has its date', () => {
  const sek = Date.parse('2026-06-02T02:20') / 1000;
  const tide = { hoch: { art: 'hoch', sek, hoehe: 4 }, niedrig: null } as const;
  const am = (jetzt: string) =>
    wetterPunktText({ wetter: null, meer: null, tide }, 'kn', Date.parse(jetzt));
  expect([am('2026-06-02T23:00'), am('2026-06-03T01:00')]).toEqual([
    ['Hochwasser 02:20'],
    ['Hochwasser 02.06. 02:20'],
  ]);
});
