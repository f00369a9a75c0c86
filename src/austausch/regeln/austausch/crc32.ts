const TABELLE = Uint32Array.from({ length: 256 }, (_, byte) => {
  let rest = byte;
  for (let bit = 0; bit < 8; bit++) rest = rest & 1 ? (rest >>> 1) ^ 0xedb88320 : rest >>> 1;
  return rest;
});

/** The checksum of ZIP archives, as an unsigned number. */
export function crc32(bytes: Uint8Array): number {
  let summe = 0xffffffff;
  for (const byte of bytes) summe = (summe >>> 8) ^ (TABELLE[(summe ^ byte) & 0xff] ?? 0);
  return (summe ^ 0xffffffff) >>> 0;
}
