/*
 * Checks the recorded way and the comparison of a position with the planned route. Most ways are
 * built fix by fix through wegPunkt, as on a journey, then merged, thinned or measured; the others
 * are written out as points to reach cases that recording wouldn't produce.
 */
import { expect, test } from 'vitest';
import { aufRoute, verspaetungMin, verspaetungText } from './routenlage.ts';
import {
  type Weg,
  wegGefahrenKm,
  wegLaengeKm,
  wegNeu,
  wegPunkt,
  wegStuecke,
  wegZusammen,
} from './weg.ts';

/**
 * Metres run due north along one meridian, so a distance is simply the difference of two `meter`.
 */
function fix(sekunden: number, meter: number, genauigkeit = 5) {
  return { breite: 40 + meter / 111_195.08, laenge: 8, genauigkeit, zeitMs: sekunden * 1000 };
}

function gefahren(fixe: ReturnType<typeof fix>[], welt = 'wasser', von: Weg = wegNeu()): Weg {
  return fixe.reduce((weg, einer) => wegPunkt(weg, einer, welt), von);
}

/** A point every ten seconds and 30 metres. */
function etappe(anzahl: number, sekunden = 0, meter = 0) {
  return Array.from({ length: anzahl }, (_, i) => fix(sekunden + i * 10, meter + i * 30));
}

// The last two columns are the points in each piece and the count of discarded fixes. A step that
// is too short is skipped without being counted, unlike an inaccurate or too fast one. The gap is
// tested before the step, so 601 seconds on the spot still begin a piece.
test.each([
  ['an inaccurate fix', fix(10, 100, 51), 'land', [1], 1],
  ['a step within the accuracy', fix(10, 45, 50), 'land', [1], 0],
  ['a step of 15 m', fix(10, 15), 'land', [1], 0],
  ['120 km/h on land', fix(60, 2000), 'land', [2], 0],
  ['120 km/h on the water', fix(60, 2000), 'wasser', [1], 1],
  ['900 km/h in the air', fix(60, 15_000), 'luft', [2], 0],
  ['a clock that went back', fix(-5, 9000), 'wasser', [2], 0],
  ['ten minutes', fix(600, 100), 'land', [2], 0],
  ['a gap on the spot', fix(601, 0), 'land', [1, 1], 0],
])('%s', (_, zweiter, welt, stuecke, verworfen) => {
  const weg = gefahren([fix(0, 0), zweiter], welt);
  expect([wegStuecke(weg).map(({ length }) => length), weg.verworfen]).toEqual([
    stuecke,
    verworfen,
  ]);
});

// The last fix exceeds 4,000 and sets off one thinning, which keeps the even indices 0 to 4000.
test('4,001 dense points become 2,001, with both ends', () => {
  const { punkte } = gefahren(etappe(4001));
  expect([punkte.length, punkte[0]?.[2], punkte.at(-1)?.[2]]).toEqual([2001, 0, 40_000]);
});

// Each day has 2,500 steps of 30 m, so 75 km. The early points are thinned again and again, yet
// must not drift so far apart in time that a gap swallows distance.
test('the first day of a long cruise keeps its distance through all thinning', () => {
  let weg = wegNeu();
  for (let tag = 0; tag < 7; tag++) {
    weg = wegZusammen(null, gefahren(etappe(2501, tag * 86_400, tag * 75_000), 'wasser', weg));
  }
  expect(weg.punkte.length).toBeLessThanOrEqual(4000);
  expect(wegStuecke(weg)).toHaveLength(7);
  expect(wegLaengeKm({ punkte: weg.punkte.filter((punkt) => punkt[2] < 86_400) })).toBe(75);
});

// Points lie 400 seconds apart; without one, its neighbours would be 800 apart, which is a gap.
// The loop has to stop although 4,100 exceeds the maximum.
test('thinning ends when no point can be spared', () => {
  const punkte = Array.from({ length: 4100 }, (_, i) => [i / 100, 8, i * 400, 0] as const);
  expect(wegZusammen({ punkte }, null).punkte).toEqual(punkte);
});

test('a merge mixes by time, forms the pieces anew and drops what is no point', () => {
  const a = {
    punkte: [
      [40, 8, 0, 0],
      [40.1, 8, 1000, 1],
    ],
    verworfen: 1,
  };
  // At second 0 the point of `a` wins, as it comes first. The one at 500 closes the gap in `a`, so
  // one piece remains. The discarded are the larger count, not the sum.
  const b = { punkte: [[41, 8, 0, 0], [40.05, 8, 500, 0], null, [95, 8, 7, 0]], verworfen: 3 };
  expect(wegZusammen(a as unknown as Weg, b as unknown as Weg)).toEqual({
    punkte: [
      [40, 8, 0, 0],
      [40.05, 8, 500, 0],
      [40.1, 8, 1000, 0],
    ],
    verworfen: 3,
  });
});

test('two devices side by side on a slow boat have gone as far as one of them', () => {
  const allein = gefahren(etappe(1000).map((einer) => ({ ...einer, zeitMs: einer.zeitMs * 2 })));
  const daneben = { ...allein, punkte: allein.punkte.map(neben) };
  expect(wegGefahrenKm(allein)).toBe(wegLaengeKm(allein));
  expect(wegGefahrenKm(wegZusammen(allein, daneben))).toBeCloseTo(wegLaengeKm(allein), 0);
});

/** 12 m to the east and five seconds later. */
function neben([breite, laenge, sekunden, stueck]: Weg['punkte'][number]) {
  // About 14 m away: too far for the merge to drop it at 10 m, too near for wegGefahrenKm, which
  // asks for 20.
  return [breite + 7.5 / 111_195, laenge + 12 / 85_180, sekunden + 5, stueck] as const;
}

test('a position is measured against the nearest segment of a route', () => {
  // The doubled first point makes a segment without length, which must not disturb the search.
  const route = [0, 0, 1].map((grad) => ({ breite: grad, laenge: 0, km: grad * 100 }));
  expect(aufRoute(route, 0.25, 0.01)).toEqual({ km: 25, abstandKm: 1.11, index: 2 });
  expect(aufRoute(route, 2, 0)?.km).toBe(100);
  expect([aufRoute(route.slice(2), 0, 0), aufRoute(route, 95, 0)]).toEqual([null, null]);
});

test.each([
  [3, 125, '1 h 5 min später als geplant'],
  [3.01, 125, ''],
  [0, 56, 'im Plan'],
  [0, 0, '1 h früher als geplant'],
  [0, -1, ''],
  [0, 781, ''],
])('%d km beside the route, %i minutes after the departure', (abstandKm, minuten, text) => {
  // Due at minute 60, so minute 781 is 721 late, one more than is still reported.
  const position = { km: 10, abstandKm, index: 1 };
  const frage = { position, kmh: 10, abfahrtMs: 0, jetztMs: minuten * 60_000 };
  expect(verspaetungText(verspaetungMin(frage))).toBe(text);
});
