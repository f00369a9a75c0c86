/*
 * Drives the built application in a browser with seeded random walks and expects the walk to have
 * collected no faults. The surroundings differ from test to test: two windows alone, a second
 * device working meanwhile, storage that is filled and later freed. The last test plants faults by
 * hand and looks for their names in the report, so that an empty list elsewhere means something.
 */
import { expect, test } from 'vitest';
import { mitAnwendung, moduleDa } from '../bordmittel.ts';
import { volllaufen } from '../vollesGeraet.ts';
import { MARKUP, saaten } from './eingaben.ts';
import type { Fenster } from './fenster.ts';
import { Seitengang } from './seitengang.ts';

test.each(saaten())('a rough user in two windows breaks no page (seed %i)', (saat) =>
  mitAnwendung(async (anwendung) => {
    const gang = await Seitengang.beginnen(anwendung, saat, 500);
    await gang.gehen(150);
    await gang.sicherungPruefen(40);
    expect([...gang.maengel]).toEqual([]);
    // Counts kinds of addresses and buttons, not visits. A walk that got stuck early would find no
    // faults either.
    expect(gang.besucht.size).toBeGreaterThan(80);
  }),
);

test.each(saaten())('nor does another device of the account meanwhile (seed %i)', (saat) =>
  mitAnwendung(async (anwendung) => {
    const gang = await Seitengang.beginnen(anwendung, saat, 200);
    const anderes = await gang.zuZweit(anwendung.adresse);
    await gang.gehen(100);
    expect([...gang.maengel]).toEqual([]);
    expect(anderes.angekommen).toBeGreaterThan(20);
  }),
);

test.each(saaten())(
  'nor does a device without any room, nor do its data suffer (seed %i)',
  (saat) =>
    mitAnwendung(async (anwendung) => {
      const gang = await Seitengang.beginnen(anwendung, saat, 300);
      const frei = await volllaufen(anwendung);
      await gang.gehen(100);
      await frei();
      await gang.gehen(20);
      expect([...gang.maengel]).toEqual([]);
    }),
);

test('the walk notices planted faults', async () => {
  // Kept outside the journey and filled before it ends, because the journey itself is expected to
  // reject.
  let maengel = '';
  const reise = mitAnwendung(async (anwendung) => {
    const gang = await Seitengang.beginnen(anwendung, 1, 0);
    await gang.oeffnen('#/fahrzeug/%E0%A4%A');
    await gang.oeffnen('#/fahrzeuge');
    await anwendung.kontext.addInitScript(() => {
      Object.defineProperty(globalThis, 'DV', {
        configurable: true,
        // Catches the moment the application assigns DV, empties the restoring on the prototype
        // and then puts a plain value in place of the setter. It takes hold with a later page
        // load, such as the reload inside sicherungPruefen.
        set(value: Fenster['DV']) {
          Object.assign(value.Daten.prototype, { sicherungEinspielen() {} });
          Object.defineProperty(globalThis, 'DV', { value });
        },
      });
    });
    await moduleDa(gang.seite);
    await gang.seite.evaluate(async (markup) => {
      document
        .querySelector('main')
        ?.insertAdjacentHTML('beforeend', `${markup} ${0 / 0}<hr width=999>`);
      void Promise.reject(new Error('left alone'));
      const tuer = (globalThis as Fenster).DV.Ansicht.daten();
      await tuer.einstellungSchreiben({
        id: 'kartenwahl-verwaist',
        ortId: `or-${crypto.randomUUID()}`,
      });
    }, MARKUP);
    await gang.oeffnen('#/fahrzeuge');
    await gang.bestandPruefen();
    await gang.sicherungPruefen(3);
    maengel = [...gang.maengel].join();
  });
  // The planted rejection without a handler also makes mitAnwendung reject, besides being noted by
  // the walk as uncaught.
  await expect(reise).rejects.toThrow('left alone');
  for (const mangel of [
    'error page',
    'markup ran',
    'nonsense',
    'too wide',
    'uncaught',
    'points at nothing',
    'restored differently',
  ]) {
    expect(maengel).toContain(mangel);
  }
});
