/** Tells the account's other devices of a case, until it has arrived once. */
import type { Daten } from '../../../kern/daten/daten.ts';
import { daten } from '../../../kern/seiten/zustand.ts';

export const MOB_NICHT_ALARMIERT =
  'Andere Geräte sind nicht alarmiert. „QR-Code“ öffnen und mit dem zweiten Gerät scannen. Dort steht der Sprechzettel für den Funknotruf.';

const ALARMIERT = 'Deine anderen Geräte sind alarmiert.';

/** Whoever relies on others to call for help must know that perhaps nobody has heard of it. */
const NUR_GEMELDET =
  'Der Alarm ist gemeldet. Ein anderes Gerät zeigt ihn aber nur, solange dort Drovalin offen ist.';

/** How the latest attempt went; one text for all cases. */
export let mobMeldeText: string | null = null;

let gemeint = '';

/** Of these others have heard, each as it was known at that time. */
const gemeldet = new Map<string, number>();
const unterwegs = new Set<string>();

/** One attempt. Never fails. */
export async function mobAlarmieren(ereignisId: string): Promise<void> {
  const { mobSignalFassung: fassung = 0 } = daten();
  if (gemeldet.get(ereignisId) === fassung || unterwegs.has(ereignisId)) return;
  unterwegs.add(ereignisId);
  // Of a new case nobody knows yet, whatever became of the one before.
  if (gemeint !== ereignisId) mobMeldeText = null;
  gemeint = ereignisId;
  const antwort = await daten().mobSignalSenden(ereignisId);
  unterwegs.delete(ereignisId);
  // A correction tells nothing new of who has heard.
  if (!gemeldet.has(ereignisId)) mobMeldeText = meldetext(antwort);
  if (antwort.ok) gemeldet.set(ereignisId, fassung);
}

function meldetext(antwort: Awaited<ReturnType<Daten['mobSignalSenden']>>): string {
  if (!antwort.ok) return MOB_NICHT_ALARMIERT;
  return antwort.push > 0 || antwort.mail ? ALARMIERT : NUR_GEMELDET;
}
