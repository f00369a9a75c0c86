// Other versions of the application, built from today's sources with a few lines changed: one from before,
// as it goes on in a window that nobody reloads and on a tablet that lies in a drawer, and one to come.
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, type Plugin } from 'vite';
import { onTestFinished, vi } from 'vitest';
import type { Schreibeintrag, Speicher } from '../src/kern/daten/speicher/index.ts';
import type * as Kern from './rau/kern.ts';

/** By module, lines and what stands in their place. */
type Fassung = Readonly<Record<string, readonly (readonly [zeile: RegExp, dort: string])[]>>;

export const FRUEHER: Fassung = {
  // The marks of a write named no watch.
  'src/kern/daten/speicher/schema.ts': [
    [
      /^ {2}return dokument === GEHALTENES_DOKUMENT \|\| .*$/gm,
      '  return dokument === GEHALTENES_DOKUMENT;',
    ],
  ],
  // Settings documents that stayed on their device.
  'src/kern/regeln/dokumente.ts': [
    [/^ {2}(merkmale|positionsnamen): 'teile',$/gm, "  $1: 'sicherung',"],
    [/^ {2}('wechselpunkte-'|'kreuzen-'): 'geraete',$/gm, "  $1: 'sicherung',"],
  ],
  // A kind of records that there was not.
  'src/konto/regeln/dienstform/umfang.ts': [
    [/^ {2}tiere: \[.*\],$/gm, ''],
    [/^ {2}tier: \[.*\],$/gm, ''],
  ],
};

export const SPAETER: Fassung = {
  // A kind of recordings.
  'src/kern/regeln/dokumente.ts': [
    [/^ {2}'gpsspur-': 'spuren',$/gm, "$&\n  'gpswind-': 'spuren',"],
  ],
  'src/konto/daten/dateien/paket.ts': [
    [/'weg', 'mob'\] as const;/g, "'weg', 'mob', 'wind'] as const;"],
    [/^ {2}spur: \(hier, dort\) => \{$/gm, '  wind: (hier, dort) => hier ?? dort,\n$&'],
  ],
  // Values that say something only together.
  'src/kern/regeln/zusammen.ts': [
    [/^ {2}aktivitaet: \[/gm, "  aktivitaet: [['bisDatum', 'notiz'], "],
  ],
  'src/konto/regeln/dienstform/umfang.ts': [
    // A private value, and one of persons that everybody may see.
    [/^ {2}'wohnort',$/gm, "  'wohnort',\n  'blutgruppe',"],
    [/^ {2}person: \['bezeichnung',/gm, "  person: ['bezeichnung', 'sprache',"],
  ],
};

/** The data door and the store of a version, for a device in Node. They share no module with today's. */
export async function kernVon(fassung: Fassung): Promise<typeof Kern> {
  const ordner = await neuerOrdner();
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    plugins: [geaendert(fassung)],
    ssr: { noExternal: true },
    build: { ssr: 'durchlaeufe/rau/kern.ts', outDir: ordner, target: 'node20' },
  });
  // Another device hears nothing of what the windows of this one tell each other.
  vi.stubGlobal('BroadcastChannel', undefined);
  const kern = await import(pathToFileURL(join(ordner, 'kern.js')).href);
  vi.unstubAllGlobals();
  return kern;
}

/** The application as it is served, in a folder of its own. */
export async function anwendungVon(fassung: Fassung): Promise<string> {
  const ordner = await neuerOrdner();
  // As `werkzeug/bauen.mjs` does.
  vi.stubEnv('VITE_KONTODIENST', './dienst');
  await build({ logLevel: 'error', plugins: [geaendert(fassung)], build: { outDir: ordner } });
  vi.unstubAllEnvs();
  return ordner;
}

/** Gives another store all that a device has, the store's own notes included. */
export async function mitnehmen(davor: Speicher, danach: Speicher): Promise<void> {
  const alle = Object.entries(await davor.alleTabellen());
  const notizen = await davor.woBeginnt('einstellungen', 'id', '~');
  const auftraege = [...alle, ['einstellungen', notizen] as const].flatMap(([tabelle, saetze]) =>
    saetze.map((objekt) => ({ tabelle, objekt }) as Schreibeintrag),
  );
  await danach.abgleichSchreiben([{ auftraege }]);
}

async function neuerOrdner(): Promise<string> {
  const ordner = await mkdtemp(join(tmpdir(), 'drovalin-fassung-'));
  onTestFinished(() => rm(ordner, { recursive: true }));
  return ordner;
}

function geaendert(fassung: Fassung): Plugin {
  return {
    name: 'drovalin-fassung',
    enforce: 'pre',
    transform(text, datei) {
      const [, ersetzungen] = Object.entries(fassung).find(([name]) => datei.endsWith(name)) ?? [];
      return ersetzungen?.reduce((bisher, [zeile, dort]) => {
        const neu = bisher.replace(zeile, dort);
        if (neu === bisher) throw new Error(`${datei} has no ${zeile}`);
        return neu;
      }, text);
    },
  };
}
