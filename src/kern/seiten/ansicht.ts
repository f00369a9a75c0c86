import type { Daten } from '../daten/daten.ts';
import { doppeltippAbfangen } from './ablauf/doppeltipp.ts';
import { eingabenBeobachten } from './ablauf/eingabe.ts';
import { fehlerSeite } from './ablauf/fehlerseite.ts';
import { alleRufen, haken } from './ablauf/haken.ts';
import { tippzielHalten } from './ablauf/tippziel.ts';
import { zeige } from './ablauf/zyklus.ts';
import { meldungAufnehmen } from './neuBeginnen.ts';
import { programmSetzen } from './teile.ts';
import { herkunftMerken } from './wegweiser.ts';
import { datenSetzen, wurzelSetzen } from './zustand.ts';

export { alleMuster, musterVon } from './wegweiser.ts';
export { daten } from './zustand.ts';

/**
 * Installs what lives for the whole run of the application and shows the first page. The start page
 * stands without the rest of the program, which `programm` brings behind it; any other waits for it.
 */
export function starten(
  tuer: Daten,
  wurzel: Element,
  programm: () => Promise<unknown> = async () => {},
): Promise<void> {
  datenSetzen(tuer);
  meldungAufnehmen();
  wurzelSetzen(wurzel);
  const bringen = programmSetzen(async () => {
    await programm();
    alleRufen(haken.beimStart);
    ersteSeite.catch(() => {}).then(() => alleRufen(haken.nachErsterSeite));
  });
  addEventListener('hashchange', ({ oldURL }) => {
    herkunftMerken(oldURL);
    zeige();
  });
  eingabenBeobachten();
  doppeltippAbfangen();
  tippzielHalten();
  const ersteSeite = zeige();
  // One that does not come is asked for again by the next page.
  ersteSeite
    .catch(() => {})
    .then(bringen)
    .catch(() => {});
  return ersteSeite;
}

/** The error page for a start that failed, before anything else of the screen layer exists. */
export function fehler(wurzel: Element, ursache?: unknown): void {
  wurzelSetzen(wurzel);
  fehlerSeite(ursache);
}
