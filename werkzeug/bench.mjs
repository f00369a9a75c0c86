// npm run bench: builds the application, measures it and prints a table of medians.
import { paketprogramm } from './ausfuehren.mjs';
import { anwendungBauen } from './bauen.mjs';
import { paketeBereitstellen } from './pakete.mjs';
import { programmeBereitstellen, ZONENSCHRIFT } from './programme.mjs';

const gut =
  (await paketeBereitstellen()) &&
  (await programmeBereitstellen(ZONENSCHRIFT)) &&
  (await anwendungBauen('--logLevel', 'warn')) &&
  (await paketprogramm(
    'vitest',
    'run',
    '--config',
    'vitest.bench.config.ts',
    ...process.argv.slice(2),
  ));
process.exitCode = gut ? 0 : 1;
