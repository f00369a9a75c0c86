// Puts the reading engine beside the application: capture fetches it when somebody reads a photo.
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { basename, dirname, join } from 'node:path';
import type { Plugin } from 'vite';

/** All that is built into this folder stays out of the offline worker. */
export const ERKENNUNG = 'erkennung-';

const PAKETE = ['tesseract.js', 'tesseract.js-core', '@tesseract.js-data/deu'];
const DATEIEN = [
  'tesseract.js/dist/tesseract.min.js',
  'tesseract.js/dist/worker.min.js',
  'tesseract.js-core/tesseract-core-simd-lstm.wasm.js',
  'tesseract.js-core/tesseract-core-lstm.wasm.js',
  '@tesseract.js-data/deu/4.0.0_best_int/deu.traineddata.gz',
];

/** Tells the application the folder, which is another one for every version, and the checksums. */
export function texterkennung(): Plugin {
  // Versions a, b and c give `erkennung-a-b-c`, so a new version of any package changes every
  // address.
  const ordner = ERKENNUNG + PAKETE.map((paket) => paketdaten(paket).version).join('-');
  // Read once when the plugin is made, so a missing file throws at once, and checksums, build and
  // development server share the same bytes. Base names must differ, or one file would replace
  // another.
  const dateien = new Map(
    DATEIEN.map((datei) => [`${ordner}/${basename(datei)}`, readFileSync(pfadVon(datei))]),
  );
  const TEXTERKENNUNG = Array.from(dateien, ([adresse, inhalt]) => {
    return [adresse, `sha256-${createHash('sha256').update(inhalt).digest('base64')}`];
  });
  return {
    name: 'drovalin-texterkennung',
    // `define` inserts its value as source code, hence the JSON text.
    config: () => ({ define: { TEXTERKENNUNG: JSON.stringify(TEXTERKENNUNG) } }),
    generateBundle() {
      for (const datei of DATEIEN) {
        const [fileName, originalFileName] = [`${ordner}/${basename(datei)}`, pfadVon(datei)];
        const source = dateien.get(fileName) ?? '';
        // A fixed `fileName` keeps the bundler from adding a hash, so the addresses in
        // `TEXTERKENNUNG` stay true.
        this.emitFile({ type: 'asset', fileName, originalFileName, source });
      }
    },
    configureServer({ middlewares }) {
      middlewares.use((anfrage, antwort, weiter) => {
        // The last two segments suffice under any base path:
        // `/x/erkennung-a-b-c/worker.min.js?v=1` becomes `erkennung-a-b-c/worker.min.js`.
        const adresse = anfrage.url?.split('?')[0]?.split('/').slice(-2).join('/') ?? '';
        const inhalt = dateien.get(adresse);
        if (!inhalt) return weiter();
        // The `.gz` file goes out as plain bytes without `Content-Encoding`, so the browser does
        // not unpack it.
        const typ = adresse.endsWith('.js') ? 'text/javascript' : 'application/octet-stream';
        antwort.setHeader('Content-Type', typ).end(inhalt);
      });
    },
  };
}

function paketdaten(paket: string): { version: string } {
  return JSON.parse(readFileSync(pfadVon(`${paket}/package.json`), 'utf8'));
}

function pfadVon(datei: string): string {
  const [paket = ''] = /^(@[^/]+\/)?[^/]+/.exec(datei) ?? [];
  const ort = dirname(createRequire(import.meta.url).resolve(`${paket}/package.json`));
  return join(ort, datei.slice(paket.length));
}
