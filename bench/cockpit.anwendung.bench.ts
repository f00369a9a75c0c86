import { chromium, type Page } from 'playwright';
import { afterAll, expect, test } from 'vitest';
import { type AufFahrt, aufFahrt, reiseBeginnen } from '../durchlaeufe/aufFahrt.ts';
import { chromiumPfad } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import { median, zeileMelden } from './messen.ts';

type MitZeitgebern = AufFahrt & { zeitgeber: Set<unknown> };

const server = await dienen('dist');
const browser = await chromium.launch({ executablePath: chromiumPfad() ?? undefined });

afterAll(async () => {
  await browser.close();
  await server.beenden();
});

test('a fix', async (kontext) => {
  const { seite, id } = await neueFahrt();
  await seite.evaluate(langeReiseSpeichern, id);
  await cockpitOeffnen(seite, id);
  const laeufe = 400;
  const { zeiten, layout, sichern, ausserhalb } = await seite.evaluate(fixeMessen, laeufe);
  zeileMelden(kontext, {
    was: 'cockpit: a fix, with 3,600 to 4,000 points and a month of minutes',
    ms: median(zeiten),
    laeufe,
    bemerkung: `then ${median(layout).toFixed(1)} ms of layout; the save of every 20 s is on the disk after ${median(sichern).toFixed(0)} ms`,
  });
  expect(ausserhalb).toBe(0);
});

test('twelve hours under way', async (kontext) => {
  const { seite, id } = await neueFahrt();
  await cockpitOeffnen(seite, id);
  const beginn = performance.now();
  await seite.evaluate(stundeFahren);
  const zuerst = await verbrauch(seite);
  for (let stunde = 2; stunde <= 12; stunde++) await seite.evaluate(stundeFahren);
  const zuletzt = await verbrauch(seite);
  const ms = performance.now() - beginn;
  const { wahr, gezaehlt } = await seite.evaluate(strecken, id);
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

async function neueFahrt(): Promise<{ seite: Page; id: string }> {
  const geraet = await browser.newContext({
    viewport: { width: 360, height: 740 },
    timezoneId: 'Europe/Berlin',
    serviceWorkers: 'block',
  });
  await geraet.addInitScript(zeitgeberZaehlen);
  const seite = await aufFahrt(geraet, server.adresse);
  return { seite, id: await reiseBeginnen(seite) };
}

async function cockpitOeffnen(seite: Page, id: string): Promise<void> {
  await seite.evaluate((reise) => location.assign(`#/aktivitaet/${reise}`), id);
  await seite.waitForFunction(() => !!document.querySelector('.cockpit'));
}

async function verbrauch(seite: Page) {
  await seite.evaluate(() => new Promise((weiter) => requestIdleCallback(weiter)));
  const sitzung = await seite.context().newCDPSession(seite);
  for (const _ of [1, 2]) await sitzung.send('HeapProfiler.collectGarbage');
  const { usedSize } = await sitzung.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await sitzung.send('Memory.getDOMCounters');
  const timers = await seite.evaluate(() => (globalThis as MitZeitgebern).zeitgeber.size);
  return { kB: Math.round(usedSize / 1000), nodes, listeners: jsEventListeners, timers };
}

// What follows runs in the page.

async function langeReiseSpeichern(id: string): Promise<void> {
  const { tuer, jetztMs } = globalThis as AufFahrt;
  const minuten = Array.from({ length: 43_200 }, (_, i) => [jetztMs / 60_000 - i - 1, 0.1]);
  const spur = { ...(await tuer().gpsSpurLesen(id)), km: 4320, mi: Object.fromEntries(minuten) };
  const punkte = Array.from({ length: 3600 }, (_, i) => 3600 - i).map(
    (davor) => [50 - davor * 0.001, 8, jetztMs / 1000 - davor * 10, 0] as const,
  );
  await tuer().gpsSpurSpeichern(id, spur);
  await tuer().gpsWegSpeichern(id, { punkte, verworfen: 0 });
}

async function fixeMessen(laeufe: number) {
  const fahrt = globalThis as AufFahrt;
  const beobachter = new MutationObserver((aenderungen) => {
    const live = (knoten: Node) => knoten.parentElement?.closest('.positionszeile, .kennzahlen');
    ausserhalb += aenderungen.filter(({ target }) => !live(target)).length;
  });
  let ausserhalb = 0;
  beobachter.observe(document.body, { subtree: true, childList: true, attributes: true });
  const [zeiten, layout, sichern]: [number[], number[], number[]] = [[], [], []];
  for (let i = 1; i <= laeufe; i++) {
    const beginn = performance.now();
    fahrt.fix();
    const gerechnet = performance.now();
    document.body.getBoundingClientRect();
    const gesetzt = performance.now();
    zeiten.push(gerechnet - beginn);
    layout.push(gesetzt - gerechnet);
    if (i % 20 !== 0) continue;
    await fahrt.tuer().gpsVorAbgleich?.();
    sichern.push(performance.now() - gesetzt);
  }
  return { zeiten, layout, sichern, ausserhalb };
}

async function stundeFahren(): Promise<void> {
  for (let tipp = 0; tipp < 25; tipp++) {
    await (globalThis as AufFahrt).fahren(144);
    await new Promise((gebaut) => {
      const beobachter = new MutationObserver(() => gebaut(beobachter.disconnect()));
      beobachter.observe(document.querySelector('#app') as Node, { childList: true });
      document.querySelector<HTMLElement>('.tastenfeld button')?.click();
    });
  }
}

async function strecken(id: string) {
  const { tuer, meter } = globalThis as AufFahrt;
  await tuer().gpsVorAbgleich?.();
  const staende = await Promise.all([tuer().gpsSpurLesen(id), tuer().gpsFahrtLesen(id)]);
  return { wahr: meter() / 1000, gezaehlt: staende.map(({ km }) => km) };
}

function zeitgeberZaehlen(): void {
  const zeitgeber = new Set<unknown>();
  const { setTimeout: einmal, setInterval: immer, clearTimeout: loeschen } = window;
  const gemerkt = (nummer: number) => (zeitgeber.add(nummer) ? nummer : 0);
  const vergessen = (nummer: number) => zeitgeber.delete(nummer) && loeschen(nummer);
  Object.assign(window, {
    zeitgeber,
    setTimeout(aufgabe: () => void, ms: number) {
      const nummer: number = einmal(() => {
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
