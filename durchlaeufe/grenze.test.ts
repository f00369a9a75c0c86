/*
 * Starts an activity on a test phone at 18:00, sets more going by tap and then changes the time
 * zone of the process. The page opened afterwards must still give all three starts as 18:00.
 */
import { expect, onTestFinished, test } from 'vitest';
import { laufendeReise } from '../src/anwendung/beispiele/reise.ts';
import { gelungen } from '../src/anwendung/beispiele/tuer.ts';
import { Telefon } from './rau/rechnung/telefon.ts';

test('after a border the cockpit tells all that began together by one clock', async () => {
  const zone = process.env['TZ'];
  onTestFinished(() => {
    process.env['TZ'] = zone;
  });
  const telefon = new Telefon('2026-06-15T18:00');
  const { tuer } = telefon;
  await tuer.starten();
  const { id, fahrzeugId } = await laufendeReise(tuer);
  const motor = { bezeichnung: 'Diesel', kurzname: 'Diesel' };
  gelungen(await tuer.komponenteAnlegen(fahrzeugId, null, 'motor', motor));
  await telefon.oeffnen(`#/aktivitaet/${id}`);
  for (const knopf of ['Ablegen', 'Diesel']) await telefon.tippen(knopf);
  // Changed only after the taps, so that the starts are made under the old zone and shown under
  // the new one.
  process.env['TZ'] = 'Europe/Athens';
  const seite = await telefon.oeffnen(`#/aktivitaet/${id}`);
  expect(seite.match(/seit \d\d:\d\d/g)).toEqual(['seit 18:00', 'seit 18:00', 'seit 18:00']);
});
