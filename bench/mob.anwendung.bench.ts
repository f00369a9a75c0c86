// The search for a person over board, an hour after the fall and twelve hours after it.
import { chromium, type Page } from 'playwright';
import { afterAll, expect, test } from 'vitest';
import { type AufFahrt, aufFahrt } from '../durchlaeufe/aufFahrt.ts';
import { toernAnlegen } from '../durchlaeufe/toern.ts';
import { chromiumStart } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import { GRENZEN, median, zeileMelden } from './messen.ts';

/**
 * `takteFangen` puts `takte` on the window: the tasks of the one-second intervals, by timer
 * number.
 */
type ImTakt = AufFahrt & { takte: Map<number, () => void> };

const server = await dienen('dist');
const browser = await chromium.launch(chromiumStart());

afterAll(async () => {
  await browser.close();
  await server.beenden();
});

// An hour of searching is held to 16 ms for each second, twelve hours to 100 ms.
test.for([
  [1, GRENZEN.suchsekunde],
  [12, { ms: 100 }],
] as const)('a second of searching after %i h', async ([stunden, grenze], kontext) => {
  const seite = await inDerSuche(stunden);
  const laeufe = 60;
  const { sekunden, laengste } = await seite.evaluate(sekundenMessen, laeufe);
  zeileMelden(kontext, {
    was: `search: a second with fix, tick and map, ${stunden} h after the fall`,
    ms: median(sekunden),
    laeufe,
    grenze,
    bemerkung: `longest ${Math.max(...sekunden).toFixed(0)} ms; the save of every 5 s holds the page for ${laengste.toFixed(0)} ms at most`,
  });
  expect(await seite.locator('.mob-kopf').textContent()).toMatch(/Entfernung \d/);
});

test('the report of a long search', async (kontext) => {
  const seite = await inDerSuche(1);
  // The whole loop runs in the page, so the way between test process and page is not in the times.
  const zeiten = await seite.evaluate(async () => {
    const gebaut = (auswahl: string) =>
      new Promise<void>((fertig) => {
        // Looks at the document after a change, not at once, so a call that no change follows
        // never settles. It works after setting the hash because the page hears of the new address
        // in a later task.
        const beobachter = new MutationObserver(() => {
          if (!document.querySelector(auswahl)) return;
          beobachter.disconnect();
          fertig();
        });
        beobachter.observe(document.body, { childList: true, subtree: true });
      });
    const suche = location.hash;
    // The last part of the search address is the case: `#/aktivitaet/3/cockpit/mob/7` leads to
    // `#/ereignis/7/mob`.
    const bericht = `#/ereignis/${suche.split('/').at(-1)}/mob`;
    const zeiten: number[] = [];
    for (let i = 0; i < 9; i++) {
      const beginn = performance.now();
      location.hash = bericht;
      await gebaut('.mob-bild');
      // Asking for a size forces the layout, which thereby falls within the time.
      document.body.getBoundingClientRect();
      zeiten.push(performance.now() - beginn);
      // The way back is not timed, but it must be finished before the next round can start from
      // the search.
      location.hash = suche;
      await gebaut('.mob');
    }
    return zeiten;
  });
  const was = 'search: the report, an hour after the fall';
  zeileMelden(kontext, { was, ms: median(zeiten), laeufe: 9, grenze: { ms: 300 } });
});

/** The page of a case whose way is as long, with its timers in the hand of the measurement. */
async function inDerSuche(stunden: number): Promise<Page> {
  const geraet = await browser.newContext({
    viewport: { width: 360, height: 740 },
    timezoneId: 'Europe/Berlin',
    serviceWorkers: 'block',
  });
  // Must be registered before the page is opened, or the app would start its intervals with the
  // browser's own function.
  await geraet.addInitScript(takteFangen);
  const seite = await aufFahrt(geraet, server.adresse, stunden * 3600);
  const id = await toernAnlegen(seite, { grad: 1, route: 10, weg: 0, ereignisse: 0 });
  const fall = await seite.evaluate(fallAnlegen, [id, stunden * 3600] as const);
  await seite.evaluate((ziel) => location.assign(ziel), `#/aktivitaet/${id}/cockpit/mob/${fall}`);
  await seite.locator('.mob').waitFor();
  await seite.waitForTimeout(1000);
  return seite;
}

// What follows runs in the page.

async function fallAnlegen([id, sekunden]: readonly [string, number]): Promise<string> {
  const { tuer, jetztMs } = globalThis as AufFahrt;
  const position = { breite: 50, laenge: 8 };
  const ergebnis = await tuer().personUeberBord(id, { position });
  if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis));
  // One point for each second, oldest first: for one hour 3,600 points, from 3,600 s to 1 s before
  // `jetztMs`. The way is a circle with a radius of 0.005 degrees, and a turn takes about 1,257 s,
  // so an hour makes nearly three.
  const weg = Array.from({ length: sekunden }, (_, s) => {
    const kreis = s / 200;
    const ort = [50 + Math.sin(kreis) / 200, 8 + Math.cos(kreis) / 200] as const;
    return [...ort, jetztMs - (sekunden - s) * 1000] as const;
  });
  await tuer().mobWegSpeichern(ergebnis.id, weg);
  return ergebnis.id;
}

async function sekundenMessen(laeufe: number) {
  const { takte, fix } = globalThis as ImTakt;
  const sekunden: number[] = [];
  let laengste = 0;
  // One for all turns: the remains of many would hold up the page by themselves.
  const { port1, port2 } = new MessageChannel();
  for (let i = 0; i < laeufe; i++) {
    const beginn = performance.now();
    fix();
    // Runs the held one-second tasks in the same turn as the fix, so that one reading of the clock
    // covers both.
    for (const takt of takte.values()) takt();
    document.body.getBoundingClientRect();
    let davor = performance.now();
    sekunden.push(davor - beginn);
    // What the writes of this second do to the page shows in the turns that it misses.
    const ende = davor + 150;
    // Sends itself messages for 150 ms; the gap between two turns is the time the page was held
    // up. A gap of 40 ms after a longest of 25 raises `laengste` to 40. Messages are not delayed
    // as nested timeouts are.
    while (davor < ende) {
      await new Promise((weiter) => {
        port1.onmessage = weiter;
        port2.postMessage(0);
      });
      const jetzt = performance.now();
      laengste = Math.max(laengste, jetzt - davor);
      davor = jetzt;
    }
  }
  return { sekunden, laengste };
}

function takteFangen(): void {
  const takte = new Map<number, () => void>();
  // The originals are kept before the replacement, or the wrappers would call themselves.
  const { setInterval: immer, clearInterval: loeschen } = window;
  Object.assign(window, {
    takte,
    setInterval(aufgabe: () => void, ms: number) {
      // An interval of 1000 ms still starts a real timer, but with an empty task, so its number is
      // genuine and can be cleared. Other intervals run as usual.
      const nummer: number = immer(ms === 1000 ? () => {} : aufgabe, ms);
      if (ms === 1000) takte.set(nummer, aufgabe);
      return nummer;
    },
    clearInterval(nummer: number) {
      // Without this the measurement would go on running a task that the page has stopped.
      takte.delete(nummer);
      loeschen(nummer);
    },
  });
}
