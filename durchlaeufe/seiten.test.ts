// Every page that exists, found as a user finds it: by following the links.
import { createRequire } from 'node:module';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { mitAnwendung } from './bordmittel.ts';

const AXE = createRequire(import.meta.url).resolve('axe-core/axe.min.js');

const GERAETE = [
  { geraet: 'a phone', breite: 360, hoehe: 740, schrift: 100, axe: true },
  { geraet: 'a phone with text at 200 %', breite: 360, hoehe: 740, schrift: 200, axe: false },
  { geraet: 'a tablet', breite: 820, hoehe: 1180, schrift: 100, axe: false },
  { geraet: 'a desktop', breite: 1440, hoehe: 900, schrift: 100, axe: false },
];

test.each(GERAETE)(
  'on $geraet every link leads to a page that fits and that everybody can read',
  async ({ schrift, axe, ...groesse }) => {
    await mitAnwendung(async ({ seite }) => {
      if (axe) await seite.addScriptTag({ path: AXE });
      await seite.addStyleTag({ content: `:root { font-size: ${1.125 * schrift}% !important }` });
      await fahrzeugAnlegen(seite);
      const maengel: Record<string, string[]> = {};
      const offen = ['#/'];
      const gesehen = new Set(offen);
      for (let adresse = offen.shift(); adresse !== undefined; adresse = offen.shift()) {
        await oeffnen(seite, adresse);
        const gefunden = await pruefen(seite);
        if (gefunden.length > 0) maengel[adresse] = gefunden;
        for (const ziel of await ziele(seite)) {
          if (!gesehen.has(ziel)) offen.push(ziel);
          gesehen.add(ziel);
        }
      }
      expect(maengel).toEqual({});
      expect(gesehen.size).toBeGreaterThan(15);
    }, groesse);
  },
);

test('clearing all data empties every open window', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await fahrzeugAnlegen(seite);
    const zweites = await kontext.newPage();
    await zweites.goto(`${adresse}#/fahrzeuge`);
    await zweites.getByText('Nordwind').waitFor();

    await oeffnen(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.dismiss());
    await seite.getByRole('button', { name: 'Alle Daten auf diesem Gerät löschen' }).click();
    // A clearing that had begun would hold this queue until it is through.
    await seite.evaluate(() => navigator.locks.request('drovalin:datenbestand', () => {}));
    await oeffnen(seite, '#/fahrzeuge');
    expect(await seite.getByText('Nordwind').count()).toBe(1);
    await oeffnen(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.accept());
    await seite.getByRole('button', { name: 'Alle Daten auf diesem Gerät löschen' }).click();
    await seite.getByText('Alle Daten auf diesem Gerät wurden gelöscht.').waitFor();
    await zweites.getByText('Hier ist noch kein Fahrzeug.').waitFor();
  });
});

test('a window that is still starting hears that the data was cleared', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await fahrzeugAnlegen(seite);
    // The start needs this queue, and waits there with the store open.
    await seite.evaluate(() =>
      new Promise((gehalten) => {
        navigator.locks.request('drovalin:fahrzeugarten', () => new Promise(gehalten));
      }).then(() => {}),
    );
    const zweites = await kontext.newPage();
    await zweites.goto(`${adresse}#/fahrzeuge`);
    await oeffnen(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.accept());
    await Promise.all([
      zweites.waitForEvent('load'),
      seite.getByRole('button', { name: 'Alle Daten auf diesem Gerät löschen' }).click(),
    ]);
  });
});

test('the error page leads to the main menu, also when that failed or the start itself', async () => {
  await mitAnwendung(async ({ seite }) => {
    const zumMenue = async () => {
      await seite.getByRole('heading', { name: 'Das hat nicht geklappt' }).waitFor();
      await seite.getByRole('link', { name: 'Zum Hauptmenü' }).click();
      await seite.getByRole('heading', { name: 'Hauptmenü' }).waitFor();
    };
    await oeffnen(seite, '#/schnellstart/beenden');
    await oeffnen(seite, '#/fahrzeug/%E0%A4%A');
    await zumMenue();
    await seite.evaluate(() => {
      const { Daten } = (globalThis as unknown as { DV: { Daten: { prototype: object } } }).DV;
      Object.assign(Daten.prototype, { sicherungErinnerung: () => Promise.reject(new Error()) });
    });
    await oeffnen(seite, '#/auswahl');
    await zumMenue();
    await seite.addInitScript(() => {
      if (!sessionStorage.length) Object.defineProperty(globalThis, 'indexedDB', { value: null });
      sessionStorage.setItem('zweiter', 'Start');
    });
    await seite.reload();
    await zumMenue();
  });
});

async function fahrzeugAnlegen(seite: Page): Promise<void> {
  await oeffnen(seite, '#/neu');
  await seite.getByLabel('Motorboot', { exact: true }).check();
  await seite.getByLabel('Bezeichnung').fill('Nordwind');
  await seite.getByRole('button', { name: 'Speichern' }).click();
  await seite.getByText('Fahrzeug angelegt.').waitFor();
}

/** Waits until the old page is gone: its main area is marked, and the new page has its own. */
async function oeffnen(seite: Page, adresse: string): Promise<void> {
  await seite.evaluate((ziel) => {
    document.querySelector('main')?.setAttribute('data-alt', '');
    if (location.hash === ziel) dispatchEvent(new HashChangeEvent('hashchange'));
    else location.hash = ziel;
  }, adresse);
  await seite.locator('main:not([data-alt]) h1').waitFor();
}

async function ziele(seite: Page): Promise<string[]> {
  return seite
    .locator('a[href^="#/"]')
    .evaluateAll((links) => links.map((link) => link.getAttribute('href') ?? ''));
}

/** What is wrong with the page as it stands, in words. */
async function pruefen(seite: Page): Promise<string[]> {
  const verstoesse = await seite.evaluate(async () => {
    // Given to the devices that check it; the others only ask whether the page fits.
    const { axe } = globalThis as unknown as { axe?: typeof import('axe-core') };
    const befund = await axe?.run(document, { resultTypes: ['violations'] });
    return (befund?.violations ?? []).map(
      ({ id, nodes }) => `${id}: ${nodes.map((n) => n.html).slice(0, 3)}`,
    );
  });
  const zuBreit = await seite.evaluate(() => {
    const breite = document.documentElement.clientWidth;
    if (document.documentElement.scrollWidth <= breite) return [];
    const ragtHinaus = (e: Element) => e.getBoundingClientRect().right > breite + 1;
    const letzte = [...document.querySelectorAll('#app *')].filter(
      (e) => ragtHinaus(e) && ![...e.children].some(ragtHinaus),
    );
    return [`wider than the screen: ${letzte.slice(0, 4).map((e) => e.outerHTML.slice(0, 90))}`];
  });
  const zuKlein = await seite.evaluate(() =>
    [...document.querySelectorAll('a, button, summary, input, select, textarea')]
      .map(
        (e) => (e.matches('[type=radio], [type=checkbox], [type=file]') && e.closest('label')) || e,
      )
      .filter((e) => e.getClientRects().length > 0 && e.getBoundingClientRect().height < 43.5)
      .map((e) => `too low for a thumb: ${e.outerHTML.slice(0, 90)}`),
  );
  const ueberschrift = await seite.locator('h1').first().textContent();
  const tot = ueberschrift === 'Nicht gefunden' || ueberschrift === 'Das hat nicht geklappt';
  return [...verstoesse, ...zuBreit, ...zuKlein, ...(tot ? ['dead end'] : [])];
}
