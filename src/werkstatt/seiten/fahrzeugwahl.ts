/*
 * Draws one row per vehicle, with the link and count that the caller supplies through angaben, or
 * a hint to create a vehicle first.
 */
import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugZeile } from '../../fahrzeuge/seiten/zeile.ts';
import { eintraege, leer } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';

/** The vehicles to choose from, on the way to their cases or their damage reports. */
export function fahrzeugwahl(
  fahrzeuge: readonly Fahrzeugstand[],
  angaben: (id: string) => { href: string; anzahl: string; hinweis?: Kind },
): HTMLElement {
  const zeilen = fahrzeuge.map((stand) => {
    const { href, anzahl, hinweis } = angaben(stand.fahrzeug.id);
    // The row gets the whole list as unter besides its own vehicle, so pass the complete choice.
    return fahrzeugZeile(stand, {
      unter: fahrzeuge,
      href,
      hinweise: [h('span', { text: anzahl }), hinweis],
    });
  });
  return eintraege(zeilen) ?? leer('Hier ist noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.');
}
