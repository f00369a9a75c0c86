/*
 * Checks how long the position watch runs and how long a fix counts. The first test opens real
 * pages and lets `dienst` play the browser's watch; the others move a clock by hand and read
 * `frischePosition` and `frischerKurs` as time passes. The last two pass satellite times straight
 * to `gpsPunktAnnehmen`, to set them apart from the device's clock.
 */
import { expect, test } from 'vitest';
import { positionsdienst } from '../../../anwendung/beispiele/position.ts';
import { neueSeiten, oeffnen } from '../../../anwendung/beispiele/seiten.ts';
import { neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { weg, wegeSetzen } from '../wegweiser.ts';
import {
  frischePosition,
  frischerKurs,
  gpsHorchen,
  gpsPunktAnnehmen,
  gpsStarten,
  gpsStatus,
} from './position.ts';

test('one watch runs while pages ask for it, and their listeners end with them', async () => {
  const tuer = neueSeiten();
  const dienst = positionsdienst();
  const gehoert: string[] = [];
  const horchende = ({ name }: { name: string }) => {
    gpsStarten();
    gpsHorchen(() => gehoert.push(`${name}: ${gpsStatus}`));
  };
  wegeSetzen([weg('mit/:name', horchende), weg('ohne', () => {})]);
  await oeffnen('#/mit/erste');
  dienst.fix({ breite: 54, laenge: 10 });
  await oeffnen('#/mit/zweite');
  dienst.verweigern();
  // The first page's listener was dropped when the second was built, so it hears nothing of the
  // refusal.
  expect(gehoert).toEqual(['erste: ok', 'zweite: verweigert']);
  // A refusal alone does not end the watch; the next `gpsStarten` would replace it.
  expect([dienst.wachen(), tuer.gpsAktiv]).toEqual([1, true]);
  await oeffnen('#/ohne');
  expect([dienst.wachen(), tuer.gpsAktiv]).toEqual([0, false]);
});

test('a fix gives a course for 30 seconds and a position for two minutes', () => {
  const uhr = new Uhr();
  neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
  const dienst = positionsdienst();
  gpsStarten();
  dienst.fix({ breite: 54.123456, laenge: 10, geschwindigkeit: 2.5, kurs: 359.6 });
  uhr.weiter({ sekunden: 30 });
  // 359.6 rounds to 360 degrees, which is given as 0.
  expect(frischerKurs()).toEqual({ kurs: 0, geschwindigkeit: 2.5 });
  // Now 120 seconds old, the last moment at which the position counts.
  uhr.weiter({ sekunden: 90 });
  expect(frischerKurs()).toEqual({ kurs: null, geschwindigkeit: null });
  expect(frischePosition()).toEqual({ breite: 54.12346, laenge: 10, genauigkeit: 10 });
  uhr.weiter({ sekunden: 1 });
  expect(frischePosition()).toBeNull();
});

test('a device whose clock is slow has a position all the same', () => {
  const uhr = new Uhr();
  neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
  // A minute ahead of the device. Such a time is cut down to the device's now, so the fix starts
  // with age 0 and is too old after 121 seconds.
  const satelliten = Date.parse(uhr.jetzt()) + 60_000;
  gpsPunktAnnehmen(54, 10, 5, 2.5, satelliten, 90);
  expect(frischePosition()).toMatchObject({ breite: 54, laenge: 10 });
  expect(frischerKurs().kurs).toBe(90);
  uhr.weiter({ sekunden: 121 });
  expect(frischePosition()).toBeNull();
});

test('a device whose clock is an hour ahead has a position, and takes no old one for new', () => {
  const uhr = new Uhr();
  neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
  const fix = (alterS = 0) => {
    const satelliten = Date.parse(uhr.jetzt()) - 3_600_000 - alterS * 1000;
    gpsPunktAnnehmen(54, 10, 5, 2.5, satelliten, 90);
  };
  fix();
  // The fixes come 1000 ms apart and so do their times, which shows that they are new: the hour
  // becomes the clock's offset.
  uhr.weiter({ sekunden: 1 });
  fix();
  expect(frischePosition()).toMatchObject({ breite: 54, laenge: 10 });
  expect(frischerKurs().kurs).toBe(90);
  // The three come at one moment, so their times, a second apart, do not match the pace of
  // arrival. The offset stays at one hour, and the last of them counts as 598 seconds old.
  uhr.weiter({ sekunden: 1 });
  // As after a sleep, when the system hands over what it has held back.
  for (const alterS of [600, 599, 598]) fix(alterS);
  expect(frischePosition()).toBeNull();
  // The offset learnt before still holds, so one new fix is enough.
  fix();
  expect(frischePosition()).not.toBeNull();
});
