/*
 * Times writing and reading a container of many photos, once without a password and once with one.
 * The photos are made a single time and shared by both variants. Within a variant, reading takes
 * the container that the last writing run left in datei.
 */
import { beforeAll, expect, test } from 'vitest';
import * as Sicherung from '../src/austausch/regeln/sicherung/index.ts';
import { messe } from './messen.ts';

const FOTOS = 500;
const FOTO_BYTES = 1_000_000;
const LAEUFE = 3;

let fotos: Blob[] = [];

beforeAll(async () => {
  // Until its first page has been idle for a while, Chromium refuses more than 500 MB of blobs.
  await new Promise((weiter) => setTimeout(weiter, 5_000));
  fotos = Array.from({ length: FOTOS }, () => new Blob([rauschen(FOTO_BYTES)]));
});

test.for([
  ['open', ''],
  ['encrypted', 'Ankerplatz7'],
] as const)('a container of 500 photos of 1 MB, %s', async ([art, wort], { task }) => {
  let datei = new Blob();
  await messe({ task }, `write a container, ${art}`, LAEUFE, async () => {
    datei = await Sicherung.bauen({}, fotos, wort);
  });
  await messe({ task }, `read a container, ${art}`, LAEUFE, async () => {
    const { dateien } = await Sicherung.auspacken(datei, wort);
    expect(dateien.anzahl).toBe(FOTOS);
  });
});

/** Photos don't compress, and neither does this. */
function rauschen(bytes: number): Uint8Array<ArrayBuffer> {
  const ergebnis = new Uint8Array(bytes);
  const HOECHSTENS = 65_536;
  // getRandomValues takes at most 65,536 bytes per call. For 1,000,000 bytes that makes 15 full
  // pieces and a last one of 16,960, because subarray stops at the end of the array.
  for (let ab = 0; ab < bytes; ab += HOECHSTENS) {
    crypto.getRandomValues(ergebnis.subarray(ab, ab + HOECHSTENS));
  }
  return ergebnis;
}
