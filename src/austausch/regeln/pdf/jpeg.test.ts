/*
 * Checks that the size and number of components are read from JPEG headers, and that unsuitable,
 * cut off or damaged data is answered with null or a usable size. Sample files give the plain
 * cases; the others are made by changing their bytes.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { jpegInfo } from './index.ts';

test.each([
  ['farbe.jpg', { breite: 40, hoehe: 20, komponenten: 3 }],
  ['progressiv.jpg', { breite: 40, hoehe: 20, komponenten: 3 }],
  ['grau.jpg', { breite: 30, hoehe: 50, komponenten: 1 }],
  ['cmyk.jpg', null],
  ['bild.png', null],
])('%s reads as %j', (datei, erwartet) => {
  expect(jpegInfo(beispiel(datei))).toEqual(erwartet);
});

test('the size is found behind fill bytes, stray bytes and markers without a length', () => {
  const bytes = beispiel('farbe.jpg');
  // After the start come a stray zero, a marker without a length (01) and two fill bytes; the
  // sample follows without its own start marker.
  const davor = Uint8Array.of(0xff, 0xd8, 0x00, 0xff, 0x01, 0xff, 0xff);
  expect(jpegInfo(Uint8Array.of(...davor, ...bytes.slice(2)))).toEqual(jpegInfo(bytes));
});

test('a picture whose data begins before its header is refused', () => {
  const bytes = beispiel('farbe.jpg');
  // Scan data is announced by the marker DA, here with an empty segment of length 2.
  const scan = Uint8Array.of(0xff, 0xd8, 0xff, 0xda, 0, 2);
  expect(jpegInfo(Uint8Array.of(...scan, ...bytes.slice(2)))).toBeNull();
});

test('a picture cut off anywhere before the end of its header is refused', () => {
  const bytes = beispiel('farbe.jpg');
  const kopf = bytes.findIndex((byte, i) => byte === 0xff && bytes[i + 1] === 0xc0);
  expect(kopf).toBeGreaterThan(0);
  // The longest piece ends after the width and lacks just the byte with the number of components.
  for (let ende = 0; ende <= kopf + 9; ende++) expect(jpegInfo(bytes.slice(0, ende))).toBeNull();
});

test('damaged headers give a size or null, never a crash', () => {
  const bytes = beispiel('progressiv.jpg');
  let zufall = 7;
  const naechste = (grenze: number) => {
    // A fixed start value makes each run damage the same bytes, so a failure can be repeated.
    zufall = (zufall * 48_271) % 2_147_483_647;
    return zufall % grenze;
  };
  for (let lauf = 0; lauf < 3000; lauf++) {
    const kaputt = bytes.slice(0, 12 + naechste(bytes.length));
    // The first two bytes stay intact, otherwise the data would be refused at once as no JPEG.
    for (let i = 0; i < 8; i++) kaputt[2 + naechste(kaputt.length - 2)] = naechste(256);
    const info = jpegInfo(kaputt);
    if (info) expect(Math.min(info.breite, info.hoehe, info.komponenten)).toBeGreaterThan(0);
  }
});

function beispiel(name: string): Uint8Array {
  return new Uint8Array(readFileSync(new URL(`beispiele/${name}`, import.meta.url)));
}
