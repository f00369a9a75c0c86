import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { type Fahrzeugzeile, fahrzeugZeile } from '../../fahrzeuge/seiten/zeile.ts';
import { eintraege, leer } from '../../kern/seiten/bloecke.ts';

/** The vehicles to choose from, on the way to their cases or their damage reports. */
export function fahrzeugwahl(
  fahrzeuge: readonly Fahrzeugstand[],
  zeile: (id: string) => Fahrzeugzeile,
): HTMLElement {
  return (
    eintraege(fahrzeuge.map((stand) => fahrzeugZeile(stand, zeile(stand.fahrzeug.id)))) ??
    leer('Hier ist noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.')
  );
}
