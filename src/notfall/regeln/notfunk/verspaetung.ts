import { tageZwischen } from '../../../kern/regeln/zeit.ts';

/** So long after its end the crew of a lending or a trip may still be out: held up by the weather, or by a mistake. */
const VERSPAETUNG_TAGE = 14;

export function vielleichtNochAus(ende: string, heute: string): boolean {
  return (tageZwischen(ende, heute) ?? 0) <= VERSPAETUNG_TAGE;
}
