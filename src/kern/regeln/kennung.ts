/**
 * A new identifier: the prefix of its kind, a hyphen and a random UUID. Without a source of UUIDs
 * (a page without a secure address) time and chance stand in; the prefix still ends at the first
 * hyphen.
 */
export function neueId(praefix: string): string {
  if (typeof globalThis.crypto?.randomUUID === 'function') {
    return `${praefix}-${crypto.randomUUID()}`;
  }
  const zufall = Math.random().toString(36).slice(2, 10);
  return `${praefix}-${Date.now().toString(36)}-${zufall}`;
}

/** The prefix with its hyphen, or nothing for an identifier without one. */
export function praefixVon(id: string): string | null {
  const ende = id.indexOf('-');
  return ende > 0 ? id.slice(0, ende + 1) : null;
}

/** Whether a text from another person could be one: it will stand in addresses and name things in tables. */
export function kannKennungSein(text: string): boolean {
  return /^[a-z]+-[\w-]{1,80}$/i.test(text);
}
