/*
 * Holds the table of settings documents and the patterns built from it to the same answer for
 * sample identifiers.
 */
import { expect, test } from 'vitest';
import { EINSTELLUNG_ANFAENGE, EINSTELLUNG_ID, GPS_DOKUMENT } from './abgleich.ts';
import { verbleibVon } from './dokumente.ts';

// `geraete` gets null although it begins with `geraet`: a name without a final hyphen must match
// whole.
test.each([
  ['geraet', 'hier'],
  ['leihpapiere-fz-1', 'hier'],
  ['wechselpunkte-ro-1', 'geraete'],
  ['kartenwahl', 'geraete'],
  ['kartenwahl-ak-1', 'geraete'],
  ['karte-ak-1', 'sicherung'],
  ['motorlaeufe', 'teile'],
  ['teil-motorlaeufe:laeufe:l-1', 'geraete'],
  ['gpsspur-ak-1', 'spuren'],
  ['gpsqualitaet', null],
  ['geraete', null],
])('the document %s goes: %s', (id, verbleib) => {
  expect(verbleibVon(id)).toBe(verbleib);
  expect(EINSTELLUNG_ID.test(id)).toBe(verbleib === 'geraete');
  expect(GPS_DOKUMENT.test(id)).toBe(verbleib === 'spuren');
});

test('no synchronised document lies in two of the ranges that a run reads', () => {
  for (const anfang of EINSTELLUNG_ANFAENGE) {
    // Were `kartenwahl-` listed beside `kartenwahl`, it would find both and fail; `anfaengeVon`
    // keeps only the shorter.
    expect(EINSTELLUNG_ANFAENGE.filter((anderer) => anfang.startsWith(anderer))).toEqual([anfang]);
  }
});
