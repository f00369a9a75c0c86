// The built application on a phone of its own, whose store lies on the disk and is filled.
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { build } from 'vite';
import { chromiumPfad } from '../werkzeug/chromium.mjs';
import type * as Fuellen from './fuellung/index.ts';
import { type Stoppuhr, stoppuhrEinbauen } from './stoppuhr.ts';

type ImFenster = typeof globalThis & { Fuellen: typeof Fuellen; stoppuhr: Stoppuhr };

export type MitKonto = Fuellen.Fuellung & { readonly konto: Fuellen.Konto };

export interface Geraet<F = Fuellen.Fuellung> {
  readonly seite: Page;
  readonly fuellung: F;
  /** From the start of the application at this address until its page stands. */
  starten(adresse?: string): Promise<number>;
  oeffnen(adresse: string): Promise<number>;
  /** From a tap on the first such element with this text until its message, and the next page, stand. */
  tippen(auswahl: string, text?: string): ReturnType<Stoppuhr['tippen']>;
  /** A second later, a fix some metres on: under way, every tap finds a track that is not saved. */
  weiterfahren(): Promise<void>;
  beenden(): Promise<void>;
}

const GRAD_JE_SEKUNDE = 0.000_15;

export function geraet(server: string, jahre: number): Promise<Geraet> {
  return eingerichtet(server, (seite) => seite.evaluate(fuellen, jahre));
}

/** One that is signed in and in step, at a server with an account service. */
export function geraetMitKonto(
  server: string,
  jahre: number,
  email: string,
): Promise<Geraet<MitKonto>> {
  return eingerichtet(server, async (seite) => {
    const fuellung = await seite.evaluate(fuellen, jahre);
    const konto = await seite.evaluate(
      async ([fuellung, dienst, email]) => {
        const { IdbSpeicher, kontoDazu } = (globalThis as ImFenster).Fuellen;
        return kontoDazu(await new IdbSpeicher().oeffnen(), fuellung, dienst, email);
      },
      [fuellung, `${server}dienst`, email] as const,
    );
    return { ...fuellung, konto };
  });
}

/** Its filling is the identifier of its first trip. */
export function neuesGeraet(server: string): Promise<Geraet<string>> {
  return eingerichtet(server, (seite) =>
    seite.evaluate(async () => {
      const { IdbSpeicher, ersteFahrt } = (globalThis as ImFenster).Fuellen;
      return ersteFahrt(await new IdbSpeicher().oeffnen());
    }),
  );
}

async function eingerichtet<F>(
  server: string,
  fuellung: (seite: Page) => Promise<F>,
): Promise<Geraet<F>> {
  const ordner = await mkdtemp(join(tmpdir(), 'drovalin-messung-'));
  const ort = { latitude: 57.1, longitude: 10.5, accuracy: 8 };
  const kontext = await chromium.launchPersistentContext(ordner, {
    executablePath: chromiumPfad() ?? undefined,
    viewport: { width: 360, height: 740 },
    timezoneId: 'Europe/Berlin',
    serviceWorkers: 'block',
    permissions: ['geolocation'],
    geolocation: ort,
    args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost'],
  });
  await kontext.addInitScript(stoppuhrEinbauen);
  const seite = await kontext.newPage();
  seite.on('console', (m) => m.text().startsWith('ZEIT') && console.log(m.text()));
  await seite.goto(`${server}leer`);
  await seite.addScriptTag({ content: await fuellungAlsSkript() });
  return {
    seite,
    fuellung: await fuellung(seite),
    async starten(adresse = '#/') {
      await seite.goto('about:blank');
      await seite.goto(server + adresse, { waitUntil: 'commit' });
      return seite.evaluate(() => (globalThis as ImFenster).stoppuhr.ersteSeite);
    },
    oeffnen: (adresse) =>
      seite.evaluate((ziel) => (globalThis as ImFenster).stoppuhr.oeffnen(ziel), adresse),
    tippen: (auswahl, text = '') =>
      seite.evaluate(([a, t]) => (globalThis as ImFenster).stoppuhr.tippen(a, t), [
        auswahl,
        text,
      ] as const),
    async weiterfahren() {
      await seite.waitForTimeout(1000);
      ort.latitude += GRAD_JE_SEKUNDE;
      await kontext.setGeolocation(ort);
      await seite.waitForTimeout(100);
    },
    async beenden() {
      await kontext.close();
      await rm(ordner, { recursive: true });
    },
  };
}

async function fuellen(jahre: number): Promise<Fuellen.Fuellung> {
  const { IdbSpeicher, fuelle, weiterfahren } = (globalThis as ImFenster).Fuellen;
  const speicher = await new IdbSpeicher().oeffnen();
  const fuellung = await fuelle(speicher, jahre);
  await weiterfahren(speicher, fuellung);
  return fuellung;
}

/** It leaves its data as the application would, and so has to bear the name of that version. */
async function fuellungAlsSkript(): Promise<string> {
  const [, anfang] = /<script type="module"[^>]* src="([^"]+)"/.exec(
    await readFile('dist/index.html', 'utf8'),
  ) ?? ['', ''];
  const ergebnis = await build({
    configFile: false,
    logLevel: 'error',
    define: { 'import.meta.url': `new URL(${JSON.stringify(anfang)}, location.href).href` },
    build: {
      write: false,
      lib: { entry: 'bench/fuellung/index.ts', formats: ['iife'], name: 'Fuellen' },
    },
  });
  const [erstes] = [ergebnis].flat();
  const stueck = erstes && 'output' in erstes ? erstes.output[0] : null;
  if (!stueck) throw new Error('The filling was not built.');
  return stueck.code;
}
