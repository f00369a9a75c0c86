export const KENNUNG = new TextEncoder().encode('DROVALIN-SICHERUNG\n');

/** The signature and the flag behind it that says whether the rest is encrypted. */
export const VORSPANN_BYTES = KENNUNG.length + 1;

export const OFFEN = 0;
export const VERSCHLUESSELT = 1;

/** The first 20 bytes of a file are enough for the answer. */
export function beginntMitKennung(bytes: Uint8Array): boolean {
  return bytes.length >= VORSPANN_BYTES && KENNUNG.every((byte, i) => byte === bytes[i]);
}

export function istVerschluesselt(bytes: Uint8Array): boolean {
  return beginntMitKennung(bytes) && bytes[KENNUNG.length] === VERSCHLUESSELT;
}
