export type JpegInfo = { breite: number; hoehe: number; komponenten: number };

const BILDENDE = 0xd9;
const BILDDATEN = 0xda;

/** Reads the pixel size of a JPEG that a PDF can hold as it is; null for anything else. */
export function jpegInfo(bytes: Uint8Array): JpegInfo | null {
  if (bytes.length < 12 || bytes[0] !== 0xff || bytes[1] !== 0xd8) return null;
  const sicht = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let p = 2;
  while (p + 9 < bytes.length) {
    const marke = sicht.getUint8(p + 1);
    if (sicht.getUint8(p) !== 0xff || marke === 0xff) p += 1;
    else if (ohneLaenge(marke)) p += 2;
    else if (marke === BILDENDE || marke === BILDDATEN) return null;
    else if (beginntBild(marke)) return bildkopf(sicht, p);
    else p += 2 + sicht.getUint16(p + 2);
  }
  return null;
}

function ohneLaenge(marke: number): boolean {
  return marke === 0x01 || (marke >= 0xd0 && marke <= 0xd8);
}

/** Baseline, extended sequential and progressive pictures; viewers know no others. */
function beginntBild(marke: number): boolean {
  return marke >= 0xc0 && marke <= 0xc2;
}

function bildkopf(sicht: DataView, p: number): JpegInfo | null {
  const hoehe = sicht.getUint16(p + 5);
  const breite = sicht.getUint16(p + 7);
  const komponenten = sicht.getUint8(p + 9);
  const brauchbar = breite > 0 && hoehe > 0 && (komponenten === 1 || komponenten === 3);
  return brauchbar ? { breite, hoehe, komponenten } : null;
}
