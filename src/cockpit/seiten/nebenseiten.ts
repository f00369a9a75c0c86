/** The pages that are opened from the cockpit. It goes on behind them, however long one lies open. */
import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { gpsStarten } from '../../kern/seiten/geraet/position.ts';
import { bildschirmAn } from '../../kern/seiten/geraet/wachhalten.ts';
import { hashParam, teileVon } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { aufzeichnungVorbereiten } from './gps/aufzeichnung.ts';
import { manoeverLauf } from './seemannschaft/manoever/lauf.ts';

/** Pages of a vehicle and of its kind, whose address names the trip when they are opened from its cockpit. */
const FUER_EINE_REISE = ['motoren', 'schnellknoepfe'];

/** Position watch and screen stay on there, and wherever the user goes while a manoeuvre is measured. */
export function cockpitVorSeite(teile: readonly string[]): void {
  if (!reiseDahinter(teile) && !manoeverLauf) return;
  gpsStarten();
  bildschirmAn();
}

/** The tap that led here may have been the departure, and the application may have begun on this page. */
export function cockpitNachSeite(): void {
  aufzeichnen().catch(() => {});
}

async function aufzeichnen(): Promise<void> {
  const id = reiseDahinter(teileVon(location.hash));
  const a = id && (await daten().aktivitaetLaden(id));
  if (!a || !dauertAn(a, daten().heute())) return;
  const status = await daten().fahrzeugStatus(a.fahrzeug.id);
  // Whoever has turned to another trip meanwhile records that one.
  if (reiseDahinter(teileVon(location.hash)) === id) await aufzeichnungVorbereiten(a, status);
}

/** The trip whose cockpit such a page was opened from. */
function reiseDahinter([art = '', id, bereich]: readonly string[]): string | null {
  if (FUER_EINE_REISE.includes(art)) return hashParam('aktivitaet') || null;
  const imCockpit =
    bereich === 'cockpit' || (bereich === 'besuch' && hashParam('von') === 'cockpit');
  return (art === 'aktivitaet' && imCockpit && id) || null;
}
