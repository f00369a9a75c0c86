/*
 * Opens the report of one event, or the page for a missing entry. An event of another kind, or one
 * without activity or section, counts as missing, and only afterwards is the vehicle's comparison
 * loaded.
 */
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { istMob } from '../../regeln/mob/index.ts';
import { berichtSeite } from '../mobAnsicht/berichtSeite.ts';

export async function seiteMobBericht(id: string): Promise<void> {
  const fall = await daten().mobLaden(id);
  if (!fall?.aktivitaet || !istMob(fall.werte) || !fall.x.ereignis.abschnittId) {
    return nichtGefunden('Eintrag nicht gefunden');
  }
  const vergleich = await daten().mobVergleich(fall.aktivitaet.fahrzeug.id);
  berichtSeite({ id, fall, aktivitaet: fall.aktivitaet, vergleich });
}
