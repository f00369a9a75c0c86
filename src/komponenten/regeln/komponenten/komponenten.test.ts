/*
 * Pins down the suggested short names and the numbered rows of the checklist, both through the
 * index of the folder.
 */
import { expect, test } from 'vitest';
import * as Komponenten from './index.ts';

// „Wassermacher Heck Steuerbord“ would have nine characters with three letters a word, so it falls
// back to two. „constructor“ shows that names built into objects are not taken for known
// abbreviations.
test.each([
  ['Motor Steuerbord', 'MOSTB'],
  ['Außenborder', 'AB'],
  ['Motor-Mitte', 'MOMI'],
  ['Motor 1234', 'MO1234'],
  ['Ölpumpe', 'OLP'],
  ['Hauptmotor Backbord vorne', 'HMOBBVOR'],
  ['Wassermacher Heck Steuerbord', 'WAHESTB'],
  ['Motor Backbord Hilfsmotor Links', 'MOBBHIMO'],
  ['constructor', 'CON'],
  [' - !? ', ''],
])('the short name of „%s“ is „%s“', (name, kurz) => {
  expect(Komponenten.kurznameVorschlag(name)).toBe(kurz);
});

test('a count gives numbered rows; what is no count gives one, and none gives more than twenty', () => {
  const eintrag = Komponenten.LISTE_VORLAGE[0];
  const namen = (anzahl: string) =>
    Komponenten.anlageZeilen([{ eintrag, anzahl }]).map(({ label }) => label);
  for (const anzahl of ['', '0', '-1', '1,5', 'viele']) expect(namen(anzahl)).toEqual(['Motor']);
  expect(namen(' 3 ')).toEqual(['Motor 1', 'Motor 2', 'Motor 3']);
  expect(namen('25')).toHaveLength(20);
});
