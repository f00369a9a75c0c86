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
  if (typeof wert !== 'object' || wert === null || istDateiinhalt(wert)) return wert;
  if (Object.isFrozen(wert)) return wert;
  for (const inhalt of Object.values(wert)) eingefroren(inhalt);
  return Object.freeze(wert);
}
