import type { Daten } from '../daten/daten.ts';
import { beiErsetztemDatenbestand } from '../daten/fenster.ts';
import { eingabenBeobachten } from './eingabe.ts';
import { fehlerSeite } from './fehlerseite.ts';
import { datenSetzen, wurzelSetzen } from './zustand.ts';
import { zeige } from './zyklus.ts';

/** Installs what lives for the whole run of the application and shows the first page. */
export function starten(tuer: Daten, wurzel: Element): Promise<void> {
  datenSetzen(tuer);
  wurzelSetzen(wurzel);
  beiErsetztemDatenbestand(() => location.reload());
  // TODO(cockpit): the hooks gpsVorAbgleich and gpsNeuHorcher
  // TODO(notfall): resume the watch and the person-over-board recording of this device
  // TODO(routen): the hook tempoLive
  addEventListener('hashchange', () => zeige());
  eingabenBeobachten();
  // TODO(konto): the automatic timers of the synchronisation
  // TODO(notfall): the find-again and emergency checks
  return zeige();
}

/** The error page for a start that failed, before anything else of the screen layer exists. */
export function fehler(wurzel: Element, ursache?: unknown): void {
  wurzelSetzen(wurzel);
  fehlerSeite(ursache);
}
