import { defineConfig } from 'vitest/config';
import { pakete, testbrowser } from './werkzeug/testbrowser.ts';

// Dates are local dates, so every run lives in the same zone.
process.env.TZ = 'Europe/Berlin';

// No test measures time; a busy machine must fail none of them.
const GEDULD = {
  testTimeout: 120_000,
  hookTimeout: 120_000,
  expect: { poll: { timeout: 15_000 } },
};

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          ...GEDULD,
          name: 'regeln',
          environment: 'node',
          include: ['src/**/*.test.ts', 'werkzeug/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
        },
      },
      {
        test: {
          ...GEDULD,
          name: 'browser',
          include: ['src/**/*.browser.test.ts'],
          browser: testbrowser,
        },
        optimizeDeps: pakete,
      },
      {
        test: {
          ...GEDULD,
          name: 'durchlaeufe',
          environment: 'node',
          include: ['durchlaeufe/**/*.test.ts'],
        },
      },
    ],
  },
});
