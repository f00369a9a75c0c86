// Runs programs for the tools, in the folder of the project, with their output on the screen.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const PROJEKT = fileURLToPath(new URL('..', import.meta.url));

/** Installed packages' programs, started without a shell, so that they run on every system. */
const PAKETPROGRAMME = {
  biome: '@biomejs/biome/bin/biome',
  tsc: 'typescript/bin/tsc',
  vite: 'vite/bin/vite.js',
  vitest: 'vitest/vitest.mjs',
};

/** Completes with whether the program ended well. */
export function ausfuehren(programm, argumente, umgebung = {}) {
  return new Promise((fertig) => {
    spawn(programm, argumente, {
      cwd: PROJEKT,
      stdio: ['ignore', 'inherit', 'inherit'],
      env: { ...process.env, ...umgebung },
      // npm is a batch file there.
      shell: process.platform === 'win32' && programm === 'npm',
    })
      .on('error', (fehler) => {
        console.error(`${programm}: ${fehler.message}`);
        fertig(false);
      })
      .on('exit', (code) => fertig(code === 0));
  });
}

export function paketprogramm(name, ...argumente) {
  return ausfuehren(process.execPath, [paketdatei(name), ...argumente]);
}

export function paketdatei(name) {
  return join(PROJEKT, 'node_modules', PAKETPROGRAMME[name]);
}
