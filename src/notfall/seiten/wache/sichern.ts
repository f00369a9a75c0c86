/**
 * Two windows of a device both watch. What is stored decides between them: a watch that was ended or
 * replaced there is ended here, and an alarm that is there already is not sent again.
 */
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Wachdokument } from '../../regeln/wache/index.ts';
import { istHer, nochDieselbe, wache, wacheAktId } from './stand.ts';

let gesichertMs = 0;

const kanal =
  typeof BroadcastChannel === 'function' ? new BroadcastChannel('drovalin-wache') : null;

/**
 * Gives whether the watch goes on, and whether another window has raised the alarm before. A `neue`
 * watch replaces whatever is stored, also what a clock that was ahead has dated later. Never fails.
 */
export async function wacheSichern({ neue = false } = {}): Promise<{
  beendet: boolean;
  alarmWarDa: boolean;
}> {
  const { dok } = wache;
  const aktId = wacheAktId();
  const ausgang = { beendet: false, alarmWarDa: false };
  if (!dok || !aktId) return ausgang;
  gesichertMs = Date.now();
  const weiter = (gespeichert: Wachdokument | null) => {
    // The end of this watch is not that of another device's, which has taken its place here.
    if (!dok.an && gespeichert && wachtAnderswo(gespeichert, dok)) return null;
    if (!neue && gespeichert && (gespeichert.seit !== dok.seit || !gespeichert.an)) {
      ausgang.beendet = gespeichert.seit >= dok.seit && !wachtAnderswo(gespeichert, dok);
      if (ausgang.beendet) return null;
    }
    const dort = gespeichert?.seit === dok.seit ? gespeichert.alarm : null;
    ausgang.alarmWarDa = Boolean(dort);
    alarmUebernehmen(dok.seit, dort);
    return { ...dok, alarm: dok.an ? alarmAus(dok.alarm, dort) : null };
  };
  await daten()
    .wacheAendern(aktId, weiter)
    .catch(() => {});
  return ausgang;
}

/** An alarm has one name in all windows, and „Ton aus“ counts in each. */
export function alarmUebernehmen(seit: number, dort: Wachdokument['alarm']): void {
  if (!dort || !wache.dok || !nochDieselbe(seit)) return;
  wache.dok = { ...wache.dok, alarm: alarmAus(wache.dok.alarm, dort) };
}

/** What has been stored here for the other windows: an alarm, its „Ton aus“, the end. */
export function anderenFensternSagen(): void {
  kanal?.postMessage(null);
}

export function beiAnderemFenster(pruefen: () => void): void {
  kanal?.addEventListener('message', pruefen);
}

/**
 * Two devices that had not heard of each other began a watch for the same vehicle. Neither ends the
 * other's: no guard may stop without anybody asking for it.
 */
export function wachtAnderswo(dort: Wachdokument, hier: Wachdokument): boolean {
  return dort.an && dort.waechter !== hier.waechter;
}

/** For saves that only follow the vehicle. */
export function gesichertVor(ms: number): boolean {
  return istHer(gesichertMs, ms);
}

/** The first alarm names it. */
function alarmAus(hier: Wachdokument['alarm'], dort: Wachdokument['alarm']) {
  if (!hier || !dort) return hier ?? dort;
  const quittiert = hier.quittiert || dort.quittiert;
  return { ...hier, zeitMs: dort.zeitMs, ...(quittiert && { quittiert }) };
}
