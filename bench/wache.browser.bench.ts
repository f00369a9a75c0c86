/*
 * Plays twelve hours of a watch at anchor second by second on a simulated clock, then lets the
 * boat drift until the alarm. It times the handling of each fix and also checks the timers, the
 * signs of life and how often the watch is saved.
 */
import { expect, test, vi } from 'vitest';
import { imCockpit } from '../src/cockpit/seiten/beispiele/cockpit.ts';
import * as Wache from '../src/notfall/regeln/wache/index.ts';
import { wacheBeenden } from '../src/notfall/seiten/wache/enden.ts';
import { fortsetzen } from '../src/notfall/seiten/wache/lauf.ts';
import { wache } from '../src/notfall/seiten/wache/stand.ts';
import { GRENZEN, median, zeileMelden } from './messen.ts';

const ANKER = { breite: 54.5, laenge: 10 };
const STUNDE = 3600;
const FUENF_MINUTEN_MS = 5 * 60_000;
/** 15 m to every side, the third step away from the first. */
const STREUUNG = [0.00013, 0, -0.00013, 0.00007, -0.00007];

test('twelve hours at anchor, and an alarm after them', async (kontext) => {
  const { id, tuer, gps } = await imCockpit('segelboot-monohull');
  // Answers at once in place of the real call, so only the number and times of the calls matter.
  const lebenszeichen = vi
    .spyOn(tuer, 'wacheLebenSenden')
    .mockImplementation(async () => ({ ok: true, beendet: false }));
  // Only listens: the real method still runs and stores the setting.
  const sichern = vi.spyOn(tuer, 'einstellungAendern');
  const waechter = await tuer.geraetKennung();
  wache.geraetId = waechter;
  const dok = {
    ...Wache.neu('anker', ANKER, 50, { ueberwachen: true }),
    id: Wache.id(id),
    waechter,
  };
  await tuer.einstellungSchreiben(dok);
  fortsetzen(dok);
  const verdeckt = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  const zeiten: number[] = [];
  const zeichen: number[] = [];
  const gesichert: number[] = [];
  // Calls made while the watch was being set up don't belong to the twelve hours.
  lebenszeichen.mockClear();
  sichern.mockClear();

  const fix = (breite: number, laenge: number) => {
    const beginn = performance.now();
    // Only the work done before this call returns is timed, not what it leaves for later.
    gps.fix({ breite, laenge, genauigkeit: 8 });
    zeiten.push(performance.now() - beginn);
  };
  let timer = 0;
  for (let sekunde = 0; sekunde < 12 * STUNDE; sekunde++) {
    // The number of timers after one hour is the yardstick for the end, so timers that pile up
    // fail the test.
    if (sekunde === STUNDE) timer = vi.getTimerCount();
    // The page counts as hidden from second 18,000 up to but not including 21,600.
    verdeckt.mockReturnValue(sekunde >= 5 * STUNDE && sekunde < 6 * STUNDE);
    await sekundeSpaeter();
    const streuung = STREUUNG[sekunde % STREUUNG.length] ?? 0;
    fix(ANKER.breite + streuung, ANKER.laenge - streuung);
    for (const [spion, liste] of [
      [lebenszeichen, zeichen],
      [sichern, gesichert],
    ] as const) {
      // Several calls within one second count as one, at the time of that second.
      if (spion.mock.calls.length > 0) liste.push(Date.now());
      spion.mockClear();
    }
  }
  expect(wache.dok?.alarm).toBeNull();
  expect(vi.getTimerCount()).toBeLessThanOrEqual(timer);
  // An hour of it may be silent, while nobody looks.
  expect(zeichen.length).toBeGreaterThanOrEqual(11 * 12);
  // With fewer than two saves there is no gap, and Math.min of nothing is Infinity, which would
  // pass the check on the shortest gap.
  expect(gesichert.length).toBeGreaterThan(1);
  expect(Math.max(...abstaende(zeichen))).toBeLessThanOrEqual(FUENF_MINUTEN_MS);
  expect(Math.min(...abstaende(gesichert))).toBeGreaterThanOrEqual(FUENF_MINUTEN_MS);
  melden('a fix, twelve hours at anchor');

  // Steps of about 111, 122 and 133 m to the north. There must be no alarm before any of them, and
  // one after the third.
  for (const weg of [0.001, 0.0011, 0.0012]) {
    expect(wache.dok?.alarm).toBeNull();
    await sekundeSpaeter();
    fix(ANKER.breite + weg, ANKER.laenge);
  }
  expect(wache.dok?.alarm).not.toBeNull();
  // Empties the array that fix and melden share, so the second median holds only fixes during the
  // alarm.
  zeiten.length = 0;
  // Each fix lies about 22 m north of the last, so the track keeps growing.
  for (let i = 0; i < 700; i++) {
    await sekundeSpaeter();
    fix(ANKER.breite + 0.002 + i * 0.0002, ANKER.laenge);
  }
  melden('a fix, in an alarm with its longest track');
  await wacheBeenden('hier');

  function melden(was: string): void {
    zeileMelden(kontext, { was, ms: median(zeiten), laeufe: zeiten.length, grenze: GRENZEN.fix });
  }
}, 900_000);

/** Half a day passes in one go, so nothing waits for the real clock: the store answers at once. */
async function sekundeSpaeter(): Promise<void> {
  vi.advanceTimersByTime(1000);
  // Timers set off chains of promises, and each await lets them go one step further. A chain of
  // more than 20 steps would reach into the next second.
  for (let i = 0; i < 20; i++) await null;
}

/**
 * Three times give two gaps: 0, 300 and 650 become 300 and 350. Because of the slice, index i
 * points to the time before.
 */
function abstaende(zeiten: readonly number[]): number[] {
  return zeiten.slice(1).map((zeit, i) => zeit - (zeiten[i] ?? 0));
}
