/*
 * Tests what a refuelling takes from the counters: the kilometres between two fillings, and the
 * hours of the engine. `tageslauf` plays a list of steps against a sample trip, and the
 * consumption is read back once the steps are done.
 */
import { expect, test } from 'vitest';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import { toern } from '../baukasten/beispiele/toern.ts';

/** A day of hours that pass, readings of the distance counter, and refuellings to the brim. */
async function tageslauf(schritte: readonly (number | 'Stunden' | 'voll')[]) {
  const t = await toern();
  const { tuer, uhr, fahrzeugId, motor, tankId, tanken } = t;
  // Makes the engine a consumer of the tank that is filled, with its consumption told by hours.
  const versorgung = { verbraucher: 'ja', stoff: 'Diesel', quellen: [tankId] };
  const amMotor = { bezeichnung: 'Motor', verbrauchAus: 'stunden', ...versorgung };
  gelungen(await tuer.komponenteAendern(motor, amMotor));
  const tacho = gelungen(
    await tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', { bezeichnung: 'Tacho' }),
  );
  const tankungen: string[] = [];
  for (const schritt of schritte) {
    if (schritt === 'Stunden') uhr.weiter({ stunden: 2 });
    else if (schritt === 'voll') tankungen.push((await tanken({ menge: '10', voll: 'ja' })).id);
    else gelungen(await tuer.zaehlerStandEintragen(tacho.id, { wert: schritt }));
  }
  // A function, not a value: a reading entered after a refuelling may still complete it, so the
  // entries are fetched at the time of asking.
  const verbrauch = async () =>
    Promise.all(
      tankungen.map(async (id) => Tanken.alsVerbrauch((await t.werteVon(id))?.['verbrauch'])),
    );
  return { ...t, verbrauch };
}

// The kilometres are the difference of the readings that belong to the two fillings. In the third
// row that is 1400 - 1000 = 400, and the 1100 in between plays no part. In the last two rows at
// least two hours separate a filling from the nearest earlier reading, and no distance is
// expected.
test.each([
  ['read after the first, before the second', ['voll', 1000, 'Stunden', 1300, 'voll'], 300],
  ['read after each of them', ['voll', 1000, 'Stunden', 'voll', 1300], 300],
  ['read again after the first', [1000, 'voll', 'Stunden', 1100, 'Stunden', 1400, 'voll'], 400],
  ['not read at the first', [1000, 'Stunden', 'voll', 'Stunden', 1600, 'voll'], undefined],
  ['not read at the second', [1000, 'voll', 'Stunden', 'voll'], undefined],
] as const)('between two refuellings with a counter that was %s', async (_, schritte, km) => {
  const [, zweiter] = await (await tageslauf(schritte)).verbrauch();
  expect([zweiter?.liter, zweiter?.km]).toEqual([10, km]);
});

test('what a stop has written holds at a refuelling until the next start', async () => {
  const { tuer, uhr, motor, tanken, werteVon } = await tageslauf([]);
  // Leaves the engine running; stopping it is up to the test.
  const laufen = async (stunden: number) => {
    gelungen(await tuer.motorStart(motor));
    uhr.weiter({ stunden });
  };
  const stunden = async () => {
    const { id } = await tanken({ menge: '10', voll: 'ja' });
    return (await werteVon(id))?.['tankStunden'];
  };
  await laufen(1);
  gelungen(await tuer.motorStopp(motor));
  uhr.weiter({ stunden: 4 });
  // The four hours after the stop add nothing to the reading.
  expect(await stunden()).toEqual({ [motor]: 101 });
  // An hour passes before the tap.
  await laufen(1);
  // No stop this time: 101, the hour in `laufen` and the one before the tap make 103.
  expect(await stunden()).toEqual({ [motor]: 103 });
});
