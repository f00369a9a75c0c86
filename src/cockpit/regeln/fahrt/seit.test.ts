/*
 * Checks since when a boat counts as under way, and what its recorded way leaves out. A helper
 * feeds the same fixes into the driving state and the way, one a minute within the given hours,
 * and nothing in between, so that the hours left out become gaps. Whether the boat lay still or
 * sailed on unseen shows in its place after such a gap.
 */
import { expect, test } from 'vitest';
import { type Weg, wegLuecken, wegNeu, wegPunkt } from '../../../karte/regeln/weg.ts';
import * as Fahrt from './index.ts';

/** A boat at 10 km/h that was recorded between these hours from noon on 15 June: „8-10 16-17“. */
function aufgezeichnet(spannen: string, kmNach: (stunde: number) => number) {
  let [stand, weg]: [Fahrt.Stand, Weg] = [Fahrt.neu(), wegNeu()];
  for (const spanne of spannen.split(' ')) {
    const [von = 0, bis = 0] = spanne.split('-').map(Number);
    for (let stunde = von; stunde <= bis; stunde += 1 / 60) {
      const fix = { ...ort(kmNach(stunde)), genauigkeit: 5, zeitMs: um(stunde) };
      stand = Fahrt.punkt(stand, fix, 'wasser');
      weg = wegPunkt(weg, fix, 'wasser');
    }
  }
  return { stand, weg };
}

/**
 * Adding sixtieths of an hour drifts a little; rounding brings each fix back to a whole minute.
 */
const um = (stunde: number) => Date.parse('2026-06-15T12:00') + Math.round(stunde * 60) * 60_000;
const ort = (km: number) => ({ breite: 54 + km / 111.195, laenge: 10 });

const faehrt = (stunde: number) => stunde * 10;
/** It lies from 22:00 to 06:00. */
const schlaeft = (stunde: number) => 10 * (Math.min(stunde, 10) + Math.max(0, stunde - 18));

const ABFAHRT = '2026-06-15T20:00';

// Hour 8 is 20:00, the departure. In the third and fourth case the record ends at hour 10 and
// kilometre 100; at hour 17 one boat is at 170 and so was sailing, the other still at 100 and so
// has slept.
test.each([
  ['is recorded all night', '8-16', 16, faehrt, ABFAHRT],
  ['went on through the night unseen', '8-10 16-17', 17, faehrt, ABFAHRT],
  ['has just been seen again', '8-10', 17, faehrt, ABFAHRT],
  ['has slept, and not yet gone on', '8-10', 17, schlaeft, null],
  ['has slept, and gone on', '8-10 18-20', 20, schlaeft, '2026-06-16T06:00'],
])('since when a boat is under way that %s', (_, spannen, jetzt, kmNach, seit) => {
  const { stand, weg } = aufgezeichnet(spannen, kmNach);
  expect(Fahrt.unterwegsSeit(ABFAHRT, stand, weg, ort(kmNach(jetzt)), um(jetzt))).toBe(seit);
});

test('a way leaves out what was driven unseen, and hours in harbour', () => {
  const { weg } = aufgezeichnet('8-9 9.5-10 18-20', schlaeft);
  // From 9 to 9.5 the boat made 5 km unseen. From 10 to 18 it lay in one place, which gives eight
  // hours and no distance.
  const { km, liegtMs } = wegLuecken(weg, um(8));
  expect([Math.round(km), Math.round(liegtMs / 3_600_000)]).toEqual([5, 8]);
  expect(wegLuecken(weg, um(18)).km).toBe(0);
});
