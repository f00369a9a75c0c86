/*
 * Runs the random walk of several devices for each seed and demands that it finds no faults. Even
 * seeds take two devices, odd ones three, besides the one with the old version.
 */
import { expect, test } from 'vitest';
import { abgleichgang } from './abgleichgang.ts';
import { saaten } from './eingaben.ts';

test.each(saaten())(
  'devices of one account come to rest with the same data (seed %i)',
  async (saat) => {
    const { maengel, laeufe } = await abgleichgang(saat, 1000, 2 + (saat % 2));
    expect(maengel).toEqual([]);
    expect(laeufe.gut).toBeGreaterThan(0);
    expect(laeufe.schlecht).toBeGreaterThan(5);
  },
);

test.each(saaten())(
  'what is typed while no device has a keyword stands on all of them (seed %i)',
  async (saat) => {
    const { maengel } = await abgleichgang(saat, 600, 2 + (saat % 2), true);
    expect(maengel).toEqual([]);
  },
);
