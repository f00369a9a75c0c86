/*
 * Measures how long a full map takes from the change of address until its last tile is painted. A
 * trip is created, the tiles it plans are stored from an invented picture, and the page is
 * reloaded with the stopwatch installed before the rounds begin. The helpers are handed to the
 * page by `evaluate`, so they reach what they need through globals and arguments, not through
 * names of this module.
 */
import { expect, test } from 'vitest';
import { mitAnwendung } from '../durchlaeufe/bordmittel.ts';
import { toernAnlegen } from '../durchlaeufe/toern.ts';
import type { Daten } from '../src/daten.ts';
import type { Kartenablage } from '../src/karte/daten/kartenablage.ts';
import { GRENZEN, median, zeileMelden } from './messen.ts';
import { type Stoppuhr, stoppuhrEinbauen } from './stoppuhr.ts';

type ImFenster = typeof globalThis & {
  DV: { Ansicht: { daten(): Daten }; Kartenablage: typeof Kartenablage };
  stoppuhr: Stoppuhr;
};

const LAEUFE = 7;

/** Runs in the page. The tiles are noise, so that none is quicker to decode than a real one. */
async function offlineKarteAblegen(id: string): Promise<void> {
  const { DV } = globalThis as ImFenster;
  const flaeche = new OffscreenCanvas(256, 256);
  const punkte = Uint8ClampedArray.from({ length: 4 * 256 ** 2 }, () => 256 * Math.random());
  flaeche.getContext('2d')?.putImageData(new ImageData(punkte, 256), 0, 0);
  const bild = await flaeche.convertToBlob();
  // A new `Response` for each request, because the body of a response can be read just once.
  const ablage = new DV.Kartenablage({ hole: async () => new Response(bild), pauseMs: 0 });
  const plan = await DV.Ansicht.daten().kartePlanen(id, 'grob');
  if (plan.ok) await ablage.holen(plan.kacheln);
}

/** Runs in the page: from the change of address until the last tile is painted, and what stands then. */
async function oeffnen(adresse: string) {
  const { stoppuhr } = globalThis as ImFenster;
  // The frame callback runs before the paint, and the timeout after it lets that paint happen
  // first.
  const gemalt = () => new Promise((weiter) => requestAnimationFrame(() => setTimeout(weiter)));
  const anzahl = (auswahl: string) => document.querySelectorAll(auswahl).length;
  // Leaves the map first; if the address were already the target, setting the hash would change
  // nothing.
  await stoppuhr.oeffnen('#/auswahl');
  await gemalt();
  const beginn = performance.now();
  location.hash = adresse;
  // No tiles at all also means waiting, or the loop would end before the map has built its first
  // one.
  while (!anzahl('.kv-kachel') || anzahl('.kv-kachel:not(.leaflet-tile-loaded)')) {
    await new Promise((weiter) => setTimeout(weiter));
  }
  await gemalt();
  return {
    ms: performance.now() - beginn,
    linien: anzahl('.kv-karte path[d*=L]'),
    leereKacheln: anzahl('.kv-kachel:empty'),
    marken: ['wp', 'art-notiz', 'wetterjetzt'].map((art) => anzahl(`.kv-marke > .kv-${art}`)),
  };
}

test('a full map', ({ task }) =>
  mitAnwendung(async ({ seite }) => {
    await seite.locator('h1').waitFor();
    const id = await toernAnlegen(seite, { grad: 2, route: 800, weg: 4000, ereignisse: 500 });
    await seite.evaluate(offlineKarteAblegen, id);
    // An init script takes effect at the next load, hence the reload.
    await seite.addInitScript(stoppuhrEinbauen);
    await seite.reload();
    await seite.locator('h1').waitFor();

    const zeiten: number[] = [];
    // `<=` gives eight rounds: the first becomes `zuerst`, the other seven the median.
    while (zeiten.length <= LAEUFE) {
      const { ms, marken, ...grund } = await seite.evaluate(oeffnen, `#/aktivitaet/${id}/karte`);
      expect(grund).toEqual({ linien: 2, leereKacheln: 0 });
      expect(Math.min(...marken)).toBeGreaterThan(10);
      zeiten.push(ms);
    }
    const [zuerst = 0, ...weitere] = zeiten;
    zeileMelden(
      { task },
      {
        was: 'a full map, drawn',
        ms: median(weitere),
        zuerst,
        laeufe: LAEUFE,
        grenze: GRENZEN.karte,
        bemerkung: 'route of 800 points, way of 4,000, 500 events, stored tiles',
      },
    );
  }));
