// What a journey needs: the built application on a server of its own, and a fresh browser window.
import { type Browser, type BrowserContext, chromium, type Locator, type Page } from 'playwright';
import { afterAll } from 'vitest';
import type { Anbieter } from '../dienst/anbieter.ts';
import { dienstOeffnen } from '../dienst/dienst.ts';
import { chromiumStart } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';

/** Who may open the developer area when signed in. */
export const ADMIN = 'admin@example.org';

/** How long a step may take: a busy machine must fail no journey. */
export const GEDULD_MS = 120_000;

export interface Anwendung {
  readonly seite: Page;
  /** All windows of one device; `kontext.newPage()` opens another one. */
  readonly kontext: BrowserContext;
  readonly adresse: string;
  /** Switches the device's network off or on again. */
  netz(an: boolean): Promise<void>;
  /** It is now this time at the account service, where the devices have a clock of their own. */
  dienstUm(zeit: string): void;
  /** Waits until the offline worker answers for the page. */
  offlineBereit(): Promise<void>;
}

export interface Umstaende {
  /** The folder of built files to serve in place of `dist`. */
  readonly ordner?: string;
  readonly breite?: number;
  readonly hoehe?: number;
  readonly finger?: boolean;
  /** Points of the screen for each pixel of the page. */
  readonly dichte?: number;
  readonly zeitzone?: string;
  /** The instant at which the clock starts, as an ISO text; it runs on from there. */
  readonly zeit?: string;
  /** What the camera sees: a file of the kind y4m. */
  readonly film?: string;
  /** The services of others behind the account service. */
  readonly anbieter?: Anbieter;
}

/** A film takes the place of the camera for a whole browser, so each has one of its own. */
const browser = new Map<string | undefined, Promise<Browser>>();

afterAll(async () => {
  for (const einer of browser.values()) await (await einer).close();
  browser.clear();
});

/**
 * Opens the built application as on a new device, goes on the journey and closes everything. An
 * error that the application itself did not catch fails the journey.
 */
export async function mitAnwendung<T>(
  reise: (anwendung: Anwendung) => Promise<T>,
  umstaende: Umstaende = {},
): Promise<T> {
  const { anbieter = {}, zeit } = umstaende;
  // The service lives in the time of its devices.
  let voraus = zeit ? Date.parse(zeit) - Date.now() : 0;
  const jetzt = () => Date.now() + voraus;
  const dienst = dienstOeffnen({ ersteAdmins: [ADMIN], anbieter, jetzt });
  const server = await dienen(umstaende.ordner ?? 'dist', { dienst });
  const kontext = await neuesGeraet(umstaende);
  const fehler: Error[] = [];
  kontext.on('weberror', (gemeldet) => fehler.push(gemeldet.error()));
  let ergebnis: T;
  try {
    const seite = await kontext.newPage();
    await seite.goto(server.adresse);
    ergebnis = await reise({
      seite,
      kontext,
      adresse: server.adresse,
      netz: (an) => kontext.setOffline(!an),
      dienstUm: (neue) => {
        voraus = Date.parse(neue) - Date.now();
      },
      offlineBereit: async () => {
        await seite.waitForFunction(() => navigator.serviceWorker.controller !== null);
      },
    });
  } catch (fehler) {
    throw await mitAnblick(fehler, kontext);
  } finally {
    await kontext.close();
    await server.beenden();
  }
  if (fehler.length > 0) throw new AggregateError(fehler, String(fehler[0]));
  return ergebnis;
}

/** Another device at the same server, and so at the same account service. */
export async function mitZweitemGeraet<T>(
  { adresse }: Pick<Anwendung, 'adresse'>,
  reise: (seite: Page) => Promise<T>,
  umstaende: Umstaende = {},
): Promise<T> {
  const kontext = await neuesGeraet(umstaende);
  try {
    const seite = await kontext.newPage();
    await seite.goto(adresse);
    return await reise(seite);
  } catch (fehler) {
    throw await mitAnblick(fehler, kontext);
  } finally {
    await kontext.close();
  }
}

/** Adds what stood in each window of the device: on another machine that is all one gets to see. */
async function mitAnblick(fehler: unknown, kontext: BrowserContext): Promise<unknown> {
  const fenster = kontext.pages().map(async (seite) => {
    const text = await seite.locator('body').innerText();
    const fokus = await seite.evaluate(() => document.activeElement?.outerHTML.slice(0, 200));
    return `\n\n${seite.url()} showed:\n${text.slice(0, 1500)}\nFocus: ${fokus}`;
  });
  const anblick = (await Promise.allSettled(fenster)).map((f) => ('value' in f ? f.value : ''));
  if (fehler instanceof Error) {
    fehler.message += anblick.join('');
    // Of a first attempt only this is kept.
    fehler.stack += anblick.join('');
  }
  return fehler;
}

function browserMit(film?: string): Promise<Browser> {
  const { args, ...start } = chromiumStart();
  const kamera = [
    '--use-fake-device-for-media-stream',
    `--use-file-for-fake-video-capture=${film}`,
  ];
  const offener = browser.get(film);
  const neuer = offener ?? chromium.launch({ ...start, args: film ? [...args, ...kamera] : args });
  browser.set(film, neuer);
  return neuer;
}

async function neuesGeraet({ breite = 360, hoehe = 740, film, ...weiter }: Umstaende) {
  const kontext = await (await browserMit(film)).newContext({
    viewport: { width: breite, height: hoehe },
    deviceScaleFactor: weiter.dichte ?? 1,
    hasTouch: weiter.finger ?? true,
    locale: 'de-DE',
    timezoneId: weiter.zeitzone ?? 'Europe/Berlin',
  });
  kontext.setDefaultTimeout(GEDULD_MS);
  if (weiter.zeit) await kontext.clock.install({ time: weiter.zeit });
  return kontext;
}

/** Waits for the module objects, which follow the first page. */
export async function moduleDa(seite: Page): Promise<void> {
  await seite.waitForFunction(() => Reflect.get(globalThis, 'DV') !== undefined);
}

export async function gehe(seite: Page, adresse: string): Promise<void> {
  await seite.evaluate((ziel) => {
    location.hash = ziel;
  }, adresse);
}

/** A second tap at once would count as the other half of a double tap. */
export async function tippen(ziel: Locator): Promise<void> {
  await ziel.page().waitForTimeout(400);
  await ziel.click();
}

/** With the code that the project's own service shows. */
export async function anmelden(seite: Page, email: string): Promise<void> {
  await gehe(seite, '#/konto');
  await seite.getByLabel('E-Mail-Adresse').fill(email);
  await tippen(seite.getByRole('button', { name: 'Code schicken' }));
  const kasten = await seite.getByText('Test-Dienst: Der Code ist').textContent();
  await seite.getByLabel('Code aus der E-Mail').fill(/\d{6}/.exec(kasten ?? '')?.[0] ?? '');
  await tippen(seite.getByRole('button', { name: 'Bestätigen' }));
  await seite.getByText('Du bist angemeldet.', { exact: true }).waitFor();
}
