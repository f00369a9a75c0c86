/*
 * Checks that entries outlive a killed browser and reach other windows of the same device. The
 * first test starts a browser on one profile again and again, compares what is stored with its own
 * counts, drives on and kills it. The second enters an event in one window and waits for the
 * cockpit in the other to change without a reload.
 */
import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { chromiumPfad } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import { type AufFahrt, aufFahrt, reiseBeginnen } from './aufFahrt.ts';
import { mitAnwendung, moduleDa } from './bordmittel.ts';
import type { Fenster } from './rau/fenster.ts';
import { reiseAnlegen } from './reise.ts';

test('a browser killed under way keeps every confirmed entry, and the way but for 20 seconds', async () => {
  const server = await dienen('dist');
  const profil = mkdtempSync(join(tmpdir(), 'drovalin-'));
  onTestFinished(async () => {
    await server.beenden();
    // The helpers of a killed browser go on writing into its profile for a moment.
    await rm(profil, { recursive: true, force: true, maxRetries: 100, retryDelay: 10 });
  });
  // These three live in the test's process and so survive each kill; they are what the stored data
  // is measured against.
  let sekunde = 0;
  let id = '';
  let bestaetigt = 0;

  // Each round checks what the one before left: second 39 with 1 entry, then 46 with 2, then 107
  // with 3. The last round drives no further and is there to check the third kill.
  for (const { fixe, tippZuletzt } of [
    { fixe: 39, tippZuletzt: false },
    { fixe: 7, tippZuletzt: true },
    { fixe: 61, tippZuletzt: false },
    { fixe: 0, tippZuletzt: false },
  ]) {
    const kontext = await chromium.launchPersistentContext(profil, {
      executablePath: chromiumPfad() ?? undefined,
      timezoneId: 'Europe/Berlin',
    });
    onTestFinished(() => kontext.close());
    // The page's clock starts where the last round stopped, so the way goes on without a jump
    // back.
    const seite = await aufFahrt(kontext, server.adresse, sekunde);
    if (id) {
      const { eintraege, bisSekunde } = await seite.evaluate(gespeichert, id);
      expect(eintraege).toBe(bestaetigt);
      expect(sekunde - bisSekunde).toBeLessThanOrEqual(20);
    } else id = await reiseBeginnen(seite);
    await seite.evaluate((reise) => location.assign(`#/aktivitaet/${reise}`), id);
    await kontext.setOffline(true);
    const tippen = async () => {
      // Sends the event straight to the button, without Playwright's wait for it to be visible and
      // still.
      await seite.getByRole('button', { name: 'Pause' }).dispatchEvent('click');
      await seite.getByText('Pause gespeichert').waitFor();
      // Counted only once the page has confirmed it, for only confirmed entries must survive.
      bestaetigt++;
    };

    await seite.locator('.cockpit').waitFor();
    if (!tippZuletzt) await tippen();
    await seite.evaluate((anzahl) => (globalThis as AufFahrt).fahren(anzahl), fixe);
    sekunde += fixe;
    if (tippZuletzt) await tippen();

    const sitzung = await kontext.browser()?.newBrowserCDPSession();
    const prozesse = (await sitzung?.send('SystemInfo.getProcessInfo'))?.processInfo ?? [];
    const browser = prozesse.find(({ type }) => type === 'browser');
    if (!browser) throw new Error('The browser has no process.');
    // Listen before the kill, or the close could pass unheard. SIGKILL can't be caught, so the
    // browser gets no chance to write anything more.
    const beendet = kontext.waitForEvent('close');
    process.kill(browser.id, 'SIGKILL');
    await beendet;
  }
});

test('an open cockpit shows by itself what another window of the device has entered', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await moduleDa(seite);
    await reiseAnlegen(seite);
    // Seen before the other window writes, so that the later status can come only from there.
    await seite.locator('.status', { hasText: 'noch kein Ereignis' }).waitFor();
    const anderes = await kontext.newPage();
    await anderes.goto(adresse);
    await moduleDa(anderes);
    await anderes.evaluate(
      (id) => (globalThis as Fenster).DV.Ansicht.daten().ereignisSchnell(id, 'Ablegen'),
      new URL(seite.url()).hash.replace('#/aktivitaet/', ''),
    );
    await seite.locator('.status', { hasText: 'In Fahrt' }).waitFor();
  });
});

/**
 * Runs inside the page, so it may use only its argument and globals. A last point 20 seconds after
 * the start gives 20, which at second 39 is a loss of 19 and passes. Without points the result is
 * far below zero and the comparison fails.
 */
async function gespeichert(id: string) {
  const { tuer, beginnMs } = globalThis as AufFahrt;
  const [logbuch, weg] = await Promise.all([tuer().logbuchLaden(id), tuer().gpsWegLesen(id)]);
  const zeilen = logbuch?.abschnitte.flatMap((tag) => tag.ereignisse) ?? [];
  return {
    eintraege: zeilen.filter(({ artName }) => artName === 'Pause').length,
    bisSekunde: (weg.punkte.at(-1)?.[2] ?? 0) - beginnMs / 1000,
  };
}
