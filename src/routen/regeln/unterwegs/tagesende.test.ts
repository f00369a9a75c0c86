/*
 * Keeps the visits of one day fixed and varies its entries, to see when a later arrival makes the
 * end of the day unknown.
 */
import { expect, test } from 'vitest';
import { tagesendeOrt } from './tagesende.ts';

const LABOE = { breite: 54.4, laenge: 10.22 };
/** Another berth in the same harbour. */
const STEG = { breite: 54.402, laenge: 10.222 };
/**
 * More than 20 km from the harbour, whereas the other berth is some 300 m away and within
 * `HAFEN_KM`.
 */
const DAMP = { breite: 54.58, laenge: 10.02 };
const UNBEKANNT = { breite: null, laenge: null };

function halt(zeit: string, wo: typeof LABOE | typeof UNBEKANNT, artName = 'Anlegen') {
  return { artName, zeit, ausgeblendet: false, ...wo };
}

const MITTAGS = halt('12:00', LABOE);

test.each([
  ['stays', [MITTAGS], 'laboe'],
  ['goes on to a place that nobody has named', [MITTAGS, halt('18:00', DAMP)], null],
  ['goes out and comes back', [MITTAGS, halt('18:00', DAMP), halt('21:00', STEG)], 'laboe'],
  ['takes another berth', [MITTAGS, halt('18:00', STEG)], 'laboe'],
  ['notes something elsewhere', [MITTAGS, halt('18:00', DAMP, 'Notiz')], 'laboe'],
  ['goes on without a position', [MITTAGS, halt('18:00', UNBEKANNT)], 'laboe'],
  ['hides the second arrival', [MITTAGS, { ...halt('18:00', DAMP), ausgeblendet: true }], 'laboe'],
])('the end of a day on which one has visited a harbour at noon and %s', (_, eintraege, ort) => {
  // Out of order on purpose: the latest visit has no place, so the one at 12:00 counts, and its
  // time leads to the entry `MITTAGS`.
  const besuche = [
    { zeit: '12:00', ortId: 'laboe' },
    { zeit: '09:00', ortId: 'kiel' },
    { zeit: '13:00', ortId: null },
  ];
  expect(tagesendeOrt(besuche, eintraege)).toBe(ort);
});
