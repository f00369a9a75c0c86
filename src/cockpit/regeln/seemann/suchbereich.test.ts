/*
 * Checks the estimate of where a person in the water has drifted, as a fan when the wind and its
 * direction are known and as a circle otherwise. `bereich` starts the drift at time zero, so its
 * hours are the time elapsed, and each case adds only the wind or current it needs.
 */
import { expect, test } from 'vitest';
import * as Seemann from './index.ts';

const HIER = { breite: 54, laenge: 10 };
const STUNDE = 3_600_000;

function bereich(stunden: number, o: Partial<Seemann.Suchangaben>): Seemann.Suchbereich {
  return Seemann.suchbereich({ ...HIER, seitMs: 0, jetztMs: stunden * STUNDE, ...o });
}

test('wind gives a fan, and the current carries all of it the same way', () => {
  const wind = { windKn: 20, windAus: 270 };
  // 1.2% of 20 kn is 0.24 kn, which makes 222 m in half an hour.
  expect(bereich(0.5, wind)).toMatchObject({
    art: 'faecher',
    richtung: 90,
    meter: 222,
    links: { breite: expect.closeTo(54.0009993, 6), laenge: expect.closeTo(10.0029448, 6) },
    mitte: { breite: expect.closeTo(54, 6), laenge: expect.closeTo(10.0034003, 6) },
    rechts: { grad: expect.closeTo(120) },
  });
  // The current runs south, so it shortens the left edge, which drifts partly north, and lengthens
  // the right one.
  expect(bereich(0.5, { ...wind, stromGrad: 180, stromKn: 1 })).toMatchObject({
    richtung: 167,
    meter: 952,
    links: { grad: expect.closeTo(166.71, 1), meter: expect.closeTo(837, 0) },
    rechts: { grad: expect.closeTo(169.49, 1), meter: expect.closeTo(1055, 0) },
  });
  // A moment before the start counts as no time at all.
  expect(bereich(-1, wind)).toMatchObject({ meter: 0, links: HIER });
});

test.each<[string, number, Partial<Seemann.Suchangaben>, number, boolean]>([
  ['no wind known', 1, {}, 926, true],
  ['a moment ago', 0.05, {}, 50, true],
  ['wind of unknown direction', 1, { windKn: 20 }, 444, false],
  ['no wind at all', 1, { windKn: 0, windAus: 270 }, 50, false],
  ['a current without direction', 1, { stromKn: 2 }, 926, true],
])('%s gives a circle', (_, stunden, angaben, radius, angenommen) => {
  // No wind known assumes 0.5 kn, or 926 m in an hour; a known wind of 0 is no guess and gives the
  // smallest circle of 50 m.
  expect(bereich(stunden, angaben)).toEqual({ art: 'kreis', mittel: HIER, radius, angenommen });
});

test('the circle drifts with the current', () => {
  expect(bereich(1, { stromGrad: 90, stromKn: 2 })).toMatchObject({
    mittel: { breite: expect.closeTo(54, 6), laenge: expect.closeTo(10.0566718, 5) },
    radius: 926,
  });
});

test.each([
  [4, 'bft', 13],
  [12, 'bft', 67.6],
  [10, 'ms', 19.4],
  [18.52, 'kmh', 10],
  [13.5, 'kn', 13.5],
  [-1, 'kn', null],
  [Number.NaN, 'bft', null],
])('%f %s are %f knots', (staerke, einheit, kn) => {
  const wert = Seemann.windKn(staerke, einheit);
  expect(wert && Math.round(wert * 10) / 10).toBe(kn);
});
