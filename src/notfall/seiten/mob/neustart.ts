import type { Daten } from '../../../kern/daten/daten.ts';
import { enc, satzAdresse, teileVon } from '../../../kern/seiten/wegweiser.ts';

/**
 * Whoever opens the application as always is back in the search at once. It comes in place of the start
 * page, where a quick tap would lead elsewhere, and waits for the program, which alone can tell whether
 * the case still runs.
 */
export async function zurSucheZurueck(
  tuer: Daten,
  programm: () => Promise<unknown>,
): Promise<void> {
  if (teileVon(location.hash).length > 0) return;
  const gemerkt = (await tuer.einstellungLesen('mobaktiv'))?.stand;
  if (!gemerkt) return;
  await programm();
  const stand = await tuer.mobLaeuft();
  // Another device has ended it. Remembered, it would let every start wait for the program.
  if (!stand) return tuer.mobLaeuftMerken(null, gemerkt.ereignisId);
  const { aktivitaetId, ereignisId } = stand;
  const suche = satzAdresse('aktivitaet', aktivitaetId, `cockpit/mob/${enc(ereignisId)}`);
  // Without an event, which would build the page twice.
  history.pushState(null, '', suche);
}
