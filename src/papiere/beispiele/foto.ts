/** Where the photo below was taken. */
export const BREITE = '54 19 N ';

/** The notes of a camera: how it was held, and where. `vorn` tells in which order the bytes stand. */
export function kameranotizen(vorn = true): Uint8Array<ArrayBuffer> {
  const sicht = new DataView(new ArrayBuffer(62));
  const zwei = (ab: number, wert: number) => sicht.setUint16(ab, wert, vorn);
  const vier = (ab: number, wert: number) => sicht.setUint32(ab, wert, vorn);
  const feld = (ab: number, name: number, typ: number, anzahl: number, wert: number) => {
    zwei(ab, name);
    zwei(ab + 2, typ);
    vier(ab + 4, anzahl);
    vier(ab + 8, wert);
  };
  zwei(0, vorn ? 0x4949 : 0x4d4d);
  zwei(2, 42);
  vier(4, 8);
  zwei(8, 2);
  feld(10, 0x0112, 4, 1, 6);
  feld(22, 0x8825, 4, 1, 38);
  zwei(38, 1);
  feld(40, 2, 2, BREITE.length, 54);
  const bytes = new Uint8Array(sicht.buffer);
  bytes.set(new TextEncoder().encode(BREITE), 54);
  return bytes;
}
