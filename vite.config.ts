import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { lizenzen } from './werkzeug/lizenzen.ts';
import { offlineWorker } from './werkzeug/offline.ts';
import { texterkennung } from './werkzeug/texterkennung.ts';

const PROGRAMM = fileURLToPath(new URL('src/programm.ts', import.meta.url));
const imProgramm = new Set<string>();

interface Modulkenntnis {
  getModuleInfo(datei: string): { readonly importedIds: readonly string[] } | null;
}

export default defineConfig({
  // Relative addresses, so that the built files work in any folder of a web server.
  base: './',
  build: {
    target: 'es2022',
    modulePreload: { polyfill: false },
    sourcemap: true,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'start', tags: ['$initial'] },
            { name: programm, debugName: 'the whole program' },
            { name: subsystem, debugName: 'parts' },
          ],
        },
      },
    },
    chunkSizeWarningLimit: 1000,
  },
  plugins: [texterkennung(), lizenzen(), offlineWorker()],
});

/** What comes right behind the start page is one file. */
function programm(datei: string, module: Modulkenntnis): string | null {
  if (imProgramm.size === 0) mitAllemDazu(PROGRAMM, module);
  return imProgramm.has(datei) ? 'programm' : null;
}

function mitAllemDazu(datei: string, module: Modulkenntnis): void {
  if (imProgramm.has(datei)) return;
  imProgramm.add(datei);
  const benutzt = module.getModuleInfo(datei)?.importedIds ?? [];
  for (const weitere of benutzt) mitAllemDazu(weitere, module);
}

/** All else has one file for each subsystem, and the long texts of the manual another. */
function subsystem(datei: string): string | null {
  return /\/src\/(?:buch\/\w+\/(?=handbuch\/))?(\w+)\//.exec(datei)?.[1] ?? null;
}
