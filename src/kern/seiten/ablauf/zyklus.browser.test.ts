/*
 * Drives the queue of page builds through a small table of routes and reads the outcome from one
 * root element that the tests share. A slow route parks its resolver in `langsame`, so a test
 * decides when that build ends and can make builds overlap. The tests set `location.hash`, call
 * `zeige` or `autoSeiteErneuern`, and then look at the heading, the message, a field or the
 * identity of `main`. The build counters of the cycle live in its module and run on from test to
 * test, so only their order matters here.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Daten } from '../../daten/daten.ts';
import { MemorySpeicher } from '../../daten/speicher/index.ts';
import { kontoFeld } from '../felder/index.ts';
import { h } from '../h.ts';
import { seite } from '../rahmen.ts';
import { weg, wegeSetzen } from '../wegweiser.ts';
import { datenSetzen, melden, wurzelSetzen } from '../zustand.ts';
import { eingabenBeobachten } from './eingabe.ts';
import { tippzielHalten } from './tippziel.ts';
import { autoSeiteErneuern, beimVerlassen, zeige } from './zyklus.ts';

const wurzel = h('div', { id: 'app' });
const ueberschrift = () => wurzel.querySelector('h1')?.textContent;
/** The builds of the slow page that have begun; each ends when it is called. */
let langsame: (() => void)[] = [];

beforeEach(() => {
  langsame = [];
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
  datenSetzen(new Daten(new MemorySpeicher()));
  const einfach = (titel: string) => () => seite(titel, h('h1', { text: titel }));
  wegeSetzen([
    weg('', einfach('Start')),
    weg('schnell', einfach('Schnell')),
    weg('langsam', async () => {
      await new Promise<void>((fertig) => langsame.push(fertig));
      einfach('Langsam')();
    }),
    weg('feld', async () => {
      await new Promise<void>((fertig) => langsame.push(fertig));
      seite('Feld', kontoFeld('wort', 'Wort', 'password').feld);
    }),
    weg('kaputt', () => {
      throw new Error('Kein Platz mehr.');
    }),
    weg('aktivitaet/:id', einfach('Cockpit')),
    weg('formular', () =>
      seite('Formular', [
        h('h1', { text: 'Formular' }),
        h('form', null, h('button', { type: 'button' })),
      ]),
    ),
  ]);
});

// Three tests fake the clock. Left in place, it would stall the plain `setTimeout` waits of the
// tests that follow.
afterEach(() => {
  vi.useRealTimers();
  location.hash = '';
});

test('a slow older page never replaces a newer one', async () => {
  location.hash = '#/langsam';
  const erste = zeige();
  // A build reads the address when its turn comes, not when it is queued. The slow one must have
  // begun before the hash changes, or both would build „Schnell“.
  await expect.poll(() => langsame).toHaveLength(1);
  location.hash = '#/schnell';
  const zweite = zeige();
  // One turn of the event loop gives the second build the chance to overtake, which the queue has
  // to deny it.
  await new Promise((weiter) => setTimeout(weiter));
  langsame[0]?.();
  await Promise.all([erste, zweite]);
  expect(ueberschrift()).toBe('Schnell');
});

test('patience counts from the start of a build, and a late page alone is not built again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  location.hash = '#/langsam';
  const bauten = [zeige(), zeige(), zeige()];
  // The builds run from 0 to 20 s, 20 to 40 s and 40 to 71 s. If patience counted from the call,
  // it would end for the second at 30 s, and the third would already have begun at the 40 s check.
  // The third does outlast its 30 s, but no newer build has ended by then, so nothing is drawn
  // again.
  for (const [nr, dauer] of [20_000, 20_000, 31_000].entries()) {
    await vi.advanceTimersByTimeAsync(dauer);
    expect(langsame).toHaveLength(nr + 1);
    langsame[nr]?.();
  }
  await Promise.all(bauten);
  // A rebuild would be queued without anyone waiting for it, so it gets time to begin before the
  // builds are counted.
  await vi.advanceTimersByTimeAsync(1000);
  expect(langsame).toHaveLength(3);
});

test('two late pages in a row do not build each other again for ever', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  location.hash = '#/langsam';
  const bauten = [zeige(), zeige()];
  // The first build loses its hold at 30 s, the second begins, and the first ends at 31 s while
  // the second is still under way. The second ends at 62 s, late as well. Neither finds a newer
  // build that has ended, so the count stays at two.
  for (const nr of [0, 1]) {
    await vi.advanceTimersByTimeAsync(31_000);
    langsame[nr]?.();
  }
  await Promise.all(bauten);
  await vi.advanceTimersByTimeAsync(1000);
  expect(langsame).toHaveLength(2);
});

test('a failed page says why, and the next one is built as ever', async () => {
  location.hash = '#/kaputt';
  // The error page is drawn and the error still reaches the caller. The queue itself swallows it,
  // or the next `zeige` would never get its turn.
  await expect(zeige()).rejects.toThrow();
  expect(wurzel.querySelector('main')?.textContent).toContain('Kein Platz mehr.');
  location.hash = '#/schnell';
  await zeige();
  expect(ueberschrift()).toBe('Schnell');
});

test('a page that hangs holds the others for 30 seconds at most, and cannot come back over them', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  location.hash = '#/langsam';
  const haengt = zeige();
  await expect.poll(() => langsame).toHaveLength(1);
  location.hash = '#/schnell';
  const naechste = zeige();
  // Exactly the patience of the queue: the hanging build keeps running, but the next one may
  // start.
  await vi.advanceTimersByTimeAsync(30_000);
  await naechste;
  expect(ueberschrift()).toBe('Schnell');
  langsame[0]?.();
  await haengt;
  // The late build does draw over the newer page for a moment. On ending it sees that a later
  // number has already ended and queues a build for the current address, which brings „Schnell“
  // back.
  expect(ueberschrift()).toBe('Langsam');
  await expect.poll(() => ueberschrift()).toBe('Schnell');
});

test('what a page holds is released before the next one is drawn, also after a failure', async () => {
  location.hash = '#/schnell';
  await zeige();
  const beimFreigeben: unknown[] = [];
  const gemeldet = vi.spyOn(window, 'reportError').mockImplementation(() => {});
  // The release that throws is registered first, to show that the one behind it still runs.
  beimVerlassen(() => {
    throw new Error('klemmt');
  });
  beimVerlassen(() => beimFreigeben.push(ueberschrift()));
  location.hash = '#/';
  await zeige();
  await zeige();
  // The old heading proves that the release came before the new page was drawn. A single entry
  // after two builds proves that the list is emptied when it is worked off.
  expect(beimFreigeben).toEqual(['Schnell']);
  expect(gemeldet).toHaveBeenCalledOnce();
});

test('new data leaves a page where it was scrolled to, and one just opened at its top', async () => {
  // Without this height the window could not scroll to 500. The root outlives the test, so the
  // style is taken back at the end.
  wurzel.style.minHeight = '3000px';
  location.hash = '#/schnell';
  await zeige();
  scrollTo(0, 500);
  await autoSeiteErneuern();
  expect(scrollY).toBe(500);
  location.hash = '#/';
  // Not awaited on purpose: the renewal has to wait for this page before it notes the scroll
  // position, or it would carry the 500 of the old page over to the new one.
  zeige();
  await autoSeiteErneuern();
  expect(scrollY).toBe(0);
  wurzel.style.minHeight = '';
});

test('new data leaves the message of the last action, and the next page drops it', async () => {
  const meldung = () => wurzel.querySelector('.meldung')?.textContent;
  location.hash = '#/schnell';
  melden('Der Code ist ABCDE.');
  await zeige();
  // Twice, because each renewal has to read the message from the page and hand it on again before
  // it builds.
  await autoSeiteErneuern();
  await autoSeiteErneuern();
  expect(meldung()).toBe('Der Code ist ABCDE.');
  await zeige();
  expect(meldung()).toBeUndefined();
});

test('what is typed while new data builds the page anew stands in the new field, once', async () => {
  const feld = () => wurzel.querySelector('input');
  // Starts a build, types into the old field while that build is parked, then lets it end. Taking
  // the resolver out with `pop` empties the list, so that the next call can wait for a length of
  // one again.
  const gebaut = async (schritt: () => Promise<void>, eingabe?: string) => {
    const bau = schritt();
    await expect.poll(() => langsame).toHaveLength(1);
    const alt = feld();
    if (alt && eingabe) alt.value = eingabe;
    langsame.pop()?.();
    await bau;
    expect(feld()).not.toBe(alt);
    return feld()?.value;
  };
  location.hash = '#/feld';
  await gebaut(zeige);
  expect(await gebaut(autoSeiteErneuern, 'Sturmvogel')).toBe('Sturmvogel');
  // An ordinary build does not take the text over: only a renewal holds the fields.
  expect(await gebaut(zeige)).toBe('');
});

test('new data waits for the tap that is under way', async () => {
  tippzielHalten();
  location.hash = '#/formular';
  await zeige();
  const knopf = wurzel.querySelector('button');
  knopf?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  const erneuert = autoSeiteErneuern();
  // Long enough for a renewal that ignored the pressed button to have replaced it.
  await new Promise((weiter) => setTimeout(weiter, 100));
  expect(knopf?.isConnected).toBe(true);
  dispatchEvent(new PointerEvent('pointercancel'));
  await erneuert;
  expect(knopf?.isConnected).toBe(false);
});

test('new data rebuilds a page in place, but neither a cockpit nor a form being filled in', async () => {
  eingabenBeobachten();
  // Tells a rebuild by identity: a page built anew has another `main` element, even when its
  // content is the same. `vorher` acts on the finished page, just before new data arrives.
  const neuGebaut = async (adresse: string, vorher = () => {}) => {
    location.hash = adresse;
    await zeige();
    vorher();
    const alt = wurzel.querySelector('main');
    await autoSeiteErneuern();
    return alt !== wurzel.querySelector('main');
  };
  expect(await neuGebaut('#/schnell')).toBe(true);
  expect(await neuGebaut('#/aktivitaet/ak-1')).toBe(false);
  expect(await neuGebaut('#/notfunk')).toBe(false);
  expect(await neuGebaut('#/formular')).toBe(true);
  const amWerk = () => wurzel.querySelector('button')?.setAttribute('aria-busy', 'true');
  expect(await neuGebaut('#/formular', amWerk)).toBe(false);
  // A row removed by a button is input like a typed text.
  expect(await neuGebaut('#/formular', () => wurzel.querySelector('button')?.click())).toBe(false);
});
