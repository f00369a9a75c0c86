// Makes the offline worker when the application is built, and tells it every file of the build.
import { createHash } from 'node:crypto';
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join, relative, sep } from 'node:path';
import { build, type Plugin } from 'vite';
import { ERKENNUNG } from './texterkennung.ts';

const QUELLE = 'src/kern/offline/sw.ts';
const ZIEL = 'sw.js';
const EINSTIEG = 'index.html';

/**
 * Works only after the files of the build are written, since it reads them back from the folder to
 * take their checksums.
 */
export function offlineWorker(): Plugin {
  let wurzel = '';
  return {
    name: 'drovalin-offline',
    apply: 'build',
    configResolved(einstellungen) {
      wurzel = einstellungen.root;
    },
    writeBundle: {
      order: 'post',
      async handler({ dir: ordner }) {
        if (!ordner) throw new Error('The offline worker needs the folder of the build.');
        const text = await uebersetzen(join(wurzel, QUELLE), await dateiliste(ordner));
        await writeFile(join(ordner, ZIEL), text);
      },
    },
  };
}

/**
 * The checksums have the form that browsers use for integrity, 'sha256-' and base64.
 */
type Dateiliste = [adresse: string, pruefsumme: string][];

/** Every file of the build by its address, the entry page also by that of its folder. */
async function dateiliste(ordner: string): Promise<Dateiliste> {
  const eintraege = await readdir(ordner, { recursive: true, withFileTypes: true });
  // Slashes and sorting make the list the same on every system, and with it the build mark derived
  // from it.
  const pfade = eintraege
    .filter((eintrag) => eintrag.isFile())
    .map((eintrag) => relative(ordner, join(eintrag.parentPath, eintrag.name)).split(sep).join('/'))
    .filter(gehoertDazu)
    .sort();
  const liste: Dateiliste = [];
  for (const pfad of pfade) {
    const pruefsumme = `sha256-${hash(await readFile(join(ordner, pfad)), 'base64')}`;
    // The entry page is listed twice with one checksum, as './' and './index.html'.
    if (pfad === EINSTIEG) liste.push(['./', pruefsumme]);
    liste.push([`./${encodeURI(pfad)}`, pruefsumme]);
  }
  return liste;
}

/** Capture stores the reading engine by itself, for those who use it. */
function gehoertDazu(pfad: string): boolean {
  // The worker cannot list itself, because its own text contains the list.
  return pfad !== ZIEL && !pfad.endsWith('.map') && !pfad.startsWith(ERKENNUNG);
}

async function uebersetzen(quelle: string, dateien: Dateiliste): Promise<string> {
  // This inner build ignores the project's configuration and writes nothing; the caller stores the
  // code. BAU is the first 12 hex digits of a hash over the list, so it changes when a listed file
  // does.
  const ergebnis = await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    define: {
      DATEIEN: JSON.stringify(dateien),
      BAU: JSON.stringify(hash(JSON.stringify(dateien), 'hex').slice(0, 12)),
      ERKENNUNG: JSON.stringify(ERKENNUNG),
    },
    build: {
      write: false,
      rolldownOptions: { input: quelle, output: { format: 'iife' } },
    },
  });
  // Vite may answer with one result or several, or with a watcher that has no output; the last
  // ends in the error below.
  const [bau] = Array.isArray(ergebnis) ? ergebnis : [ergebnis];
  const stueck = bau && 'output' in bau ? bau.output[0] : null;
  if (!stueck) throw new Error('The offline worker could not be built.');
  return stueck.code;
}

function hash(inhalt: string | Uint8Array, form: 'hex' | 'base64'): string {
  return createHash('sha256').update(inhalt).digest(form);
}
