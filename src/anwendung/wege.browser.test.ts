// A text that sends somebody to another page names the tiles on the way. One that is not there would
// leave him searching.
import { expect, test } from 'vitest';
import { neueSeiten, oeffnen } from './beispiele/seiten.ts';
import { neuePerson } from './beispiele/tuer.ts';

const PFAD = /(?:Stammdaten|Funktionen|Einstellungen)(?: › [^'`„“”›)]+)+/g;

test('every path that a text names can be walked', async () => {
  await neuePerson(neueSeiten(), 'Anna');
  const pfade = new Set((await quelltexte()).flatMap((text) => text.match(PFAD) ?? []));
  expect(pfade.size).toBeGreaterThan(10);
  for (const pfad of pfade) {
    await oeffnen('#/auswahl');
    for (const schritt of pfad.split(' › ')) {
      // The sentence may go on behind the last tile.
      const ziel = [...document.querySelectorAll('main a')].find((a) => {
        const titel = (a.querySelector('.kachel-titel') ?? a).textContent;
        return titel && schritt.startsWith(titel);
      });
      expect(ziel, `${schritt} in ${pfad}`).toBeDefined();
      await oeffnen(ziel?.getAttribute('href') ?? '');
    }
  }
});

function quelltexte(): Promise<string[]> {
  const dateien = import.meta.glob<string>(['../**/*.ts', '!**/*.test.ts', '!**/beispiele/**'], {
    query: '?raw',
    import: 'default',
  });
  return Promise.all(Object.values(dateien).map((laden) => laden()));
}
