/*
 * Checks on laid-out pages that words come back in the rows and columns the eye sees, even when
 * the photo is tilted.
 */
import { expect, test } from 'vitest';
import { blatt, satz } from '../beispiele/blatt.ts';
import { reihenVon, spaltenVon } from './zellen.ts';

// At 0.05 a value 1400 pixels to the right stands 70 lower, more than the 60 between rows, so
// without levelling it would land in the wrong row.
test.each([0, 0.05])('columns stay in their rows on a photo that falls by %f', (neigung) => {
  const seite = satz(
    [
      [100, 100, 30, 'Rechnungsdatum und mehr'],
      [1500, 100, 30, '05.06.2026'],
      [100, 160, 30, 'Gesamtbetrag in Euro'],
      [1500, 160, 30, '119,00'],
      [100, 220, 30, 'Vielen Dank für Ihren Auftrag'],
      [100, 280, 30, 'Wir freuen uns auf Sie'],
    ],
    neigung,
  );
  expect(reihenVon(seite).map((reihe) => reihe.map(({ text }) => text))).toEqual([
    ['Rechnungsdatum und mehr', '05.06.2026'],
    ['Gesamtbetrag in Euro', '119,00'],
    ['Vielen Dank für Ihren Auftrag'],
    ['Wir freuen uns auf Sie'],
  ]);
});

test('a folded paper is cut between its pages, a card with one line over both nowhere', () => {
  const seiten = satz([
    [100, 100, 20, 'Zulassungsbescheinigung Teil I'],
    [1100, 100, 20, 'NORDKRAFT WERKE'],
  ]);
  // The cut is the middle of the gap, here from 400 to 1100.
  expect(spaltenVon(seiten).map(({ x0 }) => x0)).toEqual([0, 750]);
  const karte = satz([
    [100, 60, 60, 'BUNDESREPUBLIK DEUTSCHLAND FEDERAL REPUBLIC'],
    [100, 200, 20, 'PERSONALAUSWEIS'],
    [1100, 200, 20, 'MUSTERMANN'],
  ]);
  expect(spaltenVon(karte)).toEqual([{ x0: 0, x1: 2000 }]);
  expect(spaltenVon(blatt('A\n\n\n\nB'))).toHaveLength(1);
});
