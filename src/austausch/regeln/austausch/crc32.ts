const TABELLE = Uint32Array.from({ length: 256 }, (_, byte) => {
  let rest = byte;
  for (let bit = 0; bit < 8; bit++) rest = rest & 1 ? (rest >>> 1) ^ 0xedb88320 : rest >>> 1;
  return rest;
});

/** The checksum of ZIP archives, as an unsigned number. */
export function crc32(bytes: Uint8Array): number {
  let summe = 0xffffffff;
  // Counting is twice as fast here as walking with for … of.
  for (let i = 0; i < bytes.length; i++) {
    summe = (summe >>> 8) ^ (TABELLE[(summe ^ (bytes[i] ?? 0)) & 0xff] ?? 0);
  }
  return (summe ^ 0xffffffff) >>> 0;
}
