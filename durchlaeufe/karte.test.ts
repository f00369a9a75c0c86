/*
 * Drives the map page of a voyage with the position set to one fixed place. The tests share the
 * way there: inKiel makes the voyage and hands back the address of its map, which each test then
 * opens in its own manner. The first answers the tile requests itself and asks landInSicht after
 * every step whether land is drawn, the second measures the controls at three window sizes, the
 * third makes the map widget fail.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { type Anwendung, gehe, mitAnwendung } from './bordmittel.ts';
import { KIEL, toernAnlegen } from './toern.ts';

/**
 * The s is optional, so hosts that begin with "tile." and with "tiles." both match.
 */
const KACHELSERVER = /^https:\/\/tiles?\./;
/** One green pixel. */
const KACHEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M/wHwAEBgIApD5fRAAAAABJRU5ErkJggg==',
  'base64',
);

/**
 * Grants and sets the position before the voyage is made. The map is not opened here: callers add
 * to the address or take its hash alone.
 */
async function inKiel({ seite, kontext, adresse }: Anwendung): Promise<string> {
  await kontext.grantPermissions(['geolocation']);
  await kontext.setGeolocation(KIEL);
  await seite.locator('h1').waitFor();
  const id = await toernAnlegen(seite, { grad: 0.05, route: 6, weg: 20, ereignisse: 4 });
  return `${adresse}#/aktivitaet/${id}/karte`;
}

/** Whether a tile with something on it lies under the own position. */
function landInSicht(seite: Page): Promise<boolean> {
  return seite.evaluate(() => {
    const ich = document.querySelector('.kv-position')?.getBoundingClientRect();
    const zieht = document.querySelector('.leaflet-zoom-anim, .leaflet-pan-anim');
    // Without a marker the point lies about a million pixels off the page, where no tile is, so
    // the answer is false. Otherwise it lies 11 pixels in from the marker's upper left corner.
    const [x, y] = [(ich?.left ?? -1e6) + 11, (ich?.top ?? -1e6) + 11];
    return [...document.querySelectorAll('.leaflet-tile-loaded > *')].some((bild) => {
      const { left, right, top, bottom, width } = bild.getBoundingClientRect();
      // During a zoom or pan animation nothing counts, and a picture must measure exactly 256
      // pixels across, which rules out one that is being scaled.
      return !zieht && width === 256 && left <= x && x <= right && top <= y && y <= bottom;
    });
  });
}

test('a fetched map shows the land at every zoom, when the network is gone or never answers', () =>
  mitAnwendung(async (anwendung) => {
    const { seite, kontext } = anwendung;
    const karte = await inKiel(anwendung);
    // Sea mark tiles are answered with 404, so the fetch has to reach its end although some tiles
    // do not exist. The header for foreign origins lets the page read the answers.
    await kontext.route(KACHELSERVER, (weg) =>
      weg.fulfill({
        status: weg.request().url().includes('seamark') ? 404 : 200,
        headers: { 'access-control-allow-origin': '*', 'content-type': 'image/png' },
        body: KACHEL,
      }),
    );
    await anwendung.offlineBereit();
    await seite.goto(`${karte}/offline`);
    await seite.getByLabel('Grob').check();
    await seite.getByRole('button', { name: 'Karte jetzt holen' }).tap();
    await seite.getByText(/^Fertig: \d+ Kacheln im Gerät/).waitFor();

    // The route added last is asked first. Its handler does nothing, so a request stays open
    // without answer or error, which is a different case from being offline.
    await kontext.route(KACHELSERVER, () => {});
    await seite.getByRole('link', { name: 'Zurück zur Karte' }).tap();
    await expect.poll(() => landInSicht(seite)).toBe(true);

    await kontext.unrouteAll({ behavior: 'ignoreErrors' });
    await anwendung.netz(false);
    await seite.reload();
    // Attached is enough, since the marker may lie outside the visible part until following is
    // switched on.
    await seite.locator('.kv-position').waitFor({ state: 'attached' });
    await seite.getByRole('button', { name: 'Folgen: aus' }).tap();
    await expect.poll(() => landInSicht(seite)).toBe(true);
    for (const name of ['Vergrößern', 'Verkleinern']) {
      const knopf = seite.getByRole('button', { name });
      // Goes in to the last zoom, then out to the other end, and looks at each level between. The
      // end shows in aria-disabled.
      while ((await knopf.getAttribute('aria-disabled')) !== 'true') {
        await knopf.tap({ force: true });
        // One frame lets the animation begin, or the check could still see the picture from before
        // the tap.
        await seite.evaluate(() => new Promise(requestAnimationFrame));
        await expect.poll(() => landInSicht(seite)).toBe(true);
      }
    }
    expect(await seite.locator('.kv-hinweis').count()).toBe(0);
  }));

test('with the panel open every control is large enough and nothing covers the attribution', () =>
  mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await seite.goto(await inKiel(anwendung));
    await seite.getByRole('button', { name: 'Ereignisse' }).press('Enter');
    await seite.keyboard.press('Tab');
    expect(await seite.locator('.kv-panel input:focus').count()).toBe(1);
    for (const [width, height] of [
      [360, 740],
      [740, 360],
      [1280, 800],
    ] as const) {
      await seite.setViewportSize({ width, height });
      const maengel = await seite.evaluate(() => {
        const alle = (selektor: string) =>
          [...document.querySelectorAll(selektor)].map((e) => ({
            e,
            r: e.getBoundingClientRect(),
          }));
        // The smaller side decides: a button of 60 by 40 is listed.
        const klein = alle('.kv-leiste > *, .kv button, .kv label, .leaflet-bar a').filter(
          ({ r }) => Math.min(r.width, r.height) < 44,
        );
        // Looks 3 pixels inside the left and right edge, near the top. If another element is met
        // there, or none because the point is off the screen, the link counts as covered.
        const verdeckt = alle('.leaflet-control-attribution a, .leaflet-bar a').filter(({ e, r }) =>
          [r.left + 3, r.right - 3].some(
            (x) => !e.contains(document.elementFromPoint(x, r.top + 3)),
          ),
        );
        // Elements cannot leave the page, but their texts can, and they name the culprits when the
        // test fails.
        return [...klein, ...verdeckt].map(({ e }) => e.textContent);
      });
      expect(maengel).toEqual([]);
    }
  }));

test('a widget that fails does not touch the start, and every map says that it is missing', () =>
  mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    // The voyage is made first, because the script below takes effect from the next load on.
    const { hash } = new URL(await inKiel(anwendung));
    // The widget asks for the platform as soon as it runs, and nothing else does.
    await seite.addInitScript(() =>
      Object.defineProperty(navigator, 'platform', {
        get() {
          sessionStorage.setItem('gefragt', 'ja');
          throw new Error('Keine Auskunft.');
        },
      }),
    );
    await seite.reload();
    await seite.locator('h1').waitFor();
    // Still null after the start, so the widget has not run before a map is opened.
    expect(await seite.evaluate(() => sessionStorage.getItem('gefragt'))).toBeNull();
    // The second round shows that the message comes again and not just at the first failure.
    for (const _ of [1, 2]) {
      await gehe(seite, hash);
      await expect
        .poll(() => seite.locator('main').innerText())
        .toContain('Die Karte konnte nicht geladen werden');
      await seite.getByRole('link', { name: 'Hauptmenü' }).tap();
      await seite.getByRole('alert').waitFor({ state: 'detached' });
    }
  }));
