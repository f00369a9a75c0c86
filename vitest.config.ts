import { defineConfig } from 'vitest/config';
import { pakete, testbrowser } from './werkzeug/testbrowser.ts';

// Dates are local dates, so every run lives in the same zone.
process.env.TZ = 'Europe/Berlin';

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'regeln',
          environment: 'node',
          include: ['src/**/*.test.ts', 'werkzeug/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
        },
      },
      {
        test: { name: 'browser', include: ['src/**/*.browser.test.ts'], browser: testbrowser },
        optimizeDeps: pakete,
      },
      {
        test: {
          name: 'durchlaeufe',
          environment: 'node',
          include: ['durchlaeufe/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
});
