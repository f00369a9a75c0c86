/*
 * Checks reading numbers, great-circle distances, thinning a way and finding a place along it. The
 * cases share no state. Where a way is thinned, its length is held to a sum over the full list of
 * points.
 */
import { expect, test } from 'vitest';
import * as Routen from './index.ts';

test.each([
  ['7,5', 7.5],
  [' -7.5 kn', -7.5],
  ['1.5e1', 15],
  [0, 0],
  ['Infinity', null],
  [Number.NaN, null],
  ['kn 7', null],
  [null, null],
  [[7], null],
])('the number in %j is %j', (x, erwartet) => {
  expect(Routen.zahl(x)).toBe(erwartet);
});

test('distances follow the great circle', () => {
  // A quarter of a circle with the earth's mean radius, about 10007.56 km. A ninetieth of it is
  // one degree on the equator, and two quarters lie between antipodes.
  const viertel = (Math.PI / 2) * 6371.0088;
  expect(Routen.entfernungKm(0, 0, 0, 90)).toBeCloseTo(viertel, 6);
  expect(Routen.entfernungKm(0, 179.5, 0, -179.5)).toBeCloseTo(viertel / 90, 6);
  expect(Routen.entfernungKm(10, 20, -10, -160)).toBeCloseTo(2 * viertel, 2);
});

test('a long way is thinned, and its distances stay those of all its points', () => {
  const punkte = Array.from({ length: 5000 }, (_, i) => ({
    breite: 53 + Math.sin(i / 9) * 0.01,
    laenge: 9 + i * 0.0005,
    quelle: 'plan',
  }));
  const { punkte: weg, laengeKm } = Routen.punkteAufbereiten(punkte);
  let summe = 0;
  punkte.forEach((p, i) => {
    const q = punkte[i - 1] ?? p;
    summe += Routen.entfernungKm(q.breite, q.laenge, p.breite, p.laenge);
  });
  expect(weg.length).toBeLessThanOrEqual(800);
  expect(weg.length).toBeGreaterThan(400);
  expect(weg[0]).toEqual({ ...punkte[0], km: 0 });
  expect(weg.at(-1)).toEqual({ ...punkte.at(-1), km: laengeKm });
  expect(laengeKm).toBeCloseTo(summe, 3);
  expect(Routen.punkteAufbereiten([])).toEqual({ punkte: [], laengeKm: 0 });
});

test.each([
  ['before the start', -1, 53, 9],
  ['between two points', 1, 53.5, 9.5],
  ['at a point that the way rests at', 2, 54, 10],
  ['on the leg over the date line', 3, 54, -179.5],
  ['past the end', 99, 54, -179],
])('the position %s is on the way', (_, km, breite, laenge) => {
  // At km 3 the last leg is done to 0.5 / 0.6667 = 0.75, so 1.5 of its 2 degrees past 179 give
  // 180.5, which wraps to -179.5. At km 2 the first of the two equal points is found, so the leg
  // of 0 km is not interpolated.
  const weg = [
    { breite: 53, laenge: 9, km: 0 },
    { breite: 54, laenge: 10, km: 2 },
    { breite: 54, laenge: 10, km: 2 },
    { breite: 54, laenge: 179, km: 2.5 },
    { breite: 54, laenge: -179, km: 3.1666666666666665 },
  ];
  const position = Routen.punktBeiKm(weg, km);
  expect(position?.breite).toBeCloseTo(breite, 9);
  expect(position?.laenge).toBeCloseTo(laenge, 9);
  expect(Routen.punktBeiKm([], km)).toBeNull();
});
