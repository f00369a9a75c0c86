// The manual names buttons and pages by the words on the screen. When one is renamed, this fails.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { HILFEN } from './hilfen.ts';
import { KAPITEL } from './kapitel.ts';

/** Words of the browser and of Android. */
const FREMD = ['Zum Startbildschirm hinzufügen', 'Zum Home-Bildschirm', 'Nicht eingeschränkt'];

const MANUAL = /buch\/regeln\/handbuch\/(kapitel\/|titel|hilfen)/;
const TOKEN = /\/\/.*|\/\*[\s\S]*?\*\/|'((?:[^'\\\n]|\\.)*)'|`((?:[^`\\]|\\.)*)`/g;

const bildschirm = textbestand();

test.each([
  ['German', 'de', /„([^“]*)“/g],
  ['English', 'en', /“([^”]*)”/g],
] as const)('every text that the %s manual quotes stands in the application', (_, s, zitat) => {
  const zitate = texte(s).flatMap((text) =>
    [...text.matchAll(zitat)].flatMap(([, wort = '']) => wort.split(' › ')),
  );
  expect(zitate.length).toBeGreaterThan(200);
  expect([...new Set(zitate)].filter((wort) => !FREMD.includes(wort) && !gibtEs(wort))).toEqual([]);
});

test('a renamed button would be found', () => {
  expect(gibtEs('Aktivität planen')).toBe(true);
  expect(gibtEs('Wetter und Tide abrufen')).toBe(true);
  expect(gibtEs('Aktivität entwerfen')).toBe(false);
  expect(gibtEs('Aktivität')).toBe(true);
  expect(gibtEs('tivität plan')).toBe(false);
});

/** All that is read in one language. */
function texte(s: 'de' | 'en'): string[] {
  const kapitel = KAPITEL.flatMap(({ titel, bloecke }) => [titel[s], ...bloecke.map((b) => b[s])]);
  return [...kapitel.flat(), ...HILFEN.map((hilfe) => hilfe[s])];
}

function gibtEs(wort: string): boolean {
  return bildschirm.feste.has(rein(wort)) || bildschirm.muster.some((m) => m.test(wort));
}

/** Every literal of the source: the fixed ones, and patterns of those with a gap inside. */
function textbestand() {
  const feste = new Set<string>();
  const muster: RegExp[] = [];
  for (const datei of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
    if (!datei.endsWith('.ts') || /\.test\.ts$|beispiele/.test(datei) || MANUAL.test(datei))
      continue;
    for (const [, fest, mitLuecken] of readFileSync(join('src', datei), 'utf8').matchAll(TOKEN)) {
      const teile = (fest ?? mitLuecken ?? '').split(/\$\{[^}]*\}/);
      for (const teil of teile) feste.add(rein(teil));
      const [anfang = '', ende = ''] = teile;
      if (teile.length === 2 && anfang.length > 3) {
        muster.push(new RegExp(`^${maskiert(anfang)}.{0,12}${maskiert(ende)}$`));
      }
    }
  }
  return { feste, muster };
}

/** Without the signs around it, such as the arrow of a button or the bracket before a number. */
function rein(text: string): string {
  return text.replace(/^[^\p{L}\d]+|[^\p{L}\d.?!)…]+$/gu, '');
}

function maskiert(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}
