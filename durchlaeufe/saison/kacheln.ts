// Draws the street map's tiles: the Baltic between Kiel and the Schlei, and land everywhere else.
import { crc32, deflateSync } from 'node:zlib';
import type { Lage } from './welt.ts';

const PUNKTE = 256;
const LAND = [0xf2, 0xee, 0xe1];
const SEE = [0xb4, 0xd2, 0xe4];

/** Its coast, roughly, from the north southwards and round the bays. */
const OSTSEE: readonly Lage[] = [
  [55.2, 10.3],
  [54.83, 9.98],
  [54.74, 10.0],
  [54.684, 10.034],
  [54.686, 10.006],
  [54.694, 9.984],
  [54.68, 9.976],
  [54.676, 10.004],
  [54.67, 10.032],
  [54.58, 10.03],
  [54.53, 10.03],
  [54.49, 9.95],
  [54.475, 9.845],
  [54.46, 9.86],
  [54.478, 10.02],
  [54.456, 10.196],
  [54.425, 10.17],
  [54.39, 10.18],
  [54.33, 10.145],
  [54.32, 10.15],
  [54.36, 10.185],
  [54.403, 10.2145],
  [54.425, 10.28],
  [54.43, 10.42],
  [54.32, 10.67],
  [54.2, 11.2],
  [55.2, 11.2],
];

/** The PNG of the address `…/zoom/x/y.png`. */
export function kachel(adresse: string): Buffer {
  // Only the last three numbers count, so a port or another number earlier in the address does no
  // harm.
  const [zoom = 0, x = 0, y = 0] =
    adresse
      .match(/\d+(?=\/|\.png)/g)
      ?.slice(-3)
      .map(Number) ?? [];
  const zeilen = Array.from({ length: PUNKTE }, (_, zeile) => {
    // Turns the row back into a latitude by the inverse Mercator projection. At zoom 0, row 128
    // gives 0 and thus the equator.
    const merkator = Math.PI * (1 - (2 * (y + zeile / PUNKTE)) / 2 ** zoom);
    const ufer = uferAuf((Math.atan(Math.sinh(merkator)) * 180) / Math.PI);
    const farben = Array.from({ length: PUNKTE }, (_, spalte) => {
      const laenge = ((x + spalte / PUNKTE) / 2 ** zoom) * 360 - 180;
      // An odd number of coast crossings to the west means sea. At 55° north the coast crosses at
      // about 10.13 and 11.2, so 10.5 has one and is sea, while 9 has none and 12 has two.
      return ufer.filter((l) => l < laenge).length % 2;
    });
    // In a PNG each row begins with the number of its filter; 0 stands for none.
    return [0, ...farben];
  });
  return png(Buffer.from(zeilen.flat()));
}

/** Where the coast crosses a latitude. */
function uferAuf(breite: number): number[] {
  return OSTSEE.flatMap(([b1, l1], i) => {
    const [b2, l2] = OSTSEE[(i + 1) % OSTSEE.length] ?? [b1, l1];
    // Ends on the same side give no crossing. That also leaves out level edges, for which the
    // division would be by zero.
    return b1 > breite === b2 > breite ? [] : l1 + ((breite - b1) / (b2 - b1)) * (l2 - l1);
  });
}

/** Each point names one of the two colours. */
function png(punkte: Buffer): Buffer {
  const kopf = Buffer.alloc(13);
  kopf.writeUInt32BE(PUNKTE, 0);
  kopf.writeUInt32BE(PUNKTE, 4);
  kopf.set([8, 3], 8);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    abschnitt('IHDR', kopf),
    abschnitt('PLTE', Buffer.from([...LAND, ...SEE])),
    abschnitt('IDAT', deflateSync(punkte)),
    abschnitt('IEND', Buffer.alloc(0)),
  ]);
}

/**
 * The length counts the content alone, but the checksum covers the type as well. Both are written
 * into one buffer, whose halves then go before and after the body.
 */
function abschnitt(art: string, inhalt: Buffer): Buffer {
  const rumpf = Buffer.concat([Buffer.from(art), inhalt]);
  const rahmen = Buffer.alloc(8);
  rahmen.writeUInt32BE(inhalt.length, 0);
  rahmen.writeUInt32BE(crc32(rumpf), 4);
  return Buffer.concat([rahmen.subarray(0, 4), rumpf, rahmen.subarray(4)]);
}
