// Finds the Chromium that tests and measurements run in: the setting CHROMIUM, else the PATH.
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

export function chromiumPfad() {
  return process.env.CHROMIUM || programmPfad(...NAMES);
}

/** How tests and measurements start it: it finds no server but this machine, so no map asks one. */
export function chromiumStart() {
  return {
    executablePath: chromiumPfad() ?? undefined,
    args: [
      '--no-proxy-server',
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1',
    ],
  };
}

export function programmPfad(...namen) {
  const ordner = (process.env.PATH ?? '').split(delimiter).filter(Boolean);
  for (const name of namen) {
    const treffer = ordner.map((o) => join(o, name)).find(ausfuehrbar);
    if (treffer) return treffer;
  }
  return null;
}

function ausfuehrbar(pfad) {
  try {
    accessSync(pfad, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
