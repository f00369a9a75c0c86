/*
 * Reports the end of another device's alarm, then leaves for the selection page or hands the error
 * text to the caller.
 */
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Wachlage } from '../../daten/wache/position.ts';

/** The document belongs to the alarm only while the same device still watches. */
export async function alarmBeenden(
  lage: Wachlage,
  von: Node,
  gescheitert: (text: string) => void,
): Promise<void> {
  const aktId = lage.paket?.aktId ?? null;
  const dok = aktId ? await daten().wacheDokument(aktId) : null;
  // If the document names another device as waechter by now, null is reported in its place.
  const eigenes = dok?.waechter === lage.geraet ? dok : null;
  const ergebnis = await daten().wacheFernBeendenMelden(eigenes, lage, aktId);
  if (ergebnis.ok) await meldenUndGehen(von, ergebnis.text, '#/auswahl');
  else gescheitert(ergebnis.fehler);
}
