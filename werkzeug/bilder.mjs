// npm run bilder: builds the application and renews the pictures of its manual that look different.
import { paketprogramm } from './ausfuehren.mjs';
import { anwendungBauen } from './bauen.mjs';
import { paketeBereitstellen } from './pakete.mjs';
import { BROWSERSPRACHE, programmeBereitstellen } from './programme.mjs';

const gut =
  (await paketeBereitstellen()) &&
  (await programmeBereitstellen(BROWSERSPRACHE)) &&
  (await anwendungBauen('--logLevel', 'warn')) &&
  (await paketprogramm('vitest', 'run', '--config', 'vitest.bilder.config.ts'));
process.exitCode = gut ? 0 : 1;
