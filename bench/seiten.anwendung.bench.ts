import { type BrowserContext, chromium, type Page } from 'playwright';
import { build } from 'vite';
import { afterAll, beforeAll, test } from 'vitest';
import { chromiumStart } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import type { fuelle } from './fuellung.ts';
import { messe, messeVergleich } from './messen.ts';

const SEITEN = {
  'main menu': () => '#/auswahl',
  'master data': () => '#/stammdaten',
  'vehicle list': () => '#/fahrzeuge',
  vehicle: (fahrzeug: string) => `#/fahrzeug/${fahrzeug}`,
  'vehicle form': (fahrzeug: string) => `#/fahrzeug/${fahrzeug}/aendern`,
  persons: () => '#/personen',
  'activity list': () => '#/aktivitaeten',
  activity: (_: string, reise: string) => `#/aktivitaet/${reise}`,
  'costs of a vehicle': (fahrzeug: string) => `#/fahrzeug/${fahrzeug}/kosten`,
  'costs of all vehicles': () => '#/kosten',
  'cash book': () => '#/kassenbuch',
  kitty: (_: string, reise: string) => `#/aktivitaet/${reise}/reisekasse`,
  workshop: () => '#/werkstatt',
  'vehicle kinds': () => '#/fahrzeugarten',
  'one vehicle kind': () => '#/fahrzeugart/segelboot',
  settings: () => '#/einstellungen',
  'your data': () => '#/einstellungen/daten',
  'backup overview': () => '#/einstellungen/sicherung',
  'make a backup': () => '#/einstellungen/sichern',
};

interface Geraet {
  readonly seite: Page;
  readonly fahrzeug: string;
  /** A trip that is over, with 100 events. */
  readonly reise: string;
}

const server = await dienen('dist');
const browser = await chromium.launch(chromiumStart());
let wenig: Geraet;
let viel: Geraet;

beforeAll(async () => {
  const fuellung = await fuellungFuerSeite();
  [wenig, viel] = await Promise.all([geraet(fuellung, 1), geraet(fuellung, 10)]);
});

afterAll(async () => {
  await browser.close();
  await server.beenden();
});

test('start and pages', async (t) => {
  const vergleich = (was: string, laeufe: number, arbeit: (g: Geraet) => Promise<number>) =>
    messeVergleich(
      t,
      was,
      laeufe,
      () => arbeit(wenig),
      () => arbeit(viel),
    );
  await vergleich('start to first page', 7, ({ seite }) => starten(seite));
  for (const [name, adresse] of Object.entries(SEITEN)) {
    await vergleich(`page: ${name}`, 15, ({ seite, fahrzeug, reise }) =>
      oeffnen(seite, adresse(fahrzeug, reise)),
    );
  }
  await vergleich('save a vehicle', 15, umbenennen);
});

test('route and stages', async (t) => {
  const tage = new Map([
    [wenig, await routeEinlesen(wenig)],
    [viel, await routeEinlesen(viel)],
  ]);
  const adressen = {
    'route of 800 points': (g: Geraet) => `#/aktivitaet/${g.reise}/route`,
    'day with its stage': (g: Geraet) => `#/tagesabschnitt/${tage.get(g)}`,
    'activity with a route': (g: Geraet) => `#/aktivitaet/${g.reise}`,
  };
  for (const [name, adresse] of Object.entries(adressen)) {
    const bei = (g: Geraet) => () => oeffnen(g.seite, adresse(g));
    await messeVergleich(t, `page: ${name}`, 15, bei(wenig), bei(viel));
  }
});

test('components', async (t) => {
  const { seite, fahrzeug } = viel;
  const komponente = await aufschluesseln(viel, 300);
  await messe(t, 'vehicle with 300 components', 15, () => oeffnen(seite, `#/fahrzeug/${fahrzeug}`));
  await messe(t, 'one of 300 components', 15, () => oeffnen(seite, `#/komponente/${komponente}`));
});

test('form', async (t) => {
  await oeffnen(wenig.seite, '#/neu');
  await messe(t, 'choose a kind: redraw and layout', 31, () => artWaehlen(wenig.seite));
});

async function geraet(fuellung: string, jahre: number): Promise<Geraet> {
  const kontext: BrowserContext = await browser.newContext({ serviceWorkers: 'block' });
  await kontext.addInitScript(() => {
    const beobachter = new MutationObserver(() => {
      if (!document.querySelector('main')) return;
      Object.assign(globalThis, { ersteSeite: performance.now() });
      beobachter.disconnect();
    });
    beobachter.observe(document, { childList: true, subtree: true });
  });
  const seite = await kontext.newPage();
  await seite.goto(server.adresse);
  await seite.addScriptTag({ content: fuellung });
  const { fahrzeugIds, aktivitaetIds } = await seite.evaluate(async (anzahl) => {
    const { DV, Fuellung } = globalThis as unknown as {
      DV: typeof import('../src/dv.ts').DV;
      Fuellung: { fuelle: typeof fuelle };
    };
    const speicher = await new DV.Speicher.IdbSpeicher().oeffnen();
    return Fuellung.fuelle(speicher, { jahre: anzahl });
  }, jahre);
  await seite.reload();
  return { seite, fahrzeug: fahrzeugIds[0] ?? '', reise: aktivitaetIds[4] ?? '' };
}

/** Gives the trip a recorded track as its route, and answers with its first day. */
function routeEinlesen({ seite, reise }: Geraet): Promise<string | undefined> {
  return seite.evaluate(async (id) => {
    const { DV } = globalThis as unknown as typeof import('../src/dv.ts');
    const coordinates = Array.from({ length: 800 }, (_, i) => [10 + i / 200, 54 + (i % 2) / 100]);
    await DV.Ansicht.daten().routeImportieren(
      id,
      JSON.stringify({ type: 'LineString', coordinates }),
    );
    return (await DV.Ansicht.daten().abschnittStaende(id))[0]?.objekt.id;
  }, reise);
}

/** The filling as one script that a page can run. */
async function fuellungFuerSeite(): Promise<string> {
  const ergebnis = await build({
    configFile: false,
    logLevel: 'warn',
    build: {
      write: false,
      lib: { entry: 'bench/fuellung.ts', formats: ['iife'], name: 'Fuellung' },
    },
  });
  const [erstes] = [ergebnis].flat();
  const stueck = erstes && 'output' in erstes ? erstes.output[0] : null;
  if (!stueck) throw new Error('The filling was not built.');
  return stueck.code;
}

async function starten(seite: Page): Promise<number> {
  await seite.reload();
  const zeit = await seite.waitForFunction(() => Reflect.get(globalThis, 'ersteSeite'));
  return Number(await zeit.jsonValue());
}

/** From the change of address until the new page is drawn and laid out. */
async function oeffnen(seite: Page, adresse: string): Promise<number> {
  return seite.evaluate(async (ziel) => {
    const alt = document.querySelector('main');
    const beginn = performance.now();
    if (location.hash === ziel) dispatchEvent(new HashChangeEvent('hashchange'));
    else location.hash = ziel;
    while (document.querySelector('main') === alt) {
      await new Promise((weiter) =>
        new MutationObserver(weiter).observe(document, { childList: true, subtree: true }),
      );
    }
    document.body.getBoundingClientRect();
    return performance.now() - beginn;
  }, adresse);
}

/** Adds consumers, nine parts under each main component; gives the last main component. */
async function aufschluesseln({ seite, fahrzeug }: Geraet, anzahl: number): Promise<string | null> {
  await seite.waitForSelector('main');
  return seite.evaluate(
    async ([fahrzeugId, bis]) => {
      const { DV } = globalThis as unknown as { DV: typeof import('../src/dv.ts').DV };
      let oben: string | null = null;
      for (let i = 0; i < bis; i++) {
        if (i % 10 === 0) oben = null;
        const roh = { bezeichnung: `Teil ${i}`, verbraucher: 'ja', stoff: 'Strom' };
        const neu = await DV.Ansicht.daten().komponenteAnlegen(fahrzeugId, oben, 'sonstiges', roh);
        if (!neu.ok) throw new Error(JSON.stringify(neu.fehler));
        oben ??= neu.id;
      }
      return oben;
    },
    [fahrzeug, anzahl] as const,
  );
}

async function umbenennen({ seite, fahrzeug }: Geraet): Promise<number> {
  await oeffnen(seite, `#/fahrzeug/${fahrzeug}/aendern`);
  return seite.evaluate(async () => {
    const name = document.querySelector<HTMLInputElement>('input[name=bezeichnung]');
    if (!name) throw new Error('The form has no name field.');
    name.value = `Seestern ${Math.round(performance.now())}`;
    const beginn = performance.now();
    document.querySelector<HTMLButtonElement>('.leiste button[type=submit]')?.click();
    while (!document.querySelector('.meldung')) {
      await new Promise((weiter) =>
        new MutationObserver(weiter).observe(document, { childList: true, subtree: true }),
      );
    }
    return performance.now() - beginn;
  });
}

async function artWaehlen(seite: Page): Promise<number> {
  return seite.evaluate(async () => {
    // As for a user, the last choice has long been painted.
    await new Promise((weiter) => setTimeout(weiter, 50));
    const andere = [...document.querySelectorAll<HTMLInputElement>('input[name=art]')].find(
      (wahl) => ['auto', 'motorboot'].includes(wahl.value) && !wahl.checked,
    );
    const beginn = performance.now();
    andere?.click();
    document.body.getBoundingClientRect();
    return performance.now() - beginn;
  });
}
