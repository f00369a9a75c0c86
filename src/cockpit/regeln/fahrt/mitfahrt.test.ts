import { expect, test } from 'vitest';
import { faehrtMit } from './mitfahrt.ts';

const KM = 1 / 111.195;

test.each<[string, number, number, number | null, boolean | null]>([
  ['the tablet in the saloon', 0.05, 1, 9, true],
  ['a phone that is taken up on the motorway', 3, 2, 110, true],
  ['the bus home from the quay', 4, 8, 40, false],
  ['a house by the water', 2, 5, 0, false],
  ['a house by the car that sets off', 0, 1, 0, null],
  ['a bus in another town', 40, 9, 50, false],
  ['a house 20 km away after four hours', 20, 240, 0, false],
  ['the same place, but hours later', 0, 240, 9, false],
  ['a device that has only just been opened', 3, 5, null, null],
])('%s', (_, km, minuten, kmh, erwartet) => {
  const fahrzeug = { breite: 50, laenge: 8, zeitMs: 0 };
  const geraet = { breite: 50 + km * KM, laenge: 8, zeitMs: minuten * 60_000 };
  expect(faehrtMit(geraet, kmh, fahrzeug)).toBe(erwartet);
});
