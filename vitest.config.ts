import { defineConfig } from 'vitest/config';
import { pakete, testbrowser } from './werkzeug/testbrowser.ts';
import { texterkennung } from './werkzeug/texterkennung.ts';

// Dates are local dates, so every run lives in the same zone.
process.env.TZ = 'Europe/Berlin';

// No test measures time; a busy machine must fail none of them. Whatever waits does it with
// `expect.poll`: `vi.waitFor` knows nothing of this and gives up after a second.
const GEDULD = {
  testTimeout: 300_000,
  hookTimeout: 120_000,
  expect: { poll: { timeout: 120_000 } },
};

/** A loaded machine can stall a whole browser. `npm test` tells what the first attempt met. */
const NOCH_EINMAL = { retry: 1 };

export default defineConfig({
  test: {
    // Read from here alone: how long the browser may take to start.
    browser: { connectTimeout: 300_000 },
    projects: [
      {
        test: {
          ...GEDULD,
          name: 'regeln',
          // One kind after the other: each takes all cores, and together they would starve each other.
          sequence: { groupOrder: 1 },
          environment: 'node',
          include: ['src/**/*.test.ts', 'dienst/*.test.ts', 'werkzeug/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
        },
      },
      {
        test: {
          ...GEDULD,
          ...NOCH_EINMAL,
          name: 'browser',
          sequence: { groupOrder: 2 },
          include: ['src/**/*.browser.test.ts'],
          browser: testbrowser,
        },
        optimizeDeps: pakete,
        plugins: [texterkennung()],
      },
      {
        test: {
          ...GEDULD,
          name: 'durchlaeufe',
          ...NOCH_EINMAL,
          sequence: { groupOrder: 3 },
          environment: 'node',
          include: ['durchlaeufe/**/*.test.ts'],
        },
      },
    ],
  },
});
