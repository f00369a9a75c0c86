// Builds the application for the server of this project, and the account service beside it.
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { ausfuehren, PROJEKT, paketdatei } from './ausfuehren.mjs';

const DIENST = 'dist-dienst';

/** Its account service lies at the same server, whatever the port. */
export function anwendungBauen(...argumente) {
  return ausfuehren(process.execPath, [paketdatei('vite'), 'build', ...argumente], {
    VITE_KONTODIENST: process.env.VITE_KONTODIENST || './dienst',
  });
}

/** The service's module: Node 20 runs no TypeScript by itself. */
export async function dienstBauen() {
  const { build } = await import('vite');
  await build({
    root: PROJEKT,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: { ssr: 'dienst/dienst.ts', outDir: DIENST, emptyOutDir: true, target: 'node20' },
  });
  return import(pathToFileURL(join(PROJEKT, DIENST, 'dienst.js')).href);
}
