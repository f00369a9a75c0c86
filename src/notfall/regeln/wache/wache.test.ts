/*
 * Checks the rules of the watch and of the search for a lost vehicle without a device or a page.
 * Fixes and power readings are folded through the pure functions, each result being the input of
 * the next, just as a running watch would see them. Only the button test needs a faked clock; the
 * other times are plain numbers.
 */
import { describe, expect, test, vi } from 'vitest';
import * as Wiederfinden from '../wiederfinden/index.ts';
import * as Wache from './index.ts';

const MITTE = { breite: 54.5, laenge: 10 };
/**
 * Degrees of latitude in one metre, on a sphere of 6371 km radius.
 */
const METER = 1 / 111_195;
/** So many metres north of the centre. */
const fix = (m: number, genauigkeit = 0, zeitMs = 1) => ({
  breite: MITTE.breite + m * METER,
  laenge: MITTE.laenge,
  genauigkeit,
  zeitMs,
});
/**
 * An anchor watch with a radius of 30 m, begun at time 0, after all the given fixes.
 */
const gefahren = (...fixe: ReturnType<typeof fix>[]) =>
  fixe.reduce<Wache.Wachstand>(
    (w, f) => Wache.punkt(w, f).wache ?? w,
    Wache.neu('anker', MITTE, 30, { zeitMs: 0 }),
  );

test('three fixes in a row outside the radius alarm, and the alarm follows the vehicle', () => {
  const [drin, draussen] = [fix(10), fix(84)];
  // The fix inside sets the counter back to 0, so two and two never make three in a row.
  expect(gefahren(draussen, draussen, drin, draussen, draussen).alarm).toBeNull();
  // The third fix raises the alarm and gives it the time 7. The one inside clears the counter but
  // not the alarm, and the last moves it to 200 m and counts 1.
  const w = gefahren(draussen, draussen, fix(84, 0, 7), drin, fix(200, 0, 9));
  expect(w).toMatchObject({ zaehler: 1, alarm: { zeitMs: 7, abstand: 200 } });
  expect(Wache.ausschalten(w)).toMatchObject({ an: false, alarm: null, zaehler: 0 });
});

// Two fixes at 99 m have already counted 2. Then 60 - 25 = 35 lies outside the 30 m and counts, 60
// - 30.1 = 29.9 lies inside and clears, and a doubt of 101 m leaves the 2 alone.
test.each([
  ['60 m with 25 m of doubt', fix(60, 25), 3],
  ['60 m with 30.1 m of doubt', fix(60, 30.1), 0],
  ['500 m with 100 m of doubt', fix(500, 100), 3],
  ['500 m with more doubt than that', fix(500, 101), 2],
])('%s counts as it should', (_, f, zaehler) => {
  expect(gefahren(fix(99), fix(99), f).zaehler).toBe(zaehler);
});

// 9.6 would round to the allowed 10, but the radius is checked before it is rounded.
test.each([
  ['drohne', MITTE, 30, 'Unbekannte Art der Wache.'],
  ['anker', { breite: 54 }, 30, 'Ohne Position kann die Wache nicht starten.'],
  ['anker', MITTE, 9.6, 'Der Radius muss zwischen 10 und 1000 Metern liegen.'],
])('a watch of %s at %o with %d m is refused', (art, ort, radius, text) => {
  expect(() => Wache.neu(art as 'anker', ort, radius)).toThrow(text);
});

test('a second tap that is held for five seconds fires once, and nothing else does', () => {
  vi.useFakeTimers();
  const ausloesen = vi.fn();
  const knopf = Wache.halteSteuerung(() => {}, ausloesen);
  const tippen = (ms: number) => {
    knopf.druecken();
    vi.advanceTimersByTime(ms);
    knopf.loslassen();
  };
  // However long the first press lasts, it only arms; 3 s after the release the button is at rest
  // again.
  tippen(9000);
  vi.advanceTimersByTime(3000);
  expect(knopf.lage()).toBe('ruhe');
  tippen(10);
  // Let go after 4 of the 5 s: the button falls back to rest and must be armed anew.
  tippen(4000);
  expect([knopf.lage(), ausloesen.mock.calls.length]).toEqual(['ruhe', 0]);
  tippen(10);
  // Fires at 5 s while still held; the release at 6 s must not arm it again.
  tippen(6000);
  expect([knopf.lage(), ausloesen.mock.calls.length]).toEqual(['ruhe', 1]);
  vi.useRealTimers();
});

test('lost power and a low battery are reported once, and again after they were back', () => {
  const MIN = 60_000;
  const verlauf = (...lagen: [min: number, angesteckt: boolean, prozent: number | null][]) =>
    lagen.reduce<Wache.Stromstand | null>(
      (stand, [min, angesteckt, prozent]) =>
        Wache.stromPruefen(stand, { angesteckt, prozent }, min * MIN),
      null,
    );
  // Never seen plugged in, so an hour without power is no loss.
  expect(verlauf([0, false, 80], [60, false, 80])?.offenStrom).toBe(false);
  expect(verlauf([0, true, 80], [1, false, 80], [2.9, false, 80])?.offenStrom).toBe(false);
  expect(verlauf([0, true, 80], [1, false, 80], [3, false, 80])?.offenStrom).toBe(true);
  // Power that returns withdraws a message still waiting.
  expect(verlauf([0, true, 80], [1, false, 80], [3, false, 80], [4, true, 80])?.offenStrom).toBe(
    false,
  );
  expect(verlauf([0, false, 30])).toMatchObject({ offenAkku: true, gemeldetAkku: true });
  expect(verlauf([0, false, 30], [1, false, 40])).toMatchObject({ gemeldetAkku: false });
});

test('a track forgets neither its start nor its newest half', () => {
  const weg = Array.from({ length: 601 }, (_, i) => fix(i * 20, 0, i));
  const spur = weg.reduce<Wache.Spurpunkt[]>((s, f) => Wiederfinden.punktDazu(s, f), []);
  // The 601st point exceeds the limit of 600: of the first 300 every second one stays, which makes
  // 150, and the newest 301 stay whole.
  expect(spur).toHaveLength(451);
  expect(spur[0]?.[2]).toBe(0);
  expect(spur.slice(-301).map(([, , ms]) => ms)).toEqual(weg.slice(-301).map((f) => f.zeitMs));
  // 9 m from the last point is less than a step and adds nothing.
  expect(Wiederfinden.punktDazu(spur, fix(600 * 20 + 9))).toHaveLength(451);
});

// 89,500 ms round to 90 seconds, which is already told in minutes: 1.5, rounded to 2.
test.each([
  [89_499, '89 Sekunden'],
  [89_500, '2 Minuten'],
  [89.5 * 60_000, '2 Stunden'],
  [-5, '0 Sekunden'],
])('%d ms are „%s“', (ms, text) => {
  expect(Wiederfinden.alterText(ms)).toBe(text);
});

test.each([
  [null, '–'],
  [999.6, '1000 m'],
  [1000, '1 km'],
  [1050, '1,1 km'],
])('%d m are „%s“', (m, text) => {
  expect(Wache.abstandText(m)).toBe(text);
});

test('the text for the police tells the second', () => {
  // Months count from 0 here, so 10 is November.
  const zeitMs = new Date(2026, 10, 5, 14, 5, 9).getTime();
  expect(Wiederfinden.meldungText({ ...MITTE, zeitMs })).toMatch(
    /^Standort meines Fahrzeugs am 05\.11\.2026, 14:05:09:\n54\.50000, 10\.00000\n/,
  );
});

describe('of two copies of a watch', () => {
  const wache = (seit: number, an: boolean, waechter = 'ge-1') => ({
    ...{ id: 'wache-1', art: 'anker', radius: 50, seit, an, waechter },
  });
  // The copy here counts as changed in every case, so the fifth is decided by the differing
  // `waechter` alone.
  test.each([
    ['the end stays, whoever saves the watch once more', wache(1, false), wache(1, true), true],
    ['an end that comes counts', wache(1, true), wache(1, false), false],
    ['an end is for its own watch and not for the next', wache(2, true), wache(1, false), true],
    ['the next watch follows one that has ended', wache(1, false), wache(2, true), false],
    ['two devices that both watch change nothing', wache(2, true), wache(1, true, 'ge-2'), false],
    ['one that can not be read never wins', wache(1, true), { id: 'wache-1', an: true }, true],
  ])('%s', (_, hier, dort, eigene) => {
    expect(Wache.eigeneGilt(hier, dort, true)).toBe(eigene);
  });
});
