/*
 * Plays through whether a device goes along with a vehicle, from the ways of both along one line
 * to the north. Each scene makes a way for the vehicle and one for the device and asks anew at
 * every fix of the device, with no more than would be known at that moment. It counts as going
 * along if any of these answers is true.
 */
import { expect, test } from 'vitest';
import { faehrtMit, gesehenSeit, type Sichtung } from './mitfahrt.ts';

const KM = 1 / 111.195;
const ABFAHRT = { breite: 50, laenge: 8, zeitMs: 0 };

/** How fast, from which kilometre on the same shore, from which minute to which, and how long it stands first. */
type Strecke = readonly [kmh: number, km: number, von: number, bis: number, steht?: number];

const BOOT: Strecke = [10, 0, 0, 60];
/**
 * No minutes make no sightings, so of this vehicle only the departure is known.
 */
const STUMM: Strecke = [0, 0, 0, 0];

/** The news of the vehicle come two minutes late, while it has a network. */
test.each<[string, Strecke, Strecke, boolean]>([
  ['the tablet in the saloon', BOOT, [10, 0, 0, 60], true],
  ['the tablet that goes on since the phone was empty at once', STUMM, [10, 0, 0, 60], true],
  ['a phone that is taken up under way', BOOT, [10, 5, 30, 60], true],
  ['a phone that is taken up on the motorway', [110, 0, 0, 60], [110, 55, 30, 60], true],
  ['a car whose other phone lies at home', [0, 0.05, 0, 60], [50, 0, 0, 60], true],
  ['who set off after taking in the lines', STUMM, [4, 0, 0, 60, 9], true],
  ['the bus home from the quay', BOOT, [40, 0, 1, 20], false],
  ['the way home on foot, along the shore', BOOT, [-4, 0, 1, 60], false],
  ['a bus that passes the boat on the road along the shore', BOOT, [40, -5, 0, 60], false],
  ['a car that passes a fast boat', [30, 0, 0, 60], [50, -5, 0, 60], false],
  ['a house by the water', BOOT, [0, 3, 0, 60], false],
  ['a house by the quay', STUMM, [0, 0.1, 0, 60], false],
  ['a bus in another town, an hour after', STUMM, [40, 40, 60, 90], false],
])('%s', (_, vehikel, geraet, erwartet) => {
  const [eigene, weg] = [gefahren(geraet), gefahren(vehikel)];
  // The device looks back ten minutes on its own way. An expected false means that no moment gave
  // true; null, for undecided, passes as well.
  const antworten = eigene.map(({ zeitMs }) =>
    faehrtMit(
      eigene.filter((eine) => eine.zeitMs <= zeitMs && zeitMs - eine.zeitMs <= 600_000),
      gesehenSeit(
        ABFAHRT,
        weg.filter((eine) => eine.zeitMs <= zeitMs - 120_000),
      ),
    ),
  );
  expect(antworten.includes(true)).toBe(erwartet);
});

test('of a vehicle that nobody has seen, whoever moves tells where it is', () => {
  expect(faehrtMit(gefahren([10, 0, 0, 9]), [])).toBe(true);
  // Lying still proves nothing, so the answer is null and not false.
  expect(faehrtMit(gefahren([0, 0, 0, 9]), [])).toBeNull();
});

function gefahren([kmh, km, von, bis, steht = 0]: Strecke): Sichtung[] {
  // Six fixes a minute, so each step is a 360th of the hourly distance. While `steht` lasts, the
  // factor stays 0: nine minutes hold the first 54 steps in place.
  return Array.from({ length: (bis - von) * 6 }, (_, i) => ({
    breite: 50 + (km + (kmh * Math.max(0, i - steht * 6)) / 360) * KM,
    laenge: 8,
    zeitMs: (von + i / 6) * 60_000,
  }));
}
