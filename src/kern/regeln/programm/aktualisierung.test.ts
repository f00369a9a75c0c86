/*
 * Checks how versions are compared and when an answer about the newest app version is accepted.
 * `lesen` gets the permitted start of the address as an argument, so the tests don't depend on the
 * settings of the build.
 */
import { expect, test } from 'vitest';
import { istLinkAnfang, lesen, vergleichen } from './aktualisierung.ts';

const ANFANG = 'https://drovalin.example/';
const APK = `${ANFANG}drovalin.apk`;

// The parts are compared as numbers: as text, 2.0.10 would come before 2.0.9. An unreadable
// version gives 0, the same as equal, so it never counts as older or newer.
test.each([
  ['2.0.9', '2.0.10', -1],
  ['10.0.0', '9.9.9', 1],
  [' 2.0.151 ', '2.0.151', 0],
  ['2.0', '3.0.0', 0],
  ['2.0.1b', '3.0.0', 0],
  [null, '3.0.0', 0],
])('version %j against %j gives %j', (a, b, erwartet) => {
  expect(vergleichen(a, b)).toBe(erwartet);
});

test('reads what the site answers, as a record or as JSON text', () => {
  const inhalt = { version: ' 2.0.152 ', apk: ` ${APK} `, mehr: 1 };
  const erwartet = { version: '2.0.152', apk: APK };
  expect(lesen({ status: 200, daten: inhalt }, ANFANG)).toEqual(erwartet);
  expect(lesen({ daten: JSON.stringify(inhalt) }, ANFANG)).toEqual(erwartet);
});

test.each([
  ['no answer', undefined],
  ['a missing file', { status: 404, daten: { version: '2.0.152', apk: APK } }],
  ['a page instead of JSON', { status: 200, daten: '<html>' }],
  ['a version of two numbers', { daten: { version: '2.1', apk: APK } }],
  ['a package on another site', { daten: { version: '2.0.152', apk: 'https://x.example/a.apk' } }],
  ['an address with a blank', { daten: { version: '2.0.152', apk: `${ANFANG}a b.apk` } }],
])('%s is worth nothing', (_was, antwort) => {
  expect(lesen(antwort, ANFANG)).toBeNull();
});

test('only an https address that ends in a slash holds packages to one site', () => {
  expect([ANFANG, `${ANFANG}apps/`].every(istLinkAnfang)).toBe(true);
  const offen = ['', 'https://', 'https://drovalin.example', 'http://drovalin.example/', '/'];
  expect(offen.filter(istLinkAnfang)).toEqual([]);
  // Each package address begins with its own prefix, so `startsWith` holds and only the check of
  // the prefix itself can refuse it. Without the closing slash, `a.apk` would merely lengthen the
  // host name.
  for (const anfang of offen) {
    expect(lesen({ daten: { version: '2.0.152', apk: `${anfang}a.apk` } }, anfang)).toBeNull();
  }
});
