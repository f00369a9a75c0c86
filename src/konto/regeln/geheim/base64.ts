/** A call takes only so many arguments; a whole file would be too many. */
const SCHEIBE = 8192;

export function zuBase64(bytes: Uint8Array): string {
  let binaer = '';
  for (let von = 0; von < bytes.length; von += SCHEIBE) {
    binaer += String.fromCharCode(...bytes.subarray(von, von + SCHEIBE));
  }
  return btoa(binaer);
}

/** Fails on a text that is no base64. */
export function ausBase64(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text), (zeichen) => zeichen.charCodeAt(0));
}
