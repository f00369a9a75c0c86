/*
 * Times two frequent questions against a store with ten years of data: the switches of the
 * emergency buttons, and the look for alarms still to be sent. Each round also checks the answer,
 * so a quick but wrong result fails the test.
 */
import { expect, test } from 'vitest';
import { Daten } from '../src/daten.ts';
import { IdbSpeicher } from '../src/kern/daten/speicher/index.ts';
import { fuelle } from './fuellung/index.ts';
import { loeschen } from './loeschen.ts';
import { messe } from './messen.ts';

test('what every page and every ten seconds ask for with ten years of data', async (kontext) => {
  const speicher = new IdbSpeicher('messung-notruf');
  await loeschen(speicher);
  await fuelle(await speicher.oeffnen(), 10);
  const tuer = new Daten(speicher);
  await tuer.starten();
  const schalter = async () =>
    expect(await tuer.notrufeEinstellung()).toEqual({ notfunk: true, scan: true });
  await messe(kontext, 'switches of the emergency buttons', 99, schalter, '', { ms: 5 });
  // Sending and listing count as one round.
  const pruefung = async () => {
    await tuer.mobQrNachsenden();
    expect(await tuer.mobQrListe()).toEqual([]);
  };
  await messe(kontext, 'a look for alarms that finds none', 99, pruefung, '', { ms: 10 });
  await loeschen(speicher);
});
