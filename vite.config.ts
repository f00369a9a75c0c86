import { defineConfig } from 'vite';
import { offlineWorker } from './werkzeug/offline.ts';
import { texterkennung } from './werkzeug/texterkennung.ts';

export default defineConfig({
  // Relative addresses, so that the built files work in any folder of a web server.
  base: './',
  build: {
    target: 'es2022',
    sourcemap: true,
    // One script: an open page must not miss a part of itself after an update took its files away.
    rolldownOptions: { output: { codeSplitting: false } },
    chunkSizeWarningLimit: 1500,
  },
  plugins: [texterkennung(), offlineWorker()],
});
