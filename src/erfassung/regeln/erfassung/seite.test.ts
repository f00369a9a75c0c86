/*
 * Checks the way from what an engine has read to the values of a form: rows built from words,
 * values found beside, under or over a caption or behind a field number, the table of classes,
 * dates, and two readings joined into one. Most cases lay out a small text with blatt, where
 * blanks and empty lines stand for distance on the paper, so changing the spacing changes what is
 * tested.
 */
import { expect, test } from 'vitest';
import { blatt } from '../beispiele/blatt.ts';
import { wertRechts, wertUeber, wertUnter } from './beschriftung.ts';
import { datumKandidat } from './kandidat.ts';
import { klassenTabelle, klassenTabelleText } from './klassentabelle.ts';
import { marken } from './marken.ts';
import { seiteAusErkennung, seitenVereinen } from './seite.ts';

/**
 * Fixed, so that no result depends on the day the tests run.
 */
const HEUTE = '2026-07-01';

function texte(werte: ReturnType<typeof marken>): Record<string, string> {
  return Object.fromEntries(Object.entries(werte).map(([code, { text }]) => [code, text]));
}

test('blank words of the engine leave no trace in the rows', () => {
  const wort = (text: string) => ({ text, confidence: 80.4, bbox: { x0: 0, y0: 0, x1: 9, y1: 9 } });
  // Lists are missing on purpose at two levels: a block without paragraphs and a line without
  // words must both count as empty.
  const lines = [{ words: [wort('Anna'), wort(' '), wort('Berg ')] }, { words: [wort(' ')] }, {}];
  const { zeilen } = seiteAusErkennung({ blocks: [{}, { paragraphs: [{ lines }] }] }, 10, 10);
  expect(zeilen.map(({ text, konf }) => [text, konf])).toEqual([['Anna Berg', 80]]);
});

test('a value ends at a wide gap, and one of a single letter is no value', () => {
  const seite = blatt('Name: X\nName: – Anna Berg          Nr. 7');
  expect(wertRechts(seite, /Name/)).toEqual({ text: 'Anna Berg', konf: 90 });
  expect(wertRechts(blatt('NameAnna Berg'), /Name/)?.text).toBe('Anna Berg');
});

test('values stand above or below their caption, near it and not beside it', () => {
  const seite = blatt(
    ['BERG           fremd', 'Name           Ort', 'ANNA', '', '', '', 'zu weit'].join('\n'),
  );
  expect(wertUnter(seite, /Name/)?.text).toBe('ANNA');
  expect(wertUnter(blatt('Name\n\n\n\n\nANNA'), /Name/)).toBeNull();
  expect(wertUnter(blatt('Name\n          ANNA'), /Name/)).toBeNull();
  expect(wertUeber(blatt('BERG\nName'), /Name/)?.text).toBe('BERG');
  expect(wertUeber(blatt('Name      BERG'), /Name/)).toBeNull();
});

test('each number on the paper has its own value', () => {
  const codes = ['1', '3', '4a', '4b', '4c', '10'];
  // The 10 that begins the date must not pass for field 10, 8 is not among the codes and so stays
  // in the text of 4a, and the second 1 must not replace BERG.
  const seite = blatt(
    [
      '1. BERG',
      '3. 10.07.1970 ULM',
      '4A. 01.02.2020 8. x 4b. 31.01.2035',
      '4c. Landratsamt',
      'Musterkreis.',
      '1. BER',
    ].join('\n'),
  );
  expect(texte(marken(seite, codes, { mehrzeilig: ['4c'] }))).toEqual({
    '1': 'BERG',
    '3': '10.07.1970 ULM',
    '4a': '01.02.2020 8. x',
    '4b': '31.01.2035',
    '4c': 'Landratsamt Musterkreis',
  });
});

test('the table of classes takes only whole dates and every class once', () => {
  const seite = blatt(
    ['B 01.02.1990 31.01.2035 79.03', 'B 05.06.2001', 'A 01.02.90', 'BE 07.08.1999 95;'].join('\n'),
  );
  const { zeilen } = klassenTabelle(seite, HEUTE);
  expect(klassenTabelleText(zeilen)).toBe(
    'B: ab 01.02.1990 bis 31.01.2035, Schlüsselzahl 79.03; BE: ab 07.08.1999, Schlüsselzahl 95',
  );
});

test('a date is as sure as it was read', () => {
  const lesen = (text: string) => datumKandidat(text, 90, 'marke', 'geburt', HEUTE);
  expect(lesen('10.07.1970')).toMatchObject({ wert: '1970-07-10', konf: 90, ok: true });
  // No month 28 exists, so it is taken as 08, at the price of a lower confidence.
  expect(lesen('23.28.37')).toMatchObject({ wert: '1937-08-23', konf: 55, ok: true });
  expect(lesen('am 31.13.1970')).toMatchObject({ wert: '31.13.1970', konf: 40, ok: false });
  expect(lesen('Ulm')).toBeNull();
});

test('the second half of a page adds only what the first lacks', () => {
  // „Berg Ulm“ goes because bergulm is part of annabergulm and the boxes overlap; „Nr 7“ goes
  // wherever it stands, since both forms are nr7.
  const vereint = seitenVereinen(blatt('Anna Berg Ulm\nNr. 7'), blatt('Berg Ulm\n\nNr 7\nneu'));
  expect(vereint.zeilen.map(({ text }) => text)).toEqual(['Anna Berg Ulm', 'Nr. 7', 'neu']);
});
