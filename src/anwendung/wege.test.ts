// A link whose address no route names isn't drawn, so a slip in it would hide a page without a word.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test, vi } from 'vitest';
import { alleMuster, fuehrtHin, wegeSetzen } from '../kern/seiten/wegweiser.ts';

const ADRESSE = /['`](#\/[a-z][^'`\s]*)['`]/g;
/** What lies below a record: `fahrzeugAdresse(id, 'abgeben')`, `${adresse}/aendern`. */
const DARUNTER =
  /(?:(?<!datei)Adresse\([^'()]+, '|\$\{\w*[aA]dresse(?:\([^}]*\))?\}\/)([a-z]+(?:\/[a-z]+)*)['`]/g;

beforeAll(async () => {
  // The pages of the start listen from the moment they are loaded.
  vi.stubGlobal('addEventListener', () => {});
  wegeSetzen((await import('./wege.ts')).wege);
});

test('every address in the source leads to a page', () => {
  // A helper that is given the last segment says nothing by itself.
  const ganze = fundstellen(ADRESSE).filter((text) => !/\}\/\$\{[^}]*\}$/.test(text));
  const adressen = ganze.map((text) =>
    text
      .replace(/(?<=\w)\$\{[^}]*\}$/, '')
      .replace(/\$\{[^}]*\}/g, 'id')
      .replace(/\/$/, '/id'),
  );
  expect(adressen.length).toBeGreaterThan(200);
  expect(adressen.filter((adresse) => !fuehrtHin(adresse))).toEqual([]);
});

test('and so does every address below that of a record', () => {
  const enden = fundstellen(DARUNTER);
  expect(enden.length).toBeGreaterThan(50);
  expect(enden.filter((ende) => !alleMuster().some((m) => m.endsWith(`/${ende}`)))).toEqual([]);
});

function fundstellen(muster: RegExp): string[] {
  return readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((datei) => datei.endsWith('.ts') && !/\.test\.ts$|beispiele/.test(datei))
    .flatMap((datei) => [...readFileSync(join('src', datei), 'utf8').matchAll(muster)])
    .map(([, text = '']) => text);
}
