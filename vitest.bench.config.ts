/*
 * Sets up the benchmarks as two projects, one in a browser and one in Node, and prints their
 * results through a table of its own.
 */
import { defineConfig } from 'vitest/config';
import { Tabelle } from './bench/tabelle.ts';
import { pakete, testbrowser } from './werkzeug/testbrowser.ts';
import { texterkennung } from './werkzeug/texterkennung.ts';

// Local dates would otherwise depend on the machine.
process.env.TZ = 'Europe/Berlin';

/** Papers that no one is to see before the readers are done: `npm run bench -- erfassung ungesehen`. */
const ungesehen = process.argv.includes('ungesehen') ? [] : ['bench/*-ungesehen.*'];

/**
 * Files run one after the other, so that measurements do not compete for the processor. Each test
 * has five minutes.
 */
const gemeinsam = { testTimeout: 300_000, hookTimeout: 300_000, fileParallelism: false };

export default defineConfig({
  test: {
    reporters: ['dot', new Tabelle()],
    maxWorkers: 1,
    projects: [
      {
        test: {
          ...gemeinsam,
          name: 'bench-browser',
          include: ['bench/**/*.browser.bench.ts'],
          exclude: ungesehen,
          browser: testbrowser,
        },
        optimizeDeps: pakete,
        plugins: [texterkennung()],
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
