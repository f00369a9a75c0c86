/*
 * Checks the screen lock and the full screen where the platform answers late, refuses, takes the
 * lock back or has none. `geraet` gives `erzeugen` a document and a wake lock that the test
 * controls, and counts the locks still held, so that one left behind shows up beside a wrong
 * status. The lock is answered through promises, so its state is read with `stand`, which waits
 * first; the full screen is read at once.
 */
import { expect, test, vi } from 'vitest';
import { erzeugen } from './bildschirm.ts';
import { vollbildErzeugen } from './vollbild.ts';

/**
 * A timer runs after all promise callbacks that are due, so a second request that follows an
 * outdated answer is settled too.
 */
const beantwortet = () => new Promise((weiter) => setTimeout(weiter));

function geraet() {
  const gehalten = new Set<EventTarget>();
  const document = Object.assign(new EventTarget(), { visibilityState: 'visible' });
  const request = vi.fn(async () => {
    const sperre = Object.assign(new EventTarget(), {
      release: async (): Promise<boolean> => gehalten.delete(sperre),
    });
    gehalten.add(sperre);
    return sperre;
  });
  const bildschirm = erzeugen({ navigator: { wakeLock: { request } }, document });
  return {
    bildschirm,
    request,
    stand: () => beantwortet().then(() => [bildschirm.status(), gehalten.size]),
    // The state is set before the event, because `anfragen` reads it there. The locks are released
    // first, or the return would find one still held and ask for none.
    sichtbar(ja: boolean) {
      document.visibilityState = ja ? 'visible' : 'hidden';
      for (const sperre of gehalten) sperre.dispatchEvent(new Event('release'));
      gehalten.clear();
      document.dispatchEvent(new Event('visibilitychange'));
    },
  };
}

test.each([
  [
    ['an', 'an'],
    ['wach', 1],
  ],
  [
    ['an', 'aus'],
    ['aus', 0],
  ],
  [
    ['an', 'aus', 'an', 'aus', 'an'],
    ['wach', 1],
  ],
] as const)('%j before the platform answers', async (schritte, erwartet) => {
  // All steps run while the first request is open. In the longest case its answer belongs to
  // attempt 0 while the count is at 2: that lock is given back and a new one asked for, which
  // leaves one.
  const { bildschirm, stand } = geraet();
  for (const schritt of schritte) bildschirm[schritt]();
  expect(await stand()).toEqual(erwartet);
});

test('a lock that was refused or lost is asked for again on the return to the foreground', async () => {
  const { bildschirm, request, stand, sichtbar } = geraet();
  request.mockRejectedValueOnce(new Error('low battery'));
  bildschirm.an();
  expect(await stand()).toEqual(['abgelehnt', 0]);
  // The first round follows a refusal, the second the loss of a lock that was held. Going to the
  // background clears the refusal, hence `wartet`.
  for (const _ of [1, 2]) {
    sichtbar(false);
    expect(await stand()).toEqual(['wartet', 0]);
    sichtbar(true);
    expect(await stand()).toEqual(['wach', 1]);
  }
});

test('a platform without the lock says so', () => {
  const bildschirm = erzeugen({});
  bildschirm.an();
  expect([bildschirm.moeglich(), bildschirm.status()]).toEqual([false, 'nicht-moeglich']);
});

test.each([true, false])('the full screen is left as the user had it (%s)', (vorher) => {
  const document = {
    fullscreenElement: vorher || null,
    documentElement: {
      requestFullscreen: (): unknown => Object.assign(document, { fullscreenElement: true }),
    },
    exitFullscreen: (): unknown => Object.assign(document, { fullscreenElement: null }),
  };
  const vollbild = vollbildErzeugen({ document });
  vollbild.an();
  expect(vollbild.aktiv()).toBe(true);
  vollbild.aus();
  expect(vollbild.aktiv()).toBe(vorher);
});

test('the shell hides its bars, and shows them again once', () => {
  const leisten = { verbergen: vi.fn().mockRejectedValue(new Error('no')), zeigen: vi.fn() };
  const vollbild = vollbildErzeugen({ systemleisten: () => leisten });
  // The first `aus` has nothing to undo and the last nothing more, so one call of each is left,
  // although hiding was refused.
  for (const schritt of ['aus', 'an', 'aus', 'aus'] as const) vollbild[schritt]();
  expect([leisten.verbergen.mock.calls.length, leisten.zeigen.mock.calls.length]).toEqual([1, 1]);
});
