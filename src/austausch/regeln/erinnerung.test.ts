/*
 * Checks when a backup reminder is due, from the last backup, the interval in days and whether
 * data exists, against a fixed today.
 */
import { expect, test } from 'vitest';
import { erinnerung } from './erinnerung.ts';

test.each([
  ['nothing to lose', { hatDaten: false }, { faellig: false }],
  ['reminders switched off', { erinnerungTage: 0 }, { faellig: false }],
  ['never a backup', {}, { faellig: true, grund: 'nie' }],
  ['29 days', { letzte: '2026-05-17T21:59:00Z' }, { faellig: false, tage: 29 }],
  ['30 days', { letzte: '2026-05-16T21:59:00Z' }, { faellig: true, grund: 'alt', tage: 30 }],
  // Just past midnight in the device's zone, where it is still the day before in universal time.
  ['late in the evening', { letzte: '2026-05-16T22:01:00Z' }, { faellig: false, tage: 29 }],
  ['a clock that was set back', { letzte: '2027-01-01T00:00:00Z' }, { faellig: false, tage: -200 }],
])('the reminder of the next backup after %s', (_, info, ergebnis) => {
  // A case overrides only what it names. Days are counted by local calendar date: 21:59 UTC on 16
  // May is still the 16th, 30 days before 15 June.
  const standard = { letzte: null, erinnerungTage: 30, hatDaten: true };
  expect(erinnerung({ ...standard, ...info }, '2026-06-15')).toEqual(ergebnis);
});
