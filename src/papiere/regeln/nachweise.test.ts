/*
 * Pins down how expiry is judged, which fields a proof shows and what the table of suggestions
 * promises. The dates of today are passed in as text, so the results do not depend on the clock.
 */
import { expect, test } from 'vitest';
import { felderFuer, gueltigBisZum, status } from './nachweise.ts';
import { alle, finde } from './nachweisVorschlaege/index.ts';

// The edges count: the last day itself is still "bald", as are 30 days, while 31 are "gueltig". A
// date without leading zeros is unknown, and "nein" outweighs a date long past.
test.each([
  ['ja', '2026-02-28', { status: 'abgelaufen', tage: -1 }],
  ['ja', '2026-03-01', { status: 'bald', tage: 0 }],
  [true, '2026-03-31', { status: 'bald', tage: 30 }],
  ['ja', '2026-04-01', { status: 'gueltig', tage: 31 }],
  ['ja', '2026-3-1', { status: 'unbekannt' }],
  ['ja', null, { status: 'unbekannt' }],
  ['nein', '2020-01-01', { status: 'unbefristet' }],
])('expiry %s with the date %s on the first of March', (hatAblauf, gueltigBis, erwartet) => {
  expect(status({ hatAblauf }, { gueltigBis }, '2026-03-01')).toEqual(erwartet);
});

test.each([
  ['ja', '2026-08-10', true],
  ['ja', '2026-08-09', false],
  ['ja', null, null],
  ['nein', '2020-01-01', true],
])('expiry %s with the date %s holds up to the tenth of August: %s', (hatAblauf, bis, erwartet) => {
  // toBe keeps null, for a missing date, apart from false.
  expect(gueltigBisZum({ hatAblauf }, { gueltigBis: bis }, '2026-08-10')).toBe(erwartet);
});

test('a proof has the common fields that its kind keeps, the own rows and the note', () => {
  const felder = felderFuer({
    ohne: ['klassen', 'notiz'],
    gemeinsam: { nummer: { label: '', papier: '5' }, aussteller: { label: 'Behörde' } },
    felder: [
      { key: 'z2', label: 'Masse', typ: 'zahl', papier: 'G' },
      null,
      { key: 'z1', label: 'Ort' },
    ],
  });
  // Own rows keep their given order, z2 before z1, an empty label falls back to the default, and
  // the note stays although ohne names it.
  expect(felder).toEqual([
    { key: 'nummer', label: 'Nummer', typ: 'text', papier: '5' },
    { key: 'aussteller', label: 'Behörde', typ: 'text' },
    { key: 'ausgestelltAm', label: 'Ausgestellt am', typ: 'datum' },
    { key: 'z2', label: 'Masse', typ: 'zahl', zusatz: true, papier: 'G' },
    { key: 'z1', label: 'Ort', typ: 'text', zusatz: true },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ]);
});

test('every suggestion has an identifier of its own, a short note and an honest check date', () => {
  // Nine for persons, two for animals, seven for vehicles; a new suggestion has to raise this
  // number.
  expect(new Set(alle().map(({ id }) => id)).size).toBe(18);
  for (const { id, land, hinweis, quelle, geprueftAm } of alle()) {
    expect(id.slice(0, 2)).toBe(land);
    expect(hinweis).toMatch(/^.{60,270}$/);
    // Without a source this expects null, otherwise the date.
    expect(geprueftAm).toBe(quelle && '2026-11-03');
  }
});

test('changing a suggestion that was handed out leaves the table alone', () => {
  finde('DE_FZV_ZB_I')?.felder.pop();
  for (const vorschlag of alle()) vorschlag.felder.length = 0;
  // Were the table itself handed out, its rows would be gone by now.
  expect(finde('DE_FZV_ZB_I')?.felder.at(-1)).toMatchObject({ key: 'z23', papier: '22' });
});
