/*
 * Loads a vehicle and lets it pass only if it belongs to the current data space and has a
 * give-away; both refusals come back as results, not as exceptions.
 */
import type { FahrzeugGeladen } from '../../fahrzeuge/daten/fahrzeuge.ts';
import type { Abgabe } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';

/** A vehicle that was given away: only then there is something to hand over. */
export async function abgegebenes(
  tuer: Daten,
  id: string,
): Promise<Ergebnis<{ geladen: FahrzeugGeladen; abgabe: Abgabe }>> {
  const geladen = await tuer.fahrzeugLaden(id);
  // A vehicle of another data space gets the same answer as an unknown id.
  if (!geladen || geladen.fahrzeug.datenraumId !== tuer.datenraumId) {
    return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
  }
  const { abgabe } = geladen.fahrzeug;
  return abgabe
    ? { ok: true, geladen, abgabe }
    : absage({ allgemein: 'Das Fahrzeug ist noch nicht abgegeben. Gib es zuerst ab.' });
}
