/*
 * Maps each object's id to its current `bezeichnung` as text, empty where there is none; for a
 * repeated id the last entry wins.
 */
import { gemerkt } from './gemerkt.ts';
import type { Satz } from './saetze.ts';
import type { Stand } from './verlauf.ts';

export type Namen = ReadonlyMap<string, string>;

/** The names of objects by their identifiers. */
export const namenVon = gemerkt(
  (staende: readonly Stand<Satz>[]): Namen =>
    new Map(
      staende.map(({ objekt, aktuell }) => [objekt.id, String(aktuell.werte['bezeichnung'] ?? '')]),
    ),
);
