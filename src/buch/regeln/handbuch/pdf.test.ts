/*
 * Checks the finished manual by its counts, its file name and the texts read back from the PDF
 * bytes. The JPEG files are loaded once into `ALLE` and shared by the tests, which replace single
 * pictures in a copy. `seiten` turns the bytes into a list of texts for each page, so a test can
 * look at the first page or at the last text above the footer.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { jpegInfo } from '../../../austausch/regeln/pdf/index.ts';
import * as Handbuch from './index.ts';

/**
 * The path is relative, so the tests have to be started in the folder that holds `public`.
 */
const ALLE = Object.fromEntries(
  Handbuch.BILDER.map((id) => [id, new Uint8Array(readFileSync(`public/handbuch/${id}.jpg`))]),
);
const VERSION = '2.0.151';

/** The texts of each page, without its footer; umlauts stand in octal numbers. */
function seiten({ bytes }: { bytes: Uint8Array }): string[][] {
  // Latin-1 gives one character for each byte, so the picture data in the file cannot upset the
  // decoding.
  const datei = new TextDecoder('latin1').decode(bytes);
  return [...datei.matchAll(/<< \/Length \d+ >>\nstream\n(.*?)\nendstream/gs)].map(
    ([, inhalt = '']) =>
      [...inhalt.matchAll(/\((.*)\) Tj/g)].map(([, text = '']) => text).slice(0, -2),
  );
}

test('the pictures are of a kind that the PDF takes, and small enough for every device', () => {
  for (const [id, bytes] of Object.entries(ALLE)) {
    expect(jpegInfo(bytes), id).toEqual({ breite: 600, hoehe: 1080, komponenten: 3 });
  }
  const summe = Object.values(ALLE).reduce((bisher, { length }) => bisher + length, 0);
  expect(summe).toBeLessThan(2_000_000);
});

test('the whole manual places 33 pictures, and is made without any', () => {
  const pdf = Handbuch.pdf('de', ALLE, { version: VERSION });
  expect(pdf).toMatchObject({ name: 'Drovalin_Handbuch_2.0.151.pdf', bilder: 33, ohneBild: 0 });
  expect(seiten(pdf)[0]).toContain('Stand: Version: 2.0.151');
  // Twenty zero bytes are no JPEG, so this one picture gives way to its note: 32 placed and 1
  // missing still make 33.
  const ohne = Handbuch.pdf('en', { ...ALLE, karte: new Uint8Array(20) }, { version: VERSION });
  expect(ohne).toMatchObject({ name: 'Drovalin_Manual_2.0.151.pdf', bilder: 32, ohneBild: 1 });
  expect(seiten(ohne).flat()).toContain('\\(Picture not available\\)');
  expect(Handbuch.pdf()).toMatchObject({ name: 'Drovalin_Handbuch_.pdf', bilder: 0, ohneBild: 33 });
});

test('the guide for the watch device is printed alone', () => {
  const pdf = Handbuch.pdf('en', ALLE, { version: '2.0.151 beta/1', nur: 'wachgeraet' });
  expect(pdf).toMatchObject({ name: 'Drovalin_Watch-device_2.0.151_beta_1.pdf', bilder: 1 });
  expect(seiten(pdf)[0]?.slice(0, 2)).toEqual([
    'I set up a watch device in the vehicle',
    'Drovalin \\267 2.0.151 beta/1',
  ]);
  // An unknown chapter falls back to the whole manual, which shows in the name.
  expect(Handbuch.pdf('de', {}, { nur: 'gibt-es-nicht' }).name).toBe('Drovalin_Handbuch_.pdf');
});

test.each(['de', 'en'] as const)('in %s no heading ends a page', (s) => {
  // The source has `ü` where the PDF has `\374`. Both are cut out, so "für" and "f\374r" become
  // "fr" and can be compared.
  const ohneUmlaute = (text = '') => text.replace(/\\\d+|[^ -~]|[^\w ]/g, '');
  const koepfe = Handbuch.KAPITEL.flatMap(({ bloecke }) =>
    bloecke.flatMap((b) => (b.typ === 'kopf' ? ohneUmlaute(b[s]) : [])),
  );
  // Without the pictures every page breaks elsewhere.
  const letzte = [ALLE, {}].flatMap((bilder) =>
    seiten(Handbuch.pdf(s, bilder)).map((seite) => ohneUmlaute(seite.at(-1))),
  );
  expect(letzte.filter((text) => koepfe.includes(text))).toEqual([]);
});
