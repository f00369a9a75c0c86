/*
 * Checks finished documents by writing them to a temporary folder and letting qpdf and the poppler
 * tools read them. One sample document mixes text, a table and pictures over three pages; the
 * tests compare the tools' output with what went in. The folder is made before the first test and
 * removed after the last, and the saved files share one name in it.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { programmPfad } from '../../../../werkzeug/chromium.mjs';
import { breite, neu } from './index.ts';

// Programs that nobody here wrote read the files and say what they found.

const TEXT = 'Grüße aus Ærø: „Öl“ für 12,50 € – 5° (Süd\\West) … ¿';
const FARBE = beispiel('farbe.jpg');
const GRAU = beispiel('grau.jpg');

let ordner: string;
beforeAll(() => {
  ordner = mkdtempSync(join(tmpdir(), 'pdf-'));
});
afterAll(() => rmSync(ordner, { recursive: true }));

test('a document of every kind of content is a sound file', () => {
  const pdf = gespeichert(reiseheft().bytes());
  expect(programm('qpdf', '--check', pdf)).toContain('No syntax or stream encoding errors found');
});

test('an empty document is a sound file of one page', () => {
  const bytes = neu().bytes();
  expect(programm('qpdf', '--check', gespeichert(bytes))).toContain('No syntax');
  // Seven objects plus the free entry 0 make 8: catalog, page tree, two fonts, properties, one
  // page and its content.
  expect(new TextDecoder('latin1').decode(bytes)).toContain('\nxref\n0 8\n');
});

test('the text comes back with umlauts, quotation marks and the euro sign', () => {
  const text = programm('pdftotext', '-layout', gespeichert(reiseheft().bytes()), '-');
  expect(text).toContain('Grüße aus Ærø: „Öl“ für 12,50 € – 5° (Süd\\West) … ¿');
  // The title page is the first, the texts follow on the second, and the gap of 600 points pushes
  // the table onto the third.
  expect(text).toContain('Seite 3 von 3');
});

test('title and creation time are in the properties, also in letters the fonts lack', () => {
  const angaben = programm('pdfinfo', '-rawdates', gespeichert(reiseheft().bytes()));
  expect(angaben).toMatch(/^Title: +Möwe → Ærø 😀$/m);
  expect(angaben).toMatch(/^Producer: +Drovalin$/m);
  // The time is cut to whole seconds, so the .345 of the sample is gone.
  expect(angaben).toMatch(/^CreationDate: +D:20260504101112$/m);
  expect(programm('pdfinfo', gespeichert(neu().bytes()))).toMatch(/^Title: +Dokument$/m);
});

test('pictures come back byte for byte', () => {
  const praefix = join(ordner, 'bild');
  programm('pdfimages', '-all', gespeichert(reiseheft().bytes()), praefix);
  // The saved document lies in the same folder, so the prefix picks out the extracted pictures.
  // Sorting by name restores the order in which pdfimages numbered them.
  const bilder = readdirSync(ordner).filter((name) => name.startsWith('bild-'));
  const inhalte = bilder.sort().map((name) => new Uint8Array(readFileSync(join(ordner, name))));
  expect(inhalte).toEqual([FARBE, GRAU, FARBE]);
});

test.each([false, true])('texts are measured as viewers set them (bold: %s)', (fett) => {
  // Codes 33 to 126, the printable ASCII characters without the space, which would split a word.
  const ascii = Array.from({ length: 94 }, (_, i) => String.fromCharCode(33 + i));
  const zeichen = [...ascii, ...'€‚„…‘’“”•–—™‹›äöüÄÖÜß°±²³µ·§©«»éÇñ'];
  // Between two bars, since a program may leave out or split off single marks.
  const woerter = zeichen.map((z) => `H${z.repeat(20)}H`);
  const pdf = gespeichert(neu().absatz(woerter.join('\n'), { fett, groesse: 10 }).bytes());
  // The pattern takes words that begin and end with H, so the words of the footer do not count.
  const gemessen = programm('pdftotext', '-bbox', pdf, '-').matchAll(
    /xMin="([\d.]+)".*xMax="([\d.]+)".*>H.*H</g,
  );
  const breiten = [...gemessen].map(([, links, rechts]) => Number(rechts) - Number(links));
  expect(breiten).toHaveLength(woerter.length);
  for (const [i, wort] of woerter.entries()) {
    // Three digits allow a difference below 0.0005 points; the word is passed as the message to
    // show which character is off.
    expect(breiten[i], wort).toBeCloseTo(breite(wort, 10, fett), 3);
  }
});

function reiseheft() {
  const dokument = neu({ titel: 'Möwe → Ærø 😀', datum: '2026-05-04T10:11:12.345Z' })
    .titelseite({ titel: 'Möwe' })
    .titel('Reise')
    .absatz(TEXT);
  // A picture answers with a boolean instead of the document, so the chain has to stop here.
  dokument.bild(FARBE, { unterschrift: 'Farbe' });
  dokument.bild(GRAU);
  dokument.abstand(600).tabelle([{ titel: 'Ort' }], [['Kiel'], ['Marstal']]);
  dokument.bild(FARBE);
  return dokument;
}

function gespeichert(bytes: Uint8Array): string {
  // Each call overwrites the file of the one before, so a program must have read it before the
  // next document is saved.
  const pfad = join(ordner, 'dokument.pdf');
  writeFileSync(pfad, bytes);
  return pfad;
}

function programm(name: string, ...argumente: string[]): string {
  const pfad = programmPfad(name);
  if (!pfad) throw new Error(`The program ${name} is missing: install qpdf and poppler-utils.`);
  // A program that ends with an error code makes this throw, so the test fails even before its
  // expectation is reached.
  return execFileSync(pfad, argumente, { encoding: 'utf8' });
}

function beispiel(name: string): Uint8Array {
  return new Uint8Array(readFileSync(new URL(`beispiele/${name}`, import.meta.url)));
}
