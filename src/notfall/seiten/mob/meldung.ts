/** Tells the account's other devices of a case, until it has arrived once. */
import { daten } from '../../../kern/seiten/zustand.ts';

export const MOB_NICHT_ALARMIERT =
  'Andere Geräte sind nicht alarmiert. „QR-Code“ öffnen und mit dem zweiten Gerät scannen. Dort steht der Sprechzettel für den Funknotruf.';

/** How the latest attempt went; one text for all cases. */
export let mobMeldeText: string | null = null;

let gemeint = '';

const gemeldet = new Set<string>();
const unterwegs = new Set<string>();

/** One attempt. Never fails. */
export async function mobAlarmieren(ereignisId: string): Promise<void> {
  if (gemeldet.has(ereignisId) || unterwegs.has(ereignisId)) return;
  unterwegs.add(ereignisId);
  // Of a new case nobody knows yet, whatever became of the one before.
  if (gemeint !== ereignisId) mobMeldeText = null;
  gemeint = ereignisId;
  const { ok } = await daten().mobSignalSenden(ereignisId);
  unterwegs.delete(ereignisId);
  if (ok) gemeldet.add(ereignisId);
  mobMeldeText = ok ? 'Deine anderen Geräte sind alarmiert.' : MOB_NICHT_ALARMIERT;
}
