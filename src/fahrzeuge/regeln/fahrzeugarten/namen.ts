/** A name as it is stored: one blank in place of any white space, none at the ends. */
export function reinerName(eingabe: unknown): string {
  return String(eingabe ?? '')
    .replace(/\s+/g, ' ')
    .trim();
}

/** Letter case does not make two names. */
export function gleicherName(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase();
}
