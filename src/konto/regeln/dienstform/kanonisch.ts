/**
 * The same data gives the same text on every device. Built by hand: an object would put names that
 * look like numbers first.
 */
export function kanonisch(wert: unknown): string {
  if (Array.isArray(wert)) return `[${Array.from(wert, kanonisch).join(',')}]`;
  if (typeof wert !== 'object' || wert === null) return JSON.stringify(wert) ?? 'null';
  const felder: string[] = [];
  for (const name of Object.keys(wert).sort()) {
    const inhalt: unknown = Reflect.get(wert, name);
    if (inhalt !== undefined) felder.push(`${JSON.stringify(name)}:${kanonisch(inhalt)}`);
  }
  return `{${felder.join(',')}}`;
}

/** Tells a changed text from an unchanged one (cyrb53), and protects nothing. */
export function abdruck(text: string): string {
  let a = 0xdeadbeef;
  let b = 0x41c6ce57;
  for (let i = 0; i < text.length; i++) {
    const zeichen = text.charCodeAt(i);
    a = Math.imul(a ^ zeichen, 2654435761);
    b = Math.imul(b ^ zeichen, 1597334677);
  }
  a = Math.imul(a ^ (a >>> 16), 2246822507) ^ Math.imul(b ^ (b >>> 13), 3266489909);
  b = Math.imul(b ^ (b >>> 16), 2246822507) ^ Math.imul(a ^ (a >>> 13), 3266489909);
  const summe = 2 ** 32 * (b & 0x1fffff) + (a >>> 0);
  return `${summe.toString(36)}:${text.length}`;
}
