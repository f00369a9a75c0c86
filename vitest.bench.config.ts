import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import type { Reporter, TestCase } from 'vitest/node';
import { chromiumPfad } from './werkzeug/chromium.mjs';

process.env.TZ = 'Europe/Berlin';

/** Prints what the measurements reported, one row each, when all of them are done. */
class Tabelle implements Reporter {
  private readonly zeilen: Record<string, string>[] = [];

  onTestCaseResult(test: TestCase) {
    for (const { was, ms, laeufe, bemerkung } of test.meta().messzeilen ?? []) {
      this.zeilen.push({ was, 'median ms': ms.toFixed(1), runs: String(laeufe), bemerkung });
    }
  }

  onTestRunEnd() {
    console.table(this.zeilen);
  }
}

const gemeinsam = { testTimeout: 1_200_000, hookTimeout: 1_200_000, fileParallelism: false };

export default defineConfig({
  test: {
    reporters: ['default', new Tabelle()],
    maxWorkers: 1,
    projects: [
      {
        test: {
          ...gemeinsam,
          name: 'bench-browser',
          include: ['bench/**/*.browser.bench.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: { executablePath: chromiumPfad() ?? undefined },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        test: {
          ...gemeinsam,
          name: 'bench-anwendung',
          environment: 'node',
          include: ['bench/**/*.anwendung.bench.ts'],
        },
      },
    ],
  },
});
