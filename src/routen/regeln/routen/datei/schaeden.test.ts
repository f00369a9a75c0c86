/*
 * Feeds the route reader broken, endless and extremely nested input, and the thinning a track of
 * growing zigzags. The sample files are loaded once and shared: beschaedigt picks one, damages it
 * round by round and hands the text to the reader. Its answer must then be either a refusal with a
 * known message or a route whose points keep the rules. The remaining tests hold the time or the
 * size of the answer under a limit.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { wuerfel } from '../../../../kern/regeln/beispiele/wuerfel.ts';
import * as Routen from '../index.ts';

const ORDNER = new URL('beispiele/', import.meta.url);
const DATEIEN = readdirSync(ORDNER).map((name) => readFileSync(new URL(name, ORDNER), 'utf8'));
const FEHLER =
  /^(Dieses Format kenne ich nicht\.|Die Datei lässt sich nicht lesen\.|In der Datei steht keine Route)/;

/** Breaks a file in one to four places: cuts, repeats, foreign pieces and characters that mean something. */
function beschaedigt(zufall: (unter: number) => number): string {
  const eine = <T>(liste: readonly T[]) => liste[zufall(liste.length)] as T;
  const splitter = [
    '<',
    '>',
    '"',
    "'",
    '/',
    '<!--',
    '-->',
    '</name>',
    '<name>',
    '<![CDATA[',
    ']]>',
  ];
  // The first reference lies one above the highest code point, the second is half a surrogate
  // pair, and 1e999 parses to Infinity.
  splitter.push('&#x110000;', '&#55357;', '1e999', '-', ',', '{', '[', ']', 'null', '\0', '\uD83D');
  let text = eine(DATEIEN);
  for (let i = zufall(4); i >= 0; i--) {
    // The extra one lets a cut begin behind the last character, so pieces are also appended.
    const von = zufall(text.length + 1);
    const bis = von + zufall(eine([2, 20, 2000]));
    const fremd = eine(DATEIEN);
    // The empty piece deletes the range, while the doubled one repeats it in place.
    const stueck = [
      eine(splitter),
      '',
      text.slice(von, bis).repeat(2),
      fremd.slice(zufall(fremd.length)),
    ];
    text = text.slice(0, von) + eine(stueck) + text.slice(bis);
  }
  return text;
}

test('whatever is broken in a file, there is a sound route or a reason', () => {
  const zufall = wuerfel(20260504).zahl;
  let gelesene = 0;
  for (let i = 0; i < 4000; i++) {
    const ergebnis = Routen.lesen(beschaedigt(zufall), 'tour.gpx');
    if (!ergebnis.ok) {
      expect(ergebnis.fehler).toMatch(FEHLER);
      continue;
    }
    gelesene++;
    const { punkte, laengeKm } = ergebnis;
    expect(punkte.length).toBeGreaterThanOrEqual(2);
    expect(punkte.at(-1)?.km).toBe(laengeKm);
    expect(punkte.every((p) => Math.abs(p.breite) <= 90 && Math.abs(p.laenge) <= 180)).toBe(true);
    // The first point is compared with 0. Equal distances pass, since neighbouring points may
    // coincide.
    expect(punkte.every((p, j) => p.km >= (punkte[j - 1]?.km ?? 0))).toBe(true);
  }
  // Both bounds keep the loop meaningful: with nearly all files refused, or nearly all read, one
  // of the branches would hardly be tested.
  expect(gelesene).toBeGreaterThan(1000);
  expect(gelesene).toBeLessThan(3900);
});

// Each of these takes minutes as soon as the reader looks for the same missing end again and again.
test.each([
  ['comments without an end', '<gpx>', '<!--', ''],
  ['tags without an end', '<gpx>', '<trkpt ', ''],
  ['elements without an end', '<gpx>', '<trkpt lat="1" lon="2">', ''],
  ['elements with one end for all', '<kml>', '<Placemark><LineString>', '</Placemark>'],
  ['CDATA sections without an end', '<gpx><metadata><name>', '<![CDATA[', '</name></metadata>'],
  ['attributes without an end', '<gpx><trkpt ', 'lat=', '>'],
])('3 MB of %s are read in one go', (_, anfang, teil, ende) => {
  // repeat drops the fraction: 7 characters give 428571 pieces.
  const text = anfang + teil.repeat(3_000_000 / teil.length) + ende;
  const beginn = performance.now();
  Routen.lesen(text);
  expect(performance.now() - beginn).toBeLessThan(4000);
});

test('geometries nested deeper than any program can follow are refused with a reason', () => {
  const tiefe = 100_000;
  // The brackets all match, so depth is the only trouble.
  const anfang = '{"type":"GeometryCollection","geometries":['.repeat(tiefe);
  expect(Routen.lesen(anfang + ']}'.repeat(tiefe))).toEqual({
    ok: false,
    fehler: expect.stringMatching(FEHLER),
  });
});

test('a recording that zigzags ever wider is thinned without overflow or endless time', () => {
  const punkte = Array.from({ length: 100_000 }, (_, i) => ({
    breite: (i % 2 ? 1 : -1) * i * 0.0004,
    laenge: i * 0.00001,
  }));
  const beginn = performance.now();
  expect(Routen.vereinfachen(punkte, 800).length).toBeLessThanOrEqual(800);
  expect(performance.now() - beginn).toBeLessThan(4000);
});
