/*
 * Puts the cards of all sources into one row of fixed order; a source without a question may leave
 * null in its place, which mitLuecken drops before it lays the cards out.
 */
import type { Bedienung } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { endeKarte } from '../letzterTag.ts';
import { kreuzKarte } from '../seemannschaft/kreuzen/karte.ts';
import { manoeverKarten } from '../seemannschaft/manoever/karten.ts';
import { motorstoppKarten } from './motorstopp.ts';
import { ortKarte } from './ort.ts';

/** The cards between the header and the pages, the most pressing first. */
export function kartenBauen(c: Cockpitdaten, b: Bedienung): (HTMLElement | null)[] {
  return [
    ...manoeverKarten(c, b),
    kreuzKarte(c.id, c.see?.kreuzen ?? null, b),
    ...motorstoppKarten(c, b),
    ortKarte(c, b),
    endeKarte(c),
  ];
}
