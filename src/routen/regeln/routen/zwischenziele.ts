import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { tageZwischen } from '../../../werkstatt/regeln/fristen.ts';

export const MAX_ZWISCHENZIELE = 25;
export const MAX_ZWISCHENZIELE_TAG = 10;

/** The days of a period, the first and the last counted; nothing when it is none. */
export function tageSpanne(von: unknown, bis: unknown): number | null {
  const abstand = tageZwischen(von, bis);
  return abstand === null || abstand < 0 ? null : abstand + 1;
}

/** One stop for each day of the activity. */
export function maxZwischenziele(vonDatum: unknown, bisDatum: unknown): number {
  return Math.min(tageSpanne(vonDatum, bisDatum) ?? MAX_ZWISCHENZIELE, MAX_ZWISCHENZIELE);
}

/** Nothing while the activity has room for so many stops, otherwise the message. */
export function zwischenzielGrenzeText(
  anzahl: number,
  vonDatum: unknown,
  bisDatum: unknown,
): string | null {
  const erlaubt = maxZwischenziele(vonDatum, bisDatum);
  if (anzahl <= erlaubt) return null;
  const tage = tageSpanne(vonDatum, bisDatum);
  const dauer = tage === null ? '' : ` (${pluralisiert(tage, 'Tag', 'Tage')})`;
  const ziele = erlaubt === 1 ? 'Zwischenziel' : 'Zwischenziele';
  return `Es sind höchstens ${erlaubt} ${ziele} möglich: so viele, wie die Aktivität Tage hat${dauer}, höchstens ${MAX_ZWISCHENZIELE}. Nimm Zwischenziele heraus oder verlängere den Zeitraum.`;
}
