/** A part of a file that is written over. */
export interface Stelle {
  readonly ab: number;
  /** What stands there then. */
  readonly neu: Uint8Array<ArrayBuffer>;
}

/** Four signs by which parts of files are known, as one number. */
export function vierZeichen(text: string): number {
  return Array.from(text).reduce((zahl, zeichen) => (zahl << 8) | zeichen.charCodeAt(0), 0);
}
