/*
 * Measures the cockpit in a real browser against the built application: what one position fix
 * costs on a very long trip, and whether memory, timers and listeners grow over twelve hours. Each
 * test takes a new phone, creates a trip on it, opens the cockpit and then drives it from inside
 * the page. Functions handed to evaluate are sent to the page as text, so they can use their
 * argument and the page's globals but nothing else from this module. The timer count works only
 * because it is installed before the page's own scripts run.
 */
import { chromium, type Page } from 'playwright';
import { afterAll, expect, test } from 'vitest';
import { type AufFahrt, aufFahrt, reiseBeginnen } from '../durchlaeufe/aufFahrt.ts';
import { toernAnlegen } from '../durchlaeufe/toern.ts';
import { chromiumPfad } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import { GRENZEN, median, zeileMelden } from './messen.ts';

/**
 * The set is put on the window by zeitgeberZaehlen and holds the numbers of the timers still open.
 */
type MitZeitgebern = AufFahrt & { zeitgeber: Set<unknown> };

const server = await dienen('dist');
/**
 * Without a path of its own, undefined lets Playwright take the browser that it brings along.
 */
const browser = await chromium.launch({ executablePath: chromiumPfad() ?? undefined });

afterAll(async () => {
  await browser.close();
  await server.beenden();
});

test('a fix, with every live line in sight', async (kontext) => {
  const seite = await neuesTelefon();
  const id = await toernAnlegen(seite, { grad: 1, route: 2000, weg: 0, ereignisse: 0 });
  // The trip is filled before the cockpit opens, so that the page starts with the long track.
  // Tacking begins first, because the next step reads the stored track and writes it back
  // enlarged.
  await seite.evaluate(kreuzenBeginnen, id);
  await seite.evaluate(langeReiseSpeichern, id);
  await cockpitOeffnen(seite, id);
  // Said once the screen is kept on, which is after the first fixes.
  await seite.getByText('Der Bildschirm bleibt dafür an.').first().waitFor({ state: 'attached' });
  // Starting from 3,600 stored points, 400 fixes lead to the 4,000 named in the report, and every
  // twentieth gives one save, 20 in all.
  const laeufe = 400;
  const { zeiten, layout, sichern, ausserhalb } = await seite.evaluate(fixeMessen, laeufe);
  zeileMelden(kontext, {
    was: 'cockpit: a fix and its layout, with 3,600 to 4,000 points and a month of minutes',
    ms: median(zeiten),
    laeufe,
    grenze: GRENZEN.fix,
    bemerkung: `${median(layout).toFixed(1)} ms of it style and layout; the save of every 20 s is on the disk after ${median(sichern).toFixed(0)} ms`,
  });
  // A fix may change the live lines only; one change anywhere else in the body fails the test.
  expect(ausserhalb).toBe(0);
  // Shows that the lines were really there. A cockpit without them would have less to redraw and
  // look faster than it is.
  for (const live of ['Wechselpunkt', 'Versatz', 'Wende in', 'GPS-Strecke']) {
    expect(await seite.locator('.cockpit').textContent()).toContain(live);
  }
});

test('twelve hours under way', async (kontext) => {
  const seite = await neuesTelefon();
  const id = await reiseBeginnen(seite);
  await cockpitOeffnen(seite, id);
  const beginn = performance.now();
  await seite.evaluate(stundeFahren);
  // The first hour is the warm-up. Growth is judged from its end to the end of the twelfth, so
  // what the page sets up once does not count.
  const zuerst = await verbrauch(seite);
  for (let stunde = 2; stunde <= 12; stunde++) await seite.evaluate(stundeFahren);
  const zuletzt = await verbrauch(seite);
  const ms = performance.now() - beginn;
  const { wahr, gezaehlt } = await seite.evaluate(strecken, id);
  // The worse of the two stored distances counts. With 100 km really covered and 100.05 km
  // counted, the deviation is 0.0005, reported as 0.50 ‰; the limit below is 1 ‰.
  const abweichung = Math.max(...gezaehlt.map((km) => Math.abs(km / wahr - 1)));
  const verlauf = Object.entries(zuerst).map(
    ([was, wert]) => `${was} ${wert} → ${zuletzt[was as keyof typeof zuerst]}`,
  );
  zeileMelden(kontext, {
    was: 'cockpit: twelve hours, 43,200 fixes and 300 taps',
    ms,
    laeufe: 1,
    bemerkung: `${verlauf.join(', ')}; distance off by ${(abweichung * 1000).toFixed(2)} ‰`,
  });
  expect(abweichung).toBeLessThan(0.001);
  expect(zuletzt.timers).toBeLessThanOrEqual(zuerst.timers);
  expect(zuletzt.listeners).toBeLessThanOrEqual(zuerst.listeners);
  // The entries themselves are held in memory.
  expect(zuletzt.kB - zuerst.kB).toBeLessThan(2000);
}, 600_000);

async function neuesTelefon(): Promise<Page> {
  const geraet = await browser.newContext({
    viewport: { width: 360, height: 740 },
    timezoneId: 'Europe/Berlin',
    serviceWorkers: 'block',
  });
  // An init script runs before the scripts of the page, so no timer is set uncounted.
  await geraet.addInitScript(zeitgeberZaehlen);
  return aufFahrt(geraet, server.adresse);
}

async function cockpitOeffnen(seite: Page, id: string): Promise<void> {
  // Only the part after the # changes, so the page is not loaded anew, and the wait is for the
  // cockpit to be built.
  await seite.evaluate((reise) => location.assign(`#/aktivitaet/${reise}`), id);
  await seite.waitForFunction(() => !!document.querySelector('.cockpit'));
}

async function verbrauch(seite: Page) {
  // What the last tap set going, a message or a wait for the finger, ends by itself and is no leak.
  await seite.waitForTimeout(3000);
  const sitzung = await seite.context().newCDPSession(seite);
  // Garbage is collected before the reading, so that the figure shows what is still held and not
  // what merely waits to be freed.
  for (const _ of [1, 2]) await sitzung.send('HeapProfiler.collectGarbage');
  const { usedSize } = await sitzung.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await sitzung.send('Memory.getDOMCounters');
  const timers = await seite.evaluate(() => (globalThis as MitZeitgebern).zeitgeber.size);
  return { kB: Math.round(usedSize / 1000), nodes, listeners: jsEventListeners, timers };
}

// What follows runs in the page.

async function kreuzenBeginnen(id: string): Promise<void> {
  const tuer = (globalThis as AufFahrt).tuer();
  await tuer.ablaufArtenSichern('wasser');
  await tuer.ereignisSchnell(id, 'Ablegen');
  await tuer.kreuzenStarten(id, { richtung: 'auf', wert: 30, kurs1: 0, kurs2: 90 }, {});
}

async function langeReiseSpeichern(id: string): Promise<void> {
  const { tuer, jetztMs } = globalThis as AufFahrt;
  // A month has 30 × 24 × 60 = 43,200 minutes. At 0.1 km each they add up to the 4320 km written
  // beside them, so total and minutes agree.
  const minuten = Array.from({ length: 43_200 }, (_, i) => [jetztMs / 60_000 - i - 1, 0.1]);
  const spur = { ...(await tuer().gpsSpurLesen(id)), km: 4320, mi: Object.fromEntries(minuten) };
  // Oldest point first: the count runs from 3600 down to 1, so latitude climbs from 46.4 to 49.999
  // and the times from 36,000 to 10 seconds before now.
  const punkte = Array.from({ length: 3600 }, (_, i) => 3600 - i).map(
    (davor) => [50 - davor * 0.001, 8, jetztMs / 1000 - davor * 10, 0] as const,
  );
  await tuer().gpsSpurSpeichern(id, spur);
  await tuer().gpsWegSpeichern(id, { punkte, verworfen: 0 });
}

async function fixeMessen(laeufe: number) {
  const fahrt = globalThis as AufFahrt;
  // The observer reports only when the code gives way, which here is the await at every twentieth
  // fix. The number of runs should therefore be a multiple of 20, or the changes of the last fixes
  // are missing from the count.
  const beobachter = new MutationObserver((aenderungen) => {
    const zeilen = '.positionszeile, .kennzahlen, .steuerkurs, .wechselpunkt-zeile, .kreuzen';
    // A changed text is not an element and has no closest, so its parent is asked.
    const live = (knoten: Node) =>
      (knoten instanceof Element ? knoten : knoten.parentElement)?.closest(zeilen);
    ausserhalb += aenderungen.filter(({ target }) => !live(target)).length;
  });
  let ausserhalb = 0;
  const alles = { subtree: true, childList: true, attributes: true, characterData: true };
  beobachter.observe(document.body, alles);
  const [zeiten, layout, sichern]: [number[], number[], number[]] = [[], [], []];
  for (let i = 1; i <= laeufe; i++) {
    const beginn = performance.now();
    fahrt.fix();
    const gerechnet = performance.now();
    // Asking for a measure forces the browser to do style and layout now, which puts them inside
    // the measured time instead of some later frame.
    document.body.getBoundingClientRect();
    const gesetzt = performance.now();
    zeiten.push(gesetzt - beginn);
    layout.push(gesetzt - gerechnet);
    if (i % 20 !== 0) continue;
    // Waits until the pending track is saved; the time runs from the end of the layout.
    await fahrt.tuer().gpsVorAbgleich?.();
    sichern.push(performance.now() - gesetzt);
  }
  return { zeiten, layout, sichern, ausserhalb };
}

async function stundeFahren(): Promise<void> {
  // 25 rounds of 144 fixes make 3,600, an hour at one per second. Twelve calls give the 43,200
  // fixes and 300 taps of the report.
  for (let tipp = 0; tipp < 25; tipp++) {
    await (globalThis as AufFahrt).fahren(144);
    await new Promise((gebaut) => {
      // Watches before the click, so the rebuild cannot be missed, and lets go at the first
      // change, so no observer is left over to spoil the count.
      const beobachter = new MutationObserver(() => gebaut(beobachter.disconnect()));
      beobachter.observe(document.querySelector('#app') as Node, { childList: true });
      document.querySelector<HTMLElement>('.tastenfeld button')?.click();
    });
  }
}

async function strecken(id: string) {
  const { tuer, meter } = globalThis as AufFahrt;
  // Has to come before the reading, or the distance driven since the last save would be missing.
  await tuer().gpsVorAbgleich?.();
  const staende = await Promise.all([tuer().gpsSpurLesen(id), tuer().gpsFahrtLesen(id)]);
  return { wahr: meter() / 1000, gezaehlt: staende.map(({ km }) => km) };
}

function zeitgeberZaehlen(): void {
  const zeitgeber = new Set<unknown>();
  // The browser's own functions are kept before they are replaced; the new ones would otherwise
  // call themselves.
  const { setTimeout: einmal, setInterval: immer, clearTimeout: loeschen } = window;
  const gemerkt = (nummer: number) => (zeitgeber.add(nummer) ? nummer : 0);
  // Serves both clear functions, since the browser numbers timeouts and intervals from one pool. A
  // number that is not in the set, because it has fired or was cleared before, is passed over.
  const vergessen = (nummer: number) => zeitgeber.delete(nummer) && loeschen(nummer);
  Object.assign(window, {
    zeitgeber,
    setTimeout(aufgabe: () => void, ms: number) {
      const nummer: number = einmal(() => {
        // A timeout that has fired is no longer open, so it leaves the set before its task runs,
        // even if the task throws. An interval stays until it is cleared.
        zeitgeber.delete(nummer);
        aufgabe();
      }, ms);
      return gemerkt(nummer);
    },
    setInterval: (aufgabe: () => void, ms: number) => gemerkt(immer(aufgabe, ms)),
    clearTimeout: vergessen,
    clearInterval: vergessen,
  });
}
