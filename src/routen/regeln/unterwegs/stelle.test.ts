/*
 * Drives a simulated vehicle along made-up routes and compares, after each fix, the kilometre that
 * `stelleUnterwegs` finds with the one really reached. The recorded way grows with each step,
 * since it alone tells apart legs that lie side by side.
 */
import { expect, test } from 'vitest';
import { wegNeu, wegPunkt } from '../../../karte/regeln/weg.ts';
import { type Position, punktBeiKm, punkteAufbereiten } from '../routen/index.ts';
import { stelleUnterwegs } from './stelle.ts';

/** So many kilometres north and east of where the equator meets Greenwich. */
const bei = (nord: number, ost = 0) => ({ breite: nord / 111.195, laenge: ost / 111.195 });

/**
 * 52 km in all: kilometres 10 and 42 are the same spot.
 */
const HIN_UND_HER = [bei(0), bei(26), bei(0)];
/** Each bend leads 600 m to the other side and 100 m up. */
const PASS = Array.from({ length: 24 }, (_, i) =>
  bei(Math.floor(i / 2) / 10, ((i + 1) >> 1) % 2 && 0.6),
);

test.each([
  ['there and back, seen for a moment each half hour', HIN_UND_HER, 10, 5, 0],
  ['there and back, 300 m beside its line', [...HIN_UND_HER, bei(0, -9)], 10, 0.2, 0.3],
  ['up a pass', PASS, 30, 0.1, 0],
  ['up a pass and down again', [...PASS, ...PASS.toReversed()], 30, 0.1, 0],
])(
  'it is known where a vehicle is that goes %s',
  (_, stellen: Position[], kmh, jeKm, danebenKm) => {
    const { punkte, laengeKm } = punkteAufbereiten(stellen);
    let weg = wegNeu();
    for (let km = 0; km <= laengeKm; km += jeKm) {
      const { breite, laenge } = punktBeiKm(punkte, km) ?? bei(0);
      // The shift goes east, beside the legs that run north and south. On the last leg west it
      // lies along the line, within the tolerance.
      const ort = { breite, laenge: laenge + bei(0, danebenKm).laenge };
      const zeitMs = (km / kmh) * 3_600_000;
      weg = wegPunkt(weg, { ...ort, zeitMs, genauigkeit: 5 }, 'land');
      const stelle = stelleUnterwegs(punkte, weg.punkte, ort, zeitMs);
      // No answer becomes `NaN`, which is not less than 0.5, so the test fails.
      expect(Math.abs((stelle?.km ?? Number.NaN) - km), `after ${km} km`).toBeLessThan(0.5);
    }
  },
);
