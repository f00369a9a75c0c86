/*
 * Fixes how the period of a technical record is found: the arithmetic with months, the choice of
 * the start date, and the pattern that recognises a main inspection by its name.
 */
import { expect, test } from 'vitest';
import { HU_NAME } from './inhalt.ts';
import { akteZeitraum, monateZurueck } from './zeitraum.ts';

test.each<[string, number, string]>([
  ['2026-08-31', 24, '2024-08-31'],
  ['2028-02-29', 24, '2026-02-28'],
  ['2026-03-31', 1, '2026-02-28'],
  ['2026-01-15', 1, '2025-12-15'],
])('%s, %i months earlier, is %s', (iso, n, ergebnis) => {
  expect(monateZurueck(iso, n)).toBe(ergebnis);
});

// With a give-away on 2026-05-10 the limit is 2024-05-10. The first two rows stand on either side
// of it: an inspection on the limit itself still counts, one a day older does not.
test.each<[string | null, string | null, string, string]>([
  ['2024-05-10', null, 'hu', '2024-05-10'],
  ['2024-05-09', null, 'hu-alt', '2024-05-10'],
  [null, '2025-07-01', 'angelegt', '2025-07-01'],
  [null, '2023-11-01', 'ohne-hu-grenze', '2024-05-10'],
  [null, null, 'ohne-hu-grenze', '2024-05-10'],
  // Entered only after it was sold: the record would end before it begins.
  [null, '2026-05-11', 'ohne-hu-grenze', '2024-05-10'],
])('an inspection on %s and an entry on %s give „%s“ from %s', (hu, angelegt, art, von) => {
  const bis = '2026-05-10';
  expect(akteZeitraum(bis, hu, angelegt)).toEqual({ von, bis, art, huDatum: hu });
});

// Digits may follow "HU", but letters around it, as in "Schuhe", rule it out.
test.each([
  ['HU/AU', true],
  ['TÜV-Plakette', true],
  ['nächste hu', true],
  ['HU2024', true],
  ['Hauptuntersuchung', true],
  ['Hauptuntersuchungen', false],
  ['Schuhe', false],
  ['Gasprüfung', false],
])('the deadline „%s“ is a main inspection: %s', (name, ja) => {
  expect(HU_NAME.test(name)).toBe(ja);
});
