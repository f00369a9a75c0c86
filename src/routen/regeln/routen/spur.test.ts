/*
 * Drives the GPS track through short made-up journeys and checks what it counts, merges and
 * forgets. Each journey is a list of seconds and metres that gefahren folds fix by fix into a
 * track, beginning with an empty or a given one. The merge tests share one three-minute journey
 * and set other versions against it.
 */
import { expect, test } from 'vitest';
import {
  type Spur,
  spurGeleert,
  spurNeu,
  spurPunkt,
  spurZusammen,
  zehnMinuten,
  zuletztGefahrenMs,
} from './spur.ts';

const MITTAG = Date.parse('2026-06-15T12:00');

type Schritt = [sekunden: number, meter: number];

function gefahren(schritte: Schritt[], von: Spur = spurNeu(), welt = 'land'): Spur {
  return schritte.reduce((spur, [sekunden, meter]) => {
    // Moving along a meridian makes metres plain: one degree of latitude is 111195.08 m at the
    // earth radius used.
    const fix = { breite: 50 + meter / 111_195.08, laenge: 8, zeitMs: MITTAG + sekunden * 1000 };
    // Freezing makes a write to the old track's own fields throw.
    return spurPunkt(Object.freeze(spur), fix, welt);
  }, von);
}

test.each<[string, Schritt, string, number]>([
  ['a crawl', [500, 60], 'land', 60],
  ['the noise of fixes without an accuracy', [10, 49], 'land', 0],
  ['a gap', [601, 900], 'land', 0],
  ['900 km/h on land', [36, 9000], 'land', 0],
  ['900 km/h in the air', [36, 9000], 'luft', 9000],
])('%s', (_, schritt, welt, meter) => {
  expect(gefahren([[0, 0], schritt], spurNeu(), welt).km * 1000).toBeCloseTo(meter);
});

const ganz = gefahren([
  [0, 0],
  [60, 1000],
  [120, 2000],
  [180, 3000],
]);

test('a merge counts each minute once, and keeps the kilometres of a track without minutes', () => {
  const spaeter = gefahren([
    [120, 2000],
    [180, 3000],
    [240, 4000],
  ]);
  expect(spurZusammen(ganz, ganz).km).toBe(3);
  expect(spurZusammen(ganz, spaeter)).toMatchObject({ km: 4, letzter: spaeter.letzter });
  expect(spurZusammen({ km: 7 }, ganz).km).toBe(10);
});

test('a device that was dark for minutes adds nothing to one that saw them', () => {
  const dunkel = gefahren([
    [0, 0],
    [180, 3000],
  ]);
  // The 3 km are spread as 1 km over each of three minutes, matching the other track.
  expect(spurZusammen(ganz, dunkel).km).toBe(3);
});

test('what was taken over never comes back', () => {
  // Second 185 lies in the fourth minute, so counting resumes at second 240; the fix at 230 only
  // moves the position.
  const geleert = spurGeleert(ganz, MITTAG + 185_000);
  const weiter = gefahren(
    [
      [230, 3500],
      [250, 4000],
    ],
    geleert,
  );
  expect(weiter.km).toBeCloseTo(0.5);
  expect(spurZusammen({ ...ganz, km: 10 }, weiter).km).toBe(0.5);
});

test('who parks and walks a few steps has driven last before that', () => {
  // The 0.03 km of minute 40 stay below SPUR_MIN_KM; minute 6 lifts the sum above it.
  expect(zuletztGefahrenMs({ 5: 1, 6: 1, 40: 0.03 })).toBe(6 * 60_000);
  expect(zuletztGefahrenMs({})).toBeNull();
});

test('ten minutes together hold the kilometres of each', () => {
  expect(zehnMinuten({ 9: 1, 10: 0.4, 19: 0.5, 20: 2 })).toEqual({ 9: 1, 19: 0.9, 20: 2 });
});
