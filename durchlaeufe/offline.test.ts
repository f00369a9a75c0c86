/*
 * Checks what the service worker keeps and when it gives way: starting offline, broken first
 * visits, hanging calls, push notices and updates to a new build. Each test finds a fresh copy of
 * `dist` in `ordner`. The update tests serve that copy and change it with `bauAendern` while the
 * application is open, then ask the worker to update. `ablagen` and `holen` look from inside the
 * page at the caches and at what a request is answered with.
 */
import { createHash } from 'node:crypto';
import { cp, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { dienen } from '../werkzeug/server.mjs';
import {
  type Anwendung,
  gehe,
  mitAnwendung,
  mitZweitemGeraet,
  moduleDa,
  tippen,
} from './bordmittel.ts';

const NEUE_VERSION = 'Eine neue Version von Drovalin ist bereit.';

test('after the first visit the application starts without a network', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse, netz, offlineBereit }) => {
    await offlineBereit();
    // A first installation must not be announced as an update.
    expect(await seite.getByText(NEUE_VERSION).count()).toBe(0);
    await netz(false);
    await seite.reload();
    await seite.getByRole('link', { name: 'Programm starten' }).waitFor();

    const zweites = await kontext.newPage();
    // A query and a path that does not exist on the server must both lead to the stored page, and
    // the part after `#` must survive.
    for (const weg of ['?von=startbildschirm#/einstellungen', 'frueher/einmal#/einstellungen']) {
      await zweites.goto(`${adresse}${weg}`);
      await zweites.getByRole('heading', { name: 'Einstellungen' }).waitFor();
    }
    // The opposite case: a missing file may not be answered with the stored page. `String` on both
    // outcomes turns either a response or the error into text, so the test can tell them apart.
    const ohneNetz = await zweites.evaluate(() => fetch('./gibt-es-nicht').then(String, String));
    expect(ohneNetz).toContain('Failed to fetch');
  });
});

test('the licences of all packages that are served can be read, also without a network', async () => {
  const { dependencies } = JSON.parse(await readFile('package.json', 'utf8'));
  // Of the account service.
  const { libsql: _, ...ausgelieferte } = dependencies;
  await mitAnwendung(async ({ seite, adresse, netz, offlineBereit }) => {
    await offlineBereit();
    await netz(false);
    await seite.goto(`${adresse}lizenzen.txt`);
    const zeilen = (await seite.locator('body').innerText()).split('\n');
    // Whole lines are compared, so each package name must stand on a line of its own.
    expect(zeilen).toEqual(expect.arrayContaining(Object.keys(ausgelieferte)));
  });
});

test('what two updates close together have left of an older build keeps nobody from starting', async () => {
  await mitAnwendung(async ({ seite, netz, offlineBereit }) => {
    await offlineBereit();
    await seite.evaluate(async () => {
      const [name = ''] = await caches.keys();
      const eigene = await caches.open(name);
      // The bodies are read into new responses first, because the cache they come from is about to
      // be deleted.
      const dateien = await Promise.all(
        (await eigene.keys()).map(async (anfrage) => {
          const antwort = await eigene.match(anfrage);
          return [anfrage, new Response(await antwort?.blob(), antwort)] as const;
        }),
      );
      // `caches.match` asks the caches in the order they were created. The real one therefore has
      // to go and be created again under its own name, behind the leftover.
      await caches.delete(name);
      // It is older, and so the first that is asked.
      const alte = new Response('davor', { headers: { 'Content-Type': 'text/html' } });
      await (await caches.open('drovalin-v2-davor')).put('./', alte);
      const wieder = await caches.open(name);
      await Promise.all(dateien.map(([anfrage, antwort]) => wieder.put(anfrage, antwort)));
    });
    await netz(false);
    await seite.reload();
    await seite.getByRole('link', { name: 'Programm starten' }).waitFor();
  });
});

test('a first visit that breaks off says so, and can be begun again', async () => {
  await mitAnwendung(async ({ kontext, adresse }) => {
    // A new context has no storage and no worker, so this really is a first visit.
    const neuesGeraet = await kontext.browser()?.newContext();
    const seite = await neuesGeraet?.newPage();
    if (!seite) throw new Error('no browser');
    // The scripts are cut off before the page is opened, while the HTML itself still arrives. The
    // message therefore has to work without any of them.
    await seite.route('**/*.js', (anfrage) => anfrage.abort('connectionreset'));
    await seite.goto(adresse);
    await seite.getByText('Drovalin konnte nicht geladen werden.').waitFor();
    await seite.unroute('**/*.js');
    await seite.getByRole('button', { name: 'Neu laden' }).click();
    await seite.getByRole('link', { name: 'Programm starten' }).waitFor();
    await neuesGeraet?.close();
  });
});

test('an account service that hung for a while holds up no later call', async () => {
  let haengt = true;
  const hier = await dienen('dist', {
    dienst: {
      // While `haengt` is true the answer is never ended, so the call stays open until the caller
      // gives up.
      async beantworten(_, antwort) {
        if (!haengt) antwort.end('{}');
      },
      beenden() {},
    },
  });
  try {
    await mitZweitemGeraet(hier, async (seite) => {
      await seite.waitForFunction(() => navigator.serviceWorker.controller !== null);
      await seite.evaluate(async () => {
        // Eight calls are more than the six connections a browser opens to one host over HTTP/1.1.
        // If the aborted ones kept theirs, the later call would wait behind them.
        const rufe = Array.from({ length: 8 }, (_, i) =>
          fetch(`./dienst/lage?${i}`, { signal: AbortSignal.timeout(500) }),
        );
        // The calls are expected to fail by their timeout, so `allSettled` is needed where `all`
        // would throw.
        await Promise.allSettled(rufe);
      });
      haengt = false;
      expect(await holen(seite, './dienst/lage?0')).toBe('{}');
    });
  } finally {
    await hier.beenden();
  }
});

test('an alarm shows one notice that stays until somebody acts', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse, offlineBereit }) => {
    await offlineBereit();
    await kontext.grantPermissions(['notifications']);
    const pruefstand = await kontext.newCDPSession(seite);
    // The listener is set before `ServiceWorker.enable`, because enabling is what reports the
    // registrations. The list can come empty at first, and once the promise is resolved further
    // reports change nothing.
    const anmeldung = new Promise<string>((fertig) => {
      pruefstand.on('ServiceWorker.workerRegistrationUpdated', ({ registrations: [erste] }) => {
        if (erste) fertig(erste.registrationId);
      });
    });
    await pruefstand.send('ServiceWorker.enable');
    const nachricht = {
      origin: new URL(adresse).origin,
      registrationId: await anmeldung,
      data: '',
    };
    // The same message is delivered twice, yet the expected list below holds a single notice.
    await pruefstand.send('ServiceWorker.deliverPushMessage', nachricht);
    await pruefstand.send('ServiceWorker.deliverPushMessage', nachricht);
    const hinweise = () =>
      seite.evaluate(async () => {
        const { getNotifications } = ServiceWorkerRegistration.prototype;
        const alle = await getNotifications.call(await navigator.serviceWorker.ready);
        return alle.map(({ title, body, requireInteraction }) => [title, body, requireInteraction]);
      });
    await expect
      .poll(hinweise)
      .toEqual([
        ['Drovalin: Alarm', 'Wache oder Person über Bord. Bitte Drovalin sofort öffnen.', true],
      ]);
  });
});

test('a new build takes over as a whole, and stored maps outlive it', async () => {
  await mitAnwendung(
    async ({ seite, offlineBereit, netz }) => {
      // This window has been open since the very first visit.
      await offlineBereit();
      // A window without the whole program would reload by itself.
      await moduleDa(seite);
      await seite.evaluate(async () => {
        await (await caches.open('drovalin-karte')).put('./kachel', new Response('Kiel'));
      });
      // The name of the program's cache comes first because it was created before the one for the
      // map.
      const [alte] = await ablagen(seite);
      await bauAendern({ stimmig: true });
      await seite.evaluate(async () => (await navigator.serviceWorker.ready).update());
      await seite.getByText(NEUE_VERSION).waitFor();
      // The old cache disappears some time after the notice, hence the poll. Two caches are then
      // left: that of the new build and the map.
      await expect.poll(() => ablagen(seite)).not.toContain(alte);
      expect(await ablagen(seite)).toHaveLength(2);
      await netz(false);
      expect(await holen(seite, './icons/icon.svg')).toContain('<!-- neu -->');
      // The search goes through all caches, as the tile does not belong to the build's own.
      const kachel = seite.evaluate(async () => (await caches.match('./kachel'))?.text());
      expect(await kachel).toBe('Kiel');
    },
    { ordner },
  );
});

test('a build that is only half on the server leaves the old one in charge', async () => {
  await mitAnwendung(
    async ({ seite, offlineBereit, netz }) => {
      await offlineBereit();
      await seite.reload();
      // The worker now expects the checksum of the new icon while the folder still serves the old
      // one, so its installation has to fail.
      await bauAendern({ stimmig: false });
      const ausgang = await seite.evaluate(async () => {
        const neue = (await (await navigator.serviceWorker.ready).update()).installing;
        return new Promise((fertig) => {
          // The first change of state decides: a worker that installs becomes `installed`, one
          // that fails becomes `redundant`.
          neue?.addEventListener('statechange', () => fertig(neue.state));
        });
      });
      expect(ausgang).toBe('redundant');
      await netz(false);
      await seite.reload();
      await seite.getByRole('link', { name: 'Programm starten' }).waitFor();
      expect(await holen(seite, './icons/icon.svg')).not.toContain('<!-- neu -->');
    },
    { ordner },
  );
});

test('a window that an update catches before it holds the whole program reloads by itself', () =>
  mitAnwendung(
    async (anwendung) => {
      const { seite } = anwendung;
      await nurErsteSeite(anwendung);
      await gehe(seite, '#/einstellungen/verbrauch');
      await seite.locator('main :is(select, input)').first().waitFor();
      // The wait starts before the update, since the reload comes without any further step of the
      // test.
      const neuGeladen = seite.waitForEvent('load');
      await bauAendern({ stimmig: true });
      await seite.evaluate(async () => (await navigator.serviceWorker.ready).update());
      await neuGeladen;
      expect(seite.url()).toContain('#/einstellungen/verbrauch');
    },
    { ordner },
  ));

test('no update takes away what is typed, unless its user says so', () =>
  mitAnwendung(
    async (anwendung) => {
      const { seite } = anwendung;
      await nurErsteSeite(anwendung);
      await gehe(seite, '#/tiere/neu');
      const name = seite.getByLabel('Name', { exact: true });
      await name.fill('Anna');
      // It counts loads from here on. It is registered after `nurErsteSeite`, whose own page
      // changes would otherwise be counted too.
      const neuGeladen = vi.fn();
      seite.on('load', neuGeladen);
      await bauAendern({ stimmig: true });
      await seite.evaluate(async () => (await navigator.serviceWorker.ready).update());
      await seite.getByText(NEUE_VERSION).waitFor();

      const fragen: string[] = [];
      // The handler reads this variable when a dialog opens, so the test can change the answer
      // between the two presses.
      let antwort: 'dismiss' | 'accept' = 'dismiss';
      seite.on('dialog', (dialog) => {
        fragen.push(dialog.message());
        dialog[antwort]();
      });
      const neuLaden = seite.getByRole('button', { name: 'Jetzt neu laden' });
      await tippen(neuLaden);
      expect(fragen).toEqual([expect.stringContaining('geht verloren, was noch nicht')]);
      // With this part gone from the server and the caches, the page cannot be opened. That would
      // be a reason to reload, but the unsaved name must hold it back.
      await ohneTeil(seite, 'werkstatt');
      await gehe(seite, '#/werkstatt');
      await seite.getByText('Geh dorthin zurück und speichere es zuerst.').waitFor();
      await seite.goBack();
      // Going back must show the form with its text, which a reload in between would have emptied.
      await expect.poll(() => name.inputValue()).toBe('Anna');
      expect(neuGeladen).not.toHaveBeenCalled();

      antwort = 'accept';
      await tippen(neuLaden);
      await expect.poll(() => neuGeladen.mock.calls.length).toBe(1);
      // One question for each press, so neither the missing part nor the update itself has asked.
      expect(fragen).toHaveLength(2);
    },
    { ordner },
  ));

/** The browser never finds time for what the first page did without. */
async function nurErsteSeite({ seite, offlineBereit }: Anwendung): Promise<void> {
  await offlineBereit();
  // An init script affects documents loaded after it, so the page has to be left and entered again
  // below. The replacement accepts callbacks and never runs them.
  await seite.addInitScript(() => {
    globalThis.requestIdleCallback = () => 0;
  });
  await seite.goto('about:blank');
  await seite.goBack();
}

/**
 * The tests read this when they run, not when they are declared, so each passes on the folder that
 * `beforeEach` has just made.
 */
let ordner = '';

beforeEach(async () => {
  ordner = await mkdtemp(join(tmpdir(), 'drovalin-bau-'));
  await cp('dist', ordner, { recursive: true });
});
afterEach(() => rm(ordner, { recursive: true }));

/** Puts another build into the folder: another icon, and a worker that asks for it. */
async function bauAendern({ stimmig }: { stimmig: boolean }): Promise<void> {
  const [icon, worker] = [join(ordner, 'icons/icon.svg'), join(ordner, 'sw.js')];
  const altesIcon = await readFile(icon, 'utf8');
  const neuesIcon = `${altesIcon}<!-- neu -->`;
  const text = await readFile(worker, 'utf8');
  // The worker names the icon by its checksum, so that is swapped along with the version:
  // `2.0.7-abc` would become `2.0.7-neuerbau`.
  const neuerText = text
    .replace(pruefsumme(altesIcon), pruefsumme(neuesIcon))
    .replace(/(2\.0\.\d+-)\w+/, '$1neuerbau');
  // If neither pattern matched, the worker would stay the same and the browser would see no
  // update. This stops the test here instead of in a later wait.
  expect(neuerText).not.toBe(text);
  await writeFile(worker, neuerText);
  // Without this step the checksum in the worker and the icon in the folder disagree.
  if (stimmig) await writeFile(icon, neuesIcon);
}

/** Takes a part of the program away from everywhere, as an update does in time. */
async function ohneTeil(seite: Page, name: string): Promise<void> {
  const dateien = await readdir(join(ordner, 'assets'));
  // The built files carry the name of their part and a hyphen in front, so the prefix finds them
  // whatever follows.
  for (const datei of dateien.filter((d) => d.startsWith(`${name}-`))) {
    await rm(join(ordner, 'assets', datei));
    await seite.evaluate(async (adresse) => {
      for (const ablage of await caches.keys()) {
        await (await caches.open(ablage)).delete(adresse);
      }
    }, `./assets/${datei}`);
  }
  const sitzung = await seite.context().newCDPSession(seite);
  // The browser's own HTTP cache could still supply the removed file, so it is emptied as well.
  await sitzung.send('Network.clearBrowserCache');
}

function pruefsumme(text: string): string {
  // It must have the same form as in the worker's text, or `bauAendern` would find nothing to
  // replace.
  return createHash('sha256').update(text).digest('base64');
}

function ablagen(seite: Page): Promise<string[]> {
  return seite.evaluate(() => caches.keys());
}

function holen(seite: Page, adresse: string): Promise<string> {
  // The request is made inside the page, so it passes through the service worker like one of the
  // application.
  return seite.evaluate(async (a) => (await fetch(a)).text(), adresse);
}
