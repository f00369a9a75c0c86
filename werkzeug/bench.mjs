// npm run bench: builds the application, measures it and prints a table of medians.
import { paketprogramm } from './ausfuehren.mjs';
import { anwendungBauen } from './bauen.mjs';
import { paketeBereitstellen } from './pakete.mjs';
import { PAPIERSCHRIFTEN, programmeBereitstellen } from './programme.mjs';

const gut =
  (await paketeBereitstellen()) &&
  (await programmeBereitstellen(...PAPIERSCHRIFTEN)) &&
  (await anwendungBauen('--logLevel', 'warn')) &&
  (await paketprogramm(
    'vitest',
    'run',
    '--config',
    'vitest.bench.config.ts',
    ...process.argv.slice(2),
  ));
process.exitCode = gut ? 0 : 1;
