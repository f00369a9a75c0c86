// Writes the licences of all packages that are served with the application into one file beside it.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import type { Plugin } from 'vite';

const ZIEL = 'lizenzen.txt';
/** What packages don't bring themselves. */
const ERGAENZT = 'werkzeug/lizenzen';
const PAKET = /.*\/node_modules\/((?:@[^/]+\/)?[^/]+)/;

interface Datei {
  readonly fileName: string;
  readonly originalFileNames?: readonly string[];
  readonly source?: string | Uint8Array;
}

/** Ends the build where one is missing. */
export function lizenzen(): Plugin {
  let wurzel = '';
  return {
    name: 'drovalin-lizenzen',
    apply: 'build',
    configResolved({ root }) {
      wurzel = root;
    },
    generateBundle: {
      order: 'post',
      handler(_, bau) {
        const quellen = Object.values(bau).flatMap((datei) => quellenVon(datei, wurzel));
        const pakete = new Set(quellen.flatMap((quelle) => PAKET.exec(`/${quelle}`)?.[1] ?? []));
        const texte = [...pakete].sort().map((paket) => `${paket}\n\n${lizenz(paket, wurzel)}`);
        this.emitFile({
          type: 'asset',
          fileName: ZIEL,
          source: texte.join(`\n\n${'-'.repeat(80)}\n\n`),
        });
      },
    },
  };
}

/** Code tells by its map what it was made of, also that of a worker, or what a package has put together. */
function quellenVon({ fileName, originalFileNames = [], source }: Datei, wurzel: string): string[] {
  if (fileName.endsWith('.map')) return JSON.parse(String(source)).sources;
  return originalFileNames.flatMap((datei) => {
    const karte = resolve(wurzel, `${datei}.map`);
    return [datei, ...(existsSync(karte) ? JSON.parse(readFileSync(karte, 'utf8')).sources : [])];
  });
}

/** What it brings itself, and what stands here beside it. */
function lizenz(paket: string, wurzel: string): string {
  const ordner = join(wurzel, 'node_modules', paket);
  const namen = existsSync(ordner) ? readdirSync(ordner) : [];
  const dateien = [
    ...namen.filter((name) => /^licen[cs]e/i.test(name)).map((name) => join(ordner, name)),
    join(wurzel, ERGAENZT, `${paket}.txt`),
  ];
  const texte = dateien.filter(existsSync).map((datei) => readFileSync(datei, 'utf8').trim());
  if (texte.length > 0) return texte.join('\n\n');
  throw new Error(`${paket} is served and brings no licence: its text belongs into ${ERGAENZT}.`);
}
