/*
 * Checks that instants become local dates and times, and that identifiers differ and keep a
 * readable prefix.
 */
import { expect, test, vi } from 'vitest';
import { neueId, praefixVon } from './kennung.ts';
import { lokaleDatumZeit, lokalesDatum } from './zeit.ts';

// These hold only where the device is two hours ahead of UTC in July and one in winter.
test.each([
  ['2026-07-14T22:05:00.000Z', '2026-07-15T00:05'],
  ['2026-12-31T23:05:59.999Z', '2027-01-01T00:05'],
  ['2026-03-09T08:05:00.000Z', '2026-03-09T09:05'],
])('the instant %s is %s on this device', (instant, lokal) => {
  expect(lokaleDatumZeit(instant)).toBe(lokal);
  expect(lokalesDatum(instant)).toBe(lokal.slice(0, 10));
});

test('identifiers differ and tell their kind, also without a source of UUIDs', () => {
  const uuid = neueId('vl');
  expect(uuid).toMatch(/^vl-[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  vi.stubGlobal('crypto', {});
  const ersatz = [neueId('vl'), neueId('vl')];
  // Put back before the expectations, since a failing one would end the test here.
  vi.unstubAllGlobals();
  expect(new Set(ersatz).size).toBe(2);
  expect([uuid, ...ersatz].map(praefixVon)).toEqual(['vl-', 'vl-', 'vl-']);
  expect(['ohne', '-vorn'].map(praefixVon)).toEqual([null, null]);
});
