/*
 * Exercises the table of kinds with one user-made kind, from key lines through registering to
 * recognition, and the reading of amounts. `ARTEN` is shared module state, so the kind is deleted
 * after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { blatt } from '../beispiele/blatt.ts';
import { ARTEN, artIds, eigeneArtRegistrieren, schluesselAus } from './artentabelle.ts';
import { artErkennen } from './erkennung.ts';
import { betragZahl } from './zahlen.ts';

const ID = 'EIGEN_1';
const ANGELSCHEIN = { id: ID, name: 'Angelschein', gehoertZu: 'person', angaben: [] } as const;

afterEach(() => {
  delete ARTEN[ID];
});

test('an own kind is recognised by one of its lines, however its blanks were read', () => {
  // Only the first line qualifies as a key: 12 digits are too large a share of the second, and
  // „kurz“ has fewer than 8 letters.
  const seite = blatt('Fischereischein (Land) Nord\nNr. 123456789012 Abcdefgh\nkurz');
  const schluessel = schluesselAus(seite);
  expect(schluessel).toEqual(['fischereischein (land) nord']);
  expect(eigeneArtRegistrieren({ ...ANGELSCHEIN, schluessel })).toBe('neu');
  const erkannt = (text: string) => artErkennen(blatt(text)).some(({ artId }) => artId === ID);
  expect(erkannt('oben\nFischereischein(Land)  Nord unten')).toBe(true);
  expect(erkannt('Fischereischein')).toBe(false);
});

test('a kind that is registered again keeps its place', () => {
  eigeneArtRegistrieren({ ...ANGELSCHEIN, schluessel: [] });
  const reihenfolge = artIds();
  expect(eigeneArtRegistrieren({ ...ANGELSCHEIN, name: 'Neu', schluessel: [] })).toBe('ersetzt');
  expect(artIds()).toEqual(reihenfolge);
  // A missing name is refused before the table is touched, so „Neu“ survives.
  expect(eigeneArtRegistrieren({ ...ANGELSCHEIN, name: '', schluessel: [] })).toBeNull();
  expect(ARTEN[ID]?.name).toBe('Neu');
});

// A date and a bare count yield null, not an empty list.
test.each([
  ['Summe 1.234,56 EUR', [1234.56]],
  ['1 234,56 und 12.50', [1234.56, 12.5]],
  ['vom 10.07.2026 an 12 Stück', null],
])('the amounts of „%s“', (text, betraege) => {
  expect(betragZahl(text)).toEqual(betraege);
});
