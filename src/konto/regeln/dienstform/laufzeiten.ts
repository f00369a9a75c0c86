import { istTafel } from '../../../kern/regeln/werte.ts';
import { kanonisch } from './kanonisch.ts';

/** When a device made or fetched something. */
const LAUFZEITEN = ['erstelltAm', 'aktualisiertAm', 'rueckAb', 'erfasstAm', 'zurueckAm', 'inhalt'];

/**
 * Whether two versions say the same and only came about at other times, as when two devices of a
 * borrower each take up the same lending. Then the user has nothing to decide.
 */
export function nurZeitenAnders(a: unknown, b: unknown): boolean {
  return kanonisch(ohneLaufzeiten(a)) === kanonisch(ohneLaufzeiten(b));
}

function ohneLaufzeiten(wert: unknown): unknown {
  if (Array.isArray(wert)) return wert.map(ohneLaufzeiten);
  if (!istTafel(wert)) return wert;
  return Object.fromEntries(
    Object.entries(wert).flatMap(([name, inhalt]) =>
      LAUFZEITEN.includes(name) ? [] : [[name, ohneLaufzeiten(inhalt)]],
    ),
  );
}
