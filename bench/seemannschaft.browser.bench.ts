/*
 * Measures how long two detectors take over 1,000 fixes, one second apart, that all lie at the
 * same place. Their state is made once and carried through all runs.
 */
import { test } from 'vitest';
import { gelungen } from '../src/anwendung/beispiele/tuer.ts';
import * as Seemann from '../src/cockpit/regeln/seemann/index.ts';
import * as Segeln from '../src/cockpit/regeln/segeln/index.ts';
import { messe } from './messen.ts';

test('the detectors with 400 calm points', async (kontext) => {
  const plan = gelungen(Seemann.kreuzPlan({ richtung: 'auf', wert: 5 })).plan;
  const [z, merker] = [Seemann.kreuzStart(plan, 0), Seemann.kreuzMerker()];
  // Never calm for long enough, so that every fix walks the whole series and none ends it.
  const regel = { ...Segeln.STANDARD, ruhigSek: 500 };
  const lauf = Segeln.laufNeu('kurs', 0, 0, 3);
  // Lives outside the measured function, so a further run goes on at 1,001,000 ms and time never
  // jumps back for the detectors.
  let zeitMs = 0;
  await messe(kontext, '1,000 fixes through both detectors', 9, () => {
    for (let i = 0; i < 1000; i++) {
      zeitMs += 1000;
      const fix = { breite: 54, laenge: 10, zeitMs, kurs: 90, geschwindigkeit: 3 };
      Seemann.kreuzPunkt(z, merker, fix);
      Segeln.laufPunkt(lauf, fix, regel);
    }
  });
});
