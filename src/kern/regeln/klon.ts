import type { Dateiinhalt } from './saetze.ts';

/**
 * A deep copy of a record. Contents of files stay the very same objects: they never change, and
 * copying them would cost their size again.
 */
export function klon<T>(wert: T): T {
  if (typeof wert !== 'object' || wert === null || istDateiinhalt(wert)) return wert;
  if (Array.isArray(wert)) return wert.map(klon) as T;
  return Object.fromEntries(
    Object.entries(wert).map(([schluessel, inhalt]) => [schluessel, klon(inhalt)]),
  ) as T;
}

export function istDateiinhalt(wert: unknown): wert is Dateiinhalt {
  return wert instanceof Blob || wert instanceof ArrayBuffer || ArrayBuffer.isView(wert);
}

/** The same value, which nobody can change any more. */
export function eingefroren<T>(wert: T): T {
  if (typeof wert !== 'object' || wert === null || Object.isFrozen(wert)) return wert;
  if (wert.constructor !== Object && istDateiinhalt(wert)) return wert;
  // Tens of thousands of records pass here after a start, so no list of the values is made.
  if (Array.isArray(wert)) for (const inhalt of wert) eingefroren(inhalt);
  else for (const schluessel in wert) eingefroren(wert[schluessel]);
  return Object.freeze(wert);
}
