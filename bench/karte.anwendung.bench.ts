import { expect, test } from 'vitest';
import { mitAnwendung } from '../durchlaeufe/bordmittel.ts';
import { toernAnlegen } from '../durchlaeufe/toern.ts';
import { messe } from './messen.ts';

/** Runs in the page: from the change of address to the first frame that has the map's badges. */
async function oeffnen(adresse: string): Promise<number> {
  const bis = async (karte: boolean) => {
    while (Boolean(document.querySelector('.kv-marke')) !== karte) {
      await new Promise((weiter) => setTimeout(weiter));
    }
    await new Promise((weiter) => requestAnimationFrame(() => setTimeout(weiter)));
  };
  location.hash = '#/auswahl';
  await bis(false);
  const beginn = performance.now();
  location.hash = adresse;
  await bis(true);
  return performance.now() - beginn;
}

test('a full map', ({ task }) =>
  mitAnwendung(async ({ seite }) => {
    await seite.locator('h1').waitFor();
    const id = await toernAnlegen(seite, { grad: 2, route: 800, weg: 4000, ereignisse: 500 });
    await messe(
      { task },
      'page: map',
      7,
      () => seite.evaluate(oeffnen, `#/aktivitaet/${id}/karte`),
      'route of 800 points, way of 4,000, 500 events',
    );
    for (const art of ['.kv-wp', '.kv-art-notiz']) {
      expect(await seite.locator(`.kv-marke > ${art}`).count()).toBeGreaterThan(10);
    }
  }));
