import { playwright } from '@vitest/browser-playwright';
import { chromiumStart } from './chromium.mjs';

/** The real Chromium that tests and measurements run in. */
export const testbrowser = {
  enabled: true,
  headless: true,
  screenshotFailures: false,
  provider: playwright({ launchOptions: chromiumStart() }),
  instances: [{ browser: 'chromium' as const }],
};

/** Found only during the run, a package would make the browser start all over again. */
export const pakete = {
  include: [
    '@noble/hashes/sha2.js',
    '@noble/hashes/utils.js',
    'axe-core',
    'leaflet',
    'qrcode-generator',
  ],
};
