/*
 * Checks that the place is written over in photos, PNG parts and films without moving a byte, and
 * that other files come back untouched. The inputs are put together from small pieces of bytes,
 * since the code under test looks for known signs and never decodes a picture. Where a whole file
 * is expected, it is built by the same helpers as the input.
 */
import { expect, test } from 'vitest';
import { crc32 } from '../../austausch/regeln/austausch/crc32.ts';
import { BREITE, kameranotizen } from '../beispiele/foto.ts';
import { dateiOhneAufnahmeort, ohneAufnahmeort } from './aufnahmeort.ts';

const text = (wert: string) => new TextEncoder().encode(wert);
const verbunden = (...teile: BlobPart[]) => bytesAus(new Blob(teile));
/**
 * The start of a JPEG. Without a known start `ohneAufnahmeort` does not search at all.
 */
const FOTO = Uint8Array.of(0xff, 0xd8, 0xff);
const bytesAus = async (datei: Blob) => new Uint8Array(await datei.arrayBuffer());

test.each([
  ['as the camera notes it', kameranotizen()],
  ['as the camera notes it, the other way round', kameranotizen(false)],
  ['as an attribute', text(`<rdf exif:GPSLatitude="${BREITE}">`)],
  ['as an element', text(`<exif:GPSLatitude>${BREITE}</exif:GPSLatitude>`)],
  ['in other quotes, on lines of its own', text(`<rdf exif:GPSLatitude\n  =\r\n '\n${BREITE}'>`)],
  ['as an element on several lines', text(`<GpsLatitude\n a="b">\n\t${BREITE}\n</GpsLatitude>`)],
])('a photo is as long as before, and tells no place: %s', async (_, notizen) => {
  const foto = await verbunden(FOTO, 'Bild davor', notizen, 'Bild danach');
  // A copy, to show that the input itself is not written to.
  const vorher = foto.slice();
  const neu = ohneAufnahmeort(foto);
  expect(foto).toEqual(vorher);
  // This way cuts the file into pieces instead of copying it, and must arrive at the same bytes.
  expect(await bytesAus(await dateiOhneAufnahmeort(new Blob([foto])))).toEqual(neu);
  // Gives one character for each byte, so the lengths can be compared.
  const gelesen = new TextDecoder('latin1').decode(neu);
  expect(gelesen).toHaveLength(foto.length);
  expect(gelesen).not.toContain('54');
  expect(gelesen).toMatch(/^...Bild davor(II|MM|<).*Bild danach$/s);
  // How the camera was held still turns the picture.
  if (notizen.length === 62) expect(neu.slice(0, 35)).toEqual(foto.slice(0, 35));
});

test('the parts of a PNG keep checksums that fit', async () => {
  // Name and content together, because the checksum of a PNG part covers both, while its length
  // counts the content alone: hence the 4 taken off below.
  const teil = await verbunden('eXIf', kameranotizen());
  const zahl = (wert: number) => new Uint8Array(new Uint32Array([wert]).buffer).reverse();
  const png = (inhalt: Uint8Array<ArrayBuffer>) =>
    verbunden(
      Uint8Array.of(0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10),
      ...[zahl(inhalt.length - 4), inhalt, zahl(crc32(inhalt))],
      ...[zahl(0), 'IEND', zahl(crc32(text('IEND')))],
    );
  // Behind a JPEG start the same notes are written over but no checksum is touched. Cutting that
  // start off leaves the part that the PNG should hold, and `png` works out its sum afresh.
  const ohneOrt = ohneAufnahmeort(await verbunden(FOTO, teil)).slice(FOTO.length);
  expect(ohneAufnahmeort(await png(teil))).toEqual(await png(ohneOrt));
});

test('films play as before, and tell no place, also behind a photo', async () => {
  const kasten = (art: string, ...inhalt: BlobPart[]) => kastenAus(art, false, inhalt);
  const langer = (art: string, ...inhalt: BlobPart[]) => kastenAus(art, true, inhalt);
  // The size counts the head too: `qt  ` gives 4 + 8 = 12. The long form writes 1 there and the
  // true size in 8 bytes behind the name, so the head has 16.
  const kastenAus = async (art: string, lang: boolean, inhalt: BlobPart[]) => {
    const innen = await verbunden(...inhalt);
    const kopf = new DataView(new ArrayBuffer(lang ? 16 : 8));
    kopf.setUint32(0, lang ? 1 : innen.length + 8);
    if (lang) kopf.setBigUint64(8, BigInt(innen.length + 16));
    [...art].forEach((zeichen, i) => {
      kopf.setUint8(4 + i, zeichen.charCodeAt(0));
    });
    return verbunden(kopf.buffer, innen);
  };
  // The place lies in a track and, in the long form, directly in `moov`. The outer `meta` and the
  // word `udta` within `mdat` must survive.
  const film = async (art: string, ort: string) =>
    verbunden(
      await kasten('ftyp', 'qt  '),
      // A picture needs what stands here.
      await kasten('meta', 'Bild'),
      await langer('mdat', 'udta'),
      await langer(
        'moov',
        await kasten('mvhd', 'Dauer'),
        await kasten('trak', await kasten('tkhd', 'Drehung'), await kasten(art, ort)),
        await langer(art, ort),
      ),
    );
  // As long as the place with its two blanks, so no size around it changes.
  const nichts = '\0'.repeat(20);
  for (const art of ['udta', 'meta']) {
    // What held the place should end up as a `free` part full of zeros.
    const [einer, leerer] = [await film(art, '+54.3210+010.1234/  '), await film('free', nichts)];
    for (const davor of ['', FOTO]) {
      // Twice in a row, so the search has to go on behind the first film.
      const datei = await verbunden(davor, einer, einer);
      expect(ohneAufnahmeort(datei)).toEqual(await verbunden(davor, leerer, leerer));
    }
  }
});

test.each([
  ['a text of such signs', text('II*\0 GPSLatitude MM\0* \x89PNG moov Vertrag')],
  ['photos that are packed into another file', await verbunden('PK', FOTO, kameranotizen())],
])('any other file stays the very same: %s', (_, datei) => {
  // The same object, not just equal bytes: nothing was copied.
  expect(ohneAufnahmeort(datei)).toBe(datei);
});
