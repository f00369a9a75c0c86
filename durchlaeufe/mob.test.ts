/*
 * Kills a real browser in the middle of a recording and measures how much of the stored way
 * outlives it, then checks that a sliding finger still counts as a press. The first test starts a
 * browser three times on one profile folder and one server. The first start raises the case
 * through `druecken`, and each later start must find that case in storage and go on with it.
 * `sekunde` counts the simulated fixes across the starts, and `gesichertBis` reads how far storage
 * has come, so their difference is the loss.
 */
import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { chromiumStart } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import { type AufFahrt, aufFahrt } from './aufFahrt.ts';
import { gehe, mitAnwendung } from './bordmittel.ts';
import { toernAnlegen } from './toern.ts';

test('a browser killed in a search records on by itself, whatever page it opens on, and loses at most 6 seconds', async () => {
  const server = await dienen('dist');
  const profil = mkdtempSync(join(tmpdir(), 'drovalin-'));
  // Vitest runs these callbacks in reverse order of registration, so the contexts opened in the
  // loop are closed before the server stops and the profile goes.
  onTestFinished(async () => {
    await server.beenden();
    // The helpers of a killed browser go on writing into its profile for a moment.
    await rm(profil, { recursive: true, force: true, maxRetries: 100, retryDelay: 10 });
  });
  // Both live outside the loop because they must outlast a killed browser. `fall` stays empty
  // until the first round has raised the case.
  let sekunde = 0;
  let fall = '';

  for (const [fixe, seitenname] of [
    [14, 'auswahl'],
    [7, 'fahrzeuge'],
    [23, ''],
  ] as const) {
    const kontext = await chromium.launchPersistentContext(profil, {
      ...chromiumStart(),
      timezoneId: 'Europe/Berlin',
    });
    onTestFinished(() => kontext.close());
    // The script has to be registered before `aufFahrt` opens the page. In this round the test
    // itself presses nothing, and `.mob` has to appear all the same.
    if (!seitenname) await kontext.addInitScript(sofortTippen);
    const seite = await aufFahrt(kontext, `${server.adresse}#/${seitenname}`, sekunde);
    if (!seitenname) await seite.locator('.mob').waitFor();
    // From the second round on this measures what the kill has cost. If the first round sent 1 fix
    // while polling and then 14, `sekunde` is 15 and storage must reach at least second 9.
    if (fall) expect(sekunde - (await gesichertBis(seite, fall))).toBeLessThanOrEqual(6);
    else fall = await druecken(seite);
    const fahren = async (sekunden: number) => {
      sekunde += sekunden;
      await seite.evaluate((anzahl) => {
        for (let i = 0; i < anzahl; i++) (globalThis as AufFahrt).fix();
      }, sekunden);
    };
    const beginn = sekunde;
    // Every poll sends one more fix, so `sekunde` can rise by more than one here. A stored second
    // beyond `beginn` cannot come from the browser before, so it proves that this one is writing.
    const zeichnetAuf = async () => {
      await fahren(1);
      return gesichertBis(seite, fall);
    };
    await expect.poll(zeichnetAuf).toBeGreaterThan(beginn);
    await fahren(fixe);
    // This poll sends no fixes. `sekunde` stands still while storage catches up, and the kill
    // comes after the loss is down to 6 seconds.
    const verloren = async () => sekunde - (await gesichertBis(seite, fall));
    await expect.poll(verloren).toBeLessThanOrEqual(6);

    const sitzung = await kontext.browser()?.newBrowserCDPSession();
    const prozesse = (await sitzung?.send('SystemInfo.getProcessInfo'))?.processInfo ?? [];
    const browser = prozesse.find(({ type }) => type === 'browser');
    if (!browser) throw new Error('The browser has no process.');
    // The wait begins before the kill so that the event cannot be missed. SIGKILL leaves the
    // browser no chance to save anything on its way out, and the next round needs the profile free
    // again.
    const beendet = kontext.waitForEvent('close');
    process.kill(browser.id, 'SIGKILL');
    await beendet;
  }
});

test('a thumb that slides on the wet screen raises the alarm, and presses what it meets then', async () => {
  await mitAnwendung(async ({ seite, kontext }) => {
    const reise = await toernAnlegen(seite, { grad: 0.1, route: 2, weg: 2, ereignisse: 0 });
    await gehe(seite, `#/aktivitaet/${reise}`);
    const finger = await kontext.newCDPSession(seite);
    const rutschen = async (name: string) => {
      const knopf = seite.getByRole('button', { name }).first();
      const { x = 0, y = 0 } = (await knopf.boundingBox()) ?? {};
      // Each number is one finger, given as its distance from the starting point. `touchEnd` gets
      // none, because the protocol wants an empty list of points when the last finger lifts.
      const beruehren = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...weit: number[]) =>
        finger.send('Input.dispatchTouchEvent', {
          type,
          touchPoints: weit.map((px) => ({ x: x + 20 + px, y: y + 20 })),
        });
      await beruehren('touchStart', 0);
      // The finger goes from 20 to 60 pixels right of the button's left edge in four steps, far
      // enough that a browser may take it for a scroll instead of a click.
      for (const weit of [10, 20, 30, 40]) await beruehren('touchMove', weit);
      await beruehren('touchEnd');
    };
    await rutschen('Person über Bord');
    await seite.locator('.mob').waitFor();
    await rutschen('Checkliste');
    await seite.getByRole('heading', { name: 'Checkliste' }).waitFor();
    await rutschen('Rettungsmittel werfen');
    await seite.getByRole('button', { name: '✓' }).waitFor();
  });
});

/** Raises a case on a new trip, and goes on to another page. Gives the case. */
async function druecken(seite: Page): Promise<string> {
  const reise = await seite.evaluate(async () => {
    const tuer = (globalThis as AufFahrt).tuer();
    // It is defined inside the callback because Playwright sends the function to the page as text,
    // where nothing from the test's scope exists.
    const idVon = (ergebnis: { ok: true; id: string } | { ok: false }) => {
      if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis));
      return ergebnis.id;
    };
    await tuer.aktivitaetsartenAusVorschlaegen();
    return idVon(
      await tuer.aktivitaetAnlegen({
        bezeichnung: 'Sommertörn',
        artId: (await tuer.aktivitaetsartenListe())[0]?.objekt.id,
        vonDatum: tuer.heute(),
        bisDatum: tuer.heute(),
        fahrzeugId: idVon(await tuer.fahrzeugAnlegen('motorboot', { bezeichnung: 'Seestern' })),
        verantwortlichId: idVon(await tuer.personAnlegen({ bezeichnung: 'Anna' })),
      }),
    );
  });
  await seite.evaluate((id) => location.assign(`#/aktivitaet/${id}`), reise);
  await seite.getByRole('button', { name: 'Person über Bord' }).first().click();
  await seite.locator('.mob').waitFor();
  // The address is read after `.mob` has appeared, as its last segment is then the case.
  const fall = seite.url().split('/').at(-1) ?? '';
  await seite.evaluate(() => location.assign('#/auswahl'));
  await seite.getByRole('heading', { name: 'Hauptmenü' }).waitFor();
  return fall;
}

/** Somebody opens the application as always, faster than anybody can. */
function sofortTippen(): void {
  // It watches `document` itself, since an init script runs before the page has any elements. The
  // link is clicked at the first change that finds it there.
  new MutationObserver(() => {
    document.querySelector<HTMLElement>('.startseite [href="#/auswahl"]')?.click();
  }).observe(document, { childList: true, subtree: true });
}

/** The last second of the stored way. */
function gesichertBis(seite: Page, fall: string): Promise<number> {
  return seite.evaluate(async (id) => {
    const { tuer, beginnMs } = globalThis as AufFahrt;
    const weg = await tuer().mobWegLesen(id);
    // The third value of a point is its time in milliseconds. An empty way counts as time 0 and
    // gives a number far below zero, so the polls go on instead of passing.
    return ((weg.at(-1)?.[2] ?? 0) - beginnMs) / 1000;
  }, fall);
}
