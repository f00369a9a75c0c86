/*
 * Checks the PDF of the travel book from raw trip to printed text. Each test builds a raw trip
 * with the example helpers, passes it through `bauen` and `pdf`, and then compares the returned
 * counts or the texts that `seiten` reads out of the bytes. Unlike its counterpart for the manual,
 * `seiten` keeps the footer, so the last two texts of a page are the footer line and the page
 * number.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { roheintrag, rohereignis, rohreise, rohtag } from './beispiele/reise.ts';
import * as Rizirevov from './rizirevov/index.ts';

const FOTO = new Uint8Array(
  readFileSync(new URL('../../austausch/regeln/pdf/beispiele/farbe.jpg', import.meta.url)),
);
const KARTE = { bytes: FOTO, beschriftung: 'Ohne Kartenhintergrund.' };
/**
 * Turns each switch off by name. Tests spread it first and then switch on what they look at, so
 * other sections cannot add texts or maps to the result.
 */
const NICHTS = Object.fromEntries(Rizirevov.SCHALTER.map(({ key }) => [key, false]));

/** The texts of each page; umlauts stand in octal numbers. */
function seiten({ bytes }: { bytes: Uint8Array }): string[][] {
  const datei = new TextDecoder('latin1').decode(bytes);
  return [...datei.matchAll(/<< \/Length \d+ >>\nstream\n(.*?)\nendstream/gs)].map(
    ([, inhalt = '']) => [...inhalt.matchAll(/\((.*)\) Tj/g)].map(([, text = '']) => text),
  );
}

test('of seventy photos sixty go in, and one that is missing leaves no room for another', () => {
  const ereignisse = Array.from({ length: 70 }, (_, i) => roheintrag(`er-${i}`, { hatFoto: true }));
  const buch = Rizirevov.bauen(rohreise({ tage: [rohtag(1, { ereignisse })] }), {});
  const fotos = Object.fromEntries(buch.bildIds.map((id) => [id, FOTO]));
  expect(Rizirevov.pdf(buch, fotos)).toMatchObject({ bilder: 60, ohneBild: 0, zuViele: 10 });
  // The third photo is among the first sixty. Its place stays empty and is not given to number 61,
  // so the counts become 59, 1 and still 10.
  const { 'er-2': _, ...ohneDrittes } = fotos;
  const pdf = Rizirevov.pdf(buch, ohneDrittes);
  expect(pdf).toMatchObject({ bilder: 59, ohneBild: 1, zuViele: 10 });
  expect(seiten(pdf).flat().join(' ')).toContain(
    'Die Seite in Drovalin zeigt alle \\(10 weitere\\).',
  );
});

test('a map that is wanted and missing is told in its place', () => {
  const buch = Rizirevov.bauen(rohreise(), {
    ...NICHTS,
    uebersichtskarte: true,
    tage: true,
    tageskarten: true,
  });
  // Two ways for a map to be missing: null for the whole trip, and three bytes that are no JPEG
  // for the second day. Both count in `ohneKarte`.
  const tage = { 'tg-1': KARTE, 'tg-2': { ...KARTE, bytes: new Uint8Array(3) } };
  const pdf = Rizirevov.pdf(buch, {}, { karten: { reise: null, tage } });
  expect(pdf).toMatchObject({ karten: 1, ohneKarte: 3 });
  expect(
    seiten(pdf)
      .flat()
      .filter((text) => text.startsWith('\\(Keine Karte')),
  ).toHaveLength(3);
});

test('with every switch off there are title page, heading and page numbers', () => {
  const pdf = Rizirevov.pdf(Rizirevov.bauen(rohreise(), NICHTS), {}, { datum: '2026-07-05T12:00' });
  const zeitraum = '01.07.2026 bis 03.07.2026';
  expect(seiten(pdf)).toEqual([
    [
      'RIZIREVOV',
      'Sommer',
      zeitraum,
      'Erstellt mit Drovalin am 05.07.2026',
      'Drovalin \\267 Rizirevov Sommer',
      'Seite 1 von 2',
    ],
    ['Sommer', zeitraum, 'Drovalin \\267 Rizirevov Sommer', 'Seite 2 von 2'],
  ]);
});

test('a long title leaves room in the footer for the date of the printing', () => {
  // The title has 198 characters, too many for the footer, so it has to be the title that is
  // shortened and not the date.
  const reise = rohreise({ titel: 'Überquerung der Alpen '.repeat(9) });
  const buch = Rizirevov.bauen(reise, { druckDatum: true }, { datum: '2026-07-05T12:00' });
  const fuesse = seiten(Rizirevov.pdf(buch)).map((texte) => texte.at(-2));
  for (const fuss of fuesse) {
    // `\205` is the ellipsis that ends the shortened title, `\267` the dot before the date.
    expect(fuss).toMatch(/\\205 \\267 Ausgedruckt am 05\.07\.2026, 12:00 Uhr$/);
  }
});

test('an emoji is left out, for it would print as two question marks', () => {
  // The hand carries a skin tone and the flag consists of two signs, so removing single code
  // points of the simple kind would leave remains. The space before them goes as well.
  const ereignisse = [roheintrag('er-1', { text: 'Was für ein Tag 👍🏽 🇩🇪', zeit: '' })];
  const buch = Rizirevov.bauen(rohreise({ tage: [rohtag(1, { ereignisse })] }), {});
  expect(seiten(Rizirevov.pdf(buch)).flat()).toContain('Notiz: Was f\\374r ein Tag');
  // `bauen` keeps this title, as it is not blank. It becomes empty only when the PDF drops the
  // emojis, so the PDF needs its own fallback.
  const nurEmojis = Rizirevov.bauen(rohreise({ titel: '🚐⛵' }), NICHTS);
  expect(seiten(Rizirevov.pdf(nurEmojis))[1]?.[0]).toBe('Rizirevov');
});

test('a fault says when, what and how bad, as far as that is known', () => {
  const stoerung = { artName: 'Störung' };
  // The first fault has all its parts; the second has no date or time and is printed with the name
  // of its kind alone.
  const rohEreignisse = [
    rohereignis({ ...stoerung, text: 'Pumpe', einschraenkung: 'Nicht einsatzfähig' }),
    rohereignis({ ...stoerung, datum: '', zeit: '' }),
  ];
  const buch = Rizirevov.bauen(rohreise({ rohEreignisse }), { ...NICHTS, stoerungen: true });
  expect(seiten(Rizirevov.pdf(buch))[1]).toEqual(
    expect.arrayContaining([
      'St\\366rung',
      '01.07.2026, 09:00: Pumpe \\(Nicht einsatzf\\344hig\\)',
    ]),
  );
});

test('the name of the file has no sign that a system refuses', () => {
  // Umlauts, hyphens and underscores stay, other signs go. A title of which nothing is left
  // becomes "Reise".
  const name = (titel: string) => Rizirevov.dateiName({ titel });
  expect(name(' Sommer / 2026! ')).toBe('Rizirevov_Sommer_2026.pdf');
  expect(name('Über_Öl-Köln')).toBe('Rizirevov_Über_Öl-Köln.pdf');
  expect(name('…!?')).toBe('Rizirevov_Reise.pdf');
});
