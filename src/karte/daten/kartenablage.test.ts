/*
 * Tests fetching, counting, reading and deleting of tiles against a cache made of a `Map` and a
 * server that answers from a string of letters. `aufbau` sets one worker and no pause, so the
 * answers meet the tiles in order; the timing test overrides both.
 */
import { expect, test, vi } from 'vitest';
import { type Kachel, urlVon } from '../regeln/karte/index.ts';
import { type Ablageoptionen, Kartenablage } from './kartenablage.ts';

const reihe = (anzahl: number, mehr: Partial<Kachel> = {}) =>
  Array.from({ length: anzahl }, (_, x) => ({ z: 9, x, y: 1, ...mehr }));

/** The server answers by the letters of `antworten`: tile, 404, empty body, no answer. */
function aufbau(antworten = '', optionen: Ablageoptionen = {}) {
  const cache = new Map<unknown, Response>();
  const offen = [...antworten];
  const hole = vi.fn(async () => {
    // Once the letters are used up, each further request gets a tile. Its body `bild` has 4 bytes,
    // hence 8 for two new tiles.
    const art = offen.shift() ?? 'k';
    if (art === 'x') throw new Error('offline');
    return new Response(art === 'l' ? '' : 'bild', { status: art === '4' ? 404 : 200 });
  });
  const oeffnen = async () => ({
    // A body can be read only once, so the stored answer is cloned for each reader.
    match: async (url: unknown) => cache.get(url)?.clone(),
    put: async (url: unknown, antwort: Response) => void cache.set(url, antwort),
    delete: async (url: unknown) => cache.delete(url),
  });
  const ablage = new Kartenablage({ oeffnen, hole, pauseMs: 0, parallel: 1, ...optionen });
  return { ablage, hole, cache };
}

test('fetches only what is missing, and deletes by key', async () => {
  const { ablage, hole } = aufbau();
  await ablage.holen([...reihe(1), ...reihe(1, { ebene: 'see' })]);
  expect(await ablage.holen(reihe(3))).toMatchObject({ ok: true, neu: 2, schon: 1, bytes: 8 });
  expect(hole).toHaveBeenCalledTimes(4);
  // `9/7/1` was never stored and `unsinn` gives no address, so neither counts as deleted.
  expect(await ablage.loeschen(['9/0/1', 'see/9/0/1', '9/7/1', 'unsinn'])).toBe(2);
  expect(await ablage.vorhanden(['9/0/1', '9/1/1'])).toBe(1);
  expect(await (await ablage.blob(urlVon({ z: 9, x: 1, y: 1 })))?.text()).toBe('bild');
});

// Four failures and then a tile, twice over, never reach five in a row, so the fetch goes on to
// the end. In the second case the fifth failure in a row ends it after 6 of 10 tiles. For sea
// marks a 404 is no failure.
test.each([
  ['4lx4k4lx4k', {}, { ok: true, neu: 2, fehler: 8, grund: expect.stringMatching(/^8 von 10 /) }],
  [
    'k4lx4l',
    {},
    { ok: false, urls: ['9/0/1'], fehler: 5, grund: expect.stringMatching(/kein Netz/) },
  ],
  ['444444444k', { ebene: 'see' as const }, { ok: true, fehler: 0, urls: ['see/9/9/1'] }],
])('answers %s for tiles %o', async (antworten, art, erwartet) => {
  const { ablage, hole, cache } = aufbau(antworten);
  const abruf = await ablage.holen(reihe(10, art));
  expect(abruf).toMatchObject(erwartet);
  expect(hole).toHaveBeenCalledTimes(antworten.length);
  expect(cache.size).toBe(abruf.urls.length);
});

test('asks for two tiles at once and pauses after each, also with a second fetch', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'], now: 0 });
  const zeiten: number[] = [];
  const hole = async () => {
    zeiten.push(Date.now());
    return new Response(null, { status: 404 });
  };
  // `parallel: 0` falls back to the default. The first fetch asks at 0 and 250 ms and pauses until
  // 500; only then does the second begin.
  const { ablage } = aufbau('', { hole, parallel: 0, pauseMs: 250 });
  const beide = Promise.all([4, 2].map((n) => ablage.holen(reihe(n, { ebene: 'see' }))));
  await vi.advanceTimersByTimeAsync(1000);
  await beide;
  vi.useRealTimers();
  expect(zeiten).toEqual([0, 0, 250, 250, 500, 500]);
});

test('stops when asked, whatever the display does, and refuses more than 300', async () => {
  const { ablage, hole } = aufbau();
  // The progress callback throws each time, and the fetch must still run until `abbrechen` stops
  // it after two requests.
  const abruf = await ablage.holen(reihe(300), {
    abbrechen: () => hole.mock.calls.length === 2,
    fortschritt: () => expect.unreachable(),
  });
  expect(abruf).toMatchObject({ ok: true, abgebrochen: true, neu: 2 });
  expect((await ablage.holen(reihe(301))).grund).toBe('Das sind mehr als 300 Kacheln auf einmal.');
});

test('a device without a cache says so and has nothing', async () => {
  const ablage = new Kartenablage();
  expect(await ablage.holen(reihe(1))).toMatchObject({
    ok: false,
    grund: 'Dieses Gerät kann keine Karten im Gerät ablegen.',
  });
  expect([await ablage.blob('a'), await ablage.loeschen(['9/0/1'])]).toEqual([null, 0]);
});
