import { defineConfig } from 'vitest/config';
import type { Reporter, TestCase } from 'vitest/node';
import { pakete, testbrowser } from './werkzeug/testbrowser.ts';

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

const gemeinsam = { testTimeout: 300_000, hookTimeout: 300_000, fileParallelism: false };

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
          browser: testbrowser,
        },
        optimizeDeps: pakete,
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
