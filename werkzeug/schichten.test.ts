/*
 * Feeds the layer check small source maps held in memory, one import per row, and expects no
 * breach or exactly one.
 */
import { expect, test } from 'vitest';
import { verstoesse } from './schichten.mjs';

// Paths count from `src`, so `../../src/konto/regeln/konto.ts` seen from `../dienst/rufe/a.ts`
// comes down to `konto/regeln/konto.ts`.
test.each([
  ['orte/regeln/a.ts', '../../kosten/regeln/b.ts', true],
  ['orte/regeln/a.ts', '../../daten.ts', false],
  ['orte/regeln/a.ts', '../daten/helfer.ts', false],
  ['kern/regeln/a.ts', '../../orte/regeln/b.ts', false],
  ['orte/daten/a.ts', './helfer.ts', true],
  ['orte/daten/a.ts', './abschnitt.ts', false],
  ['orte/daten/a.ts', '../../kosten/daten/helfer.ts', false],
  ['orte/daten/a.ts', '../seiten/b.ts', false],
  ['kosten/seiten/a.ts', '../../orte/seiten/b.ts', true],
  ['orte/seiten/a.ts', '../../kosten/seiten/b.ts', false],
  ['orte/seiten/a.ts', '../daten/abschnitt.ts', false],
  ['orte/seiten/a.ts', '../../kern/daten/speicher/index.ts', false],
  ['orte/wege.ts', '../anwendung/seiten/b.ts', false],
  ['programm.ts', './anwendung/verdrahtung.ts', true],
  ['orte/daten/a.ts', '../../../dienst/dienst.ts', false],
  ['../dienst/rufe/a.ts', '../../src/konto/regeln/konto.ts', true],
  ['../dienst/rufe/a.ts', '../../src/konto/daten/helfer.ts', false],
])('%s may import %s: %s', (von, nach, erlaubt) => {
  // The import spans several lines because the pattern must match across them. The second entry
  // marks `abschnitt.ts` as a section by its text; without it, the two rows that import it would
  // give no breach.
  const quellen = new Map([
    [von, `import {\n  a,\n} from '${nach}';`],
    ['orte/daten/abschnitt.ts', 'const b = abschnitt({});'],
  ]);
  expect(verstoesse(quellen)).toHaveLength(erlaubt ? 0 : 1);
});
