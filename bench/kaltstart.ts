// A start as from the home screen: a browser process of its own, all files from the offline worker.
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContext, chromium } from 'playwright';
import { chromiumStart } from '../werkzeug/chromium.mjs';
import { type Stoppuhr, stoppuhrEinbauen } from './stoppuhr.ts';

type ImFenster = typeof globalThis & { stoppuhr: Stoppuhr };

export interface Startgeraet {
  /** From the navigation until the first page stands, or until an empty one does. */
  starten(was: 'erste Seite' | 'leere Seite', bremse: number): Promise<number>;
  beenden(): Promise<void>;
}

export async function startgeraet(server: string): Promise<Startgeraet> {
  const ordner = await mkdtemp(join(tmpdir(), 'drovalin-start-'));
  const imProzess = async <E>(arbeit: (kontext: BrowserContext) => Promise<E>) => {
    const kontext = await chromium.launchPersistentContext(ordner, chromiumStart());
    try {
      return await arbeit(kontext);
    } finally {
      await kontext.close();
    }
  };
  await imProzess(async (kontext) => {
    const seite = await kontext.newPage();
    // Once to install the worker, twice so that the browser keeps the compiled program.
    for (let i = 0; i < 3; i++) {
      await seite.goto(server);
      await seite.evaluate(() => navigator.serviceWorker.ready);
      await seite.waitForTimeout(3000);
    }
  });
  return {
    starten: (was, bremse) =>
      imProzess(async (kontext) => {
        const seite = await kontext.newPage();
        const sitzung = await kontext.newCDPSession(seite);
        await sitzung.send('Emulation.setCPUThrottlingRate', { rate: bremse });
        if (was === 'leere Seite') {
          await seite.goto(`${server}icons/icon.svg`);
          return seite.evaluate(() => performance.now());
        }
        await seite.addInitScript(stoppuhrEinbauen);
        await seite.goto(server, { waitUntil: 'commit' });
        return seite.evaluate(() => (globalThis as ImFenster).stoppuhr.ersteSeite);
      }),
    beenden: () => rm(ordner, { recursive: true }),
  };
}
