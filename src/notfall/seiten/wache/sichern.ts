/**
 * Two windows of a device both watch. What is stored decides between them: a watch that was ended or
 * replaced there is ended here, and an alarm that is there already is not sent again.
 */
import { daten } from '../../../kern/seiten/zustand.ts';
import { id as dokumentId, type Wachdokument } from '../../regeln/wache/index.ts';
import { wache, wacheAktId } from './stand.ts';

let gesichertMs = 0;

/** Gives whether the watch goes on, and whether another window has raised the alarm before. Never fails. */
export async function wacheSichern(): Promise<{ beendet: boolean; alarmWarDa: boolean }> {
  const { dok } = wache;
  const aktId = wacheAktId();
  const ausgang = { beendet: false, alarmWarDa: false };
  if (!dok || !aktId) return ausgang;
  gesichertMs = Date.now();
  await daten()
    .einstellungAendern(dokumentId(aktId), (gespeichert) => {
      if (gespeichert && (gespeichert.seit !== dok.seit || !gespeichert.an)) {
        ausgang.beendet = gespeichert.seit >= dok.seit;
        if (ausgang.beendet) return null;
      }
      const dort = gespeichert?.seit === dok.seit ? gespeichert.alarm : null;
      ausgang.alarmWarDa = Boolean(dort);
      return { ...dok, alarm: dok.alarm && alarmAus(dok.alarm, dort) };
    })
    .catch(() => {});
  return ausgang;
}

/** For saves that only follow the vehicle. */
export function gesichertVor(ms: number): boolean {
  return Date.now() - gesichertMs > ms;
}

/** The first alarm names it, and „Ton aus“ counts in both windows. */
function alarmAus(hier: Wachdokument['alarm'], dort: Wachdokument['alarm']) {
  if (!hier || !dort) return hier;
  const quittiert = hier.quittiert || dort.quittiert;
  return { ...hier, zeitMs: dort.zeitMs, ...(quittiert && { quittiert }) };
}
