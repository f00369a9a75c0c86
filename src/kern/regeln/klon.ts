/**
 * A deep copy of a record. Contents of files stay the very same objects: they never change, and
 * copying them would cost their size again.
 */
export function klon<T>(wert: T): T {
  if (typeof wert !== 'object' || wert === null || istDateiinhalt(wert)) return wert;
  if (Array.isArray(wert)) return wert.map(klon) as T;
  const kopie: Record<string, unknown> = {};
  for (const [schluessel, inhalt] of Object.entries(wert)) {
    // Assigning would set the prototype for a key of this name.
    Object.defineProperty(kopie, schluessel, {
      value: klon(inhalt),
      enumerable: true,
      writable: true,
      configurable: true,
    });
  }
  return kopie as T;
}

function istDateiinhalt(wert: object): boolean {
  return wert instanceof Blob || wert instanceof ArrayBuffer || ArrayBuffer.isView(wert);
}
