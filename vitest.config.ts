import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { chromiumPfad } from './werkzeug/chromium.mjs';

// Dates are local dates, so every run lives in the same zone.
process.env.TZ = 'Europe/Berlin';

const browser = {
  enabled: true,
  headless: true,
  screenshotFailures: false,
  provider: playwright({ launchOptions: { executablePath: chromiumPfad() ?? undefined } }),
  instances: [{ browser: 'chromium' as const }],
};

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'regeln',
          environment: 'node',
          include: ['src/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
        },
      },
      {
        test: { name: 'browser', include: ['src/**/*.browser.test.ts'], browser },
        // Found only during the run, a package makes the browser start all over again.
        optimizeDeps: { include: ['@noble/hashes/sha2.js', '@noble/hashes/utils.js', 'axe-core'] },
      },
      {
        test: {
          name: 'reisen',
          environment: 'node',
          include: ['reisen/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
});
