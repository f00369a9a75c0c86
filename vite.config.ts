import { defineConfig } from 'vite';
import { offlineWorker } from './werkzeug/offline.ts';
import { texterkennung } from './werkzeug/texterkennung.ts';

export default defineConfig({
  // Relative addresses, so that the built files work in any folder of a web server.
  base: './',
  build: {
    target: 'es2022',
    sourcemap: true,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'start', tags: ['$initial'] },
            { name: subsystem, debugName: 'parts' },
          ],
        },
      },
    },
    chunkSizeWarningLimit: 1000,
  },
  plugins: [texterkennung(), offlineWorker()],
});

/** What the start does without comes in one file for each subsystem, the long texts of the manual in another. */
function subsystem(datei: string): string | null {
  return /\/src\/(?:buch\/\w+\/(?=handbuch\/))?(\w+)\//.exec(datei)?.[1] ?? null;
}
