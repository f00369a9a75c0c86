/*
 * Fills all six places of a stubbed `fetch` with calls that end only by abort, then checks that
 * one more call ends the oldest and gets its answer.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { kontoAnfrageStandard } from './anfrage.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('an alarm does not wait behind calls that a hanging service leaves without an answer', async () => {
  // Only the clock that dates the open calls is faked; promises and real timers run on.
  vi.useFakeTimers({ toFake: ['Date'] });
  let offen = 0;
  vi.stubGlobal('fetch', (adresse: string, { signal }: RequestInit) => {
    // A seventh request waits for a connection, as in a browser.
    if (adresse.includes('alarm') && offen < 6) return Promise.resolve(Response.json({ ok: 1 }));
    offen++;
    return new Promise((_, ablehnen) => {
      signal?.addEventListener('abort', () => {
        offen--;
        ablehnen(signal.reason);
      });
    });
  });
  const rufe = Array.from({ length: 6 }, (_, i) =>
    kontoAnfrageStandard(`https://dienst.example/lage/${i}`, 'GET', '').catch(String),
  );
  // Ten seconds exceed the five after which the oldest call may be aborted.
  vi.advanceTimersByTime(10_000);
  await expect(
    kontoAnfrageStandard('https://dienst.example/alarm/senden', 'POST', '', {}),
  ).resolves.toEqual({ ok: 1 });
  await expect(rufe[0]).resolves.toContain('TimeoutError');
});
