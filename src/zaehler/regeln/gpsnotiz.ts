import { mitKomma } from '../../kern/regeln/zahl.ts';
import type { Zaehlerstand } from './staende.ts';

const REISE = ' in „';

/** What a counter notes for kilometres by GPS, with the trip on which they were driven. */
export function gpsNotiz(km: number, punkte: number, reise: string): string {
  return `GPS-Strecke ${mitKomma(km)} km (Luftlinie von Punkt zu Punkt, ${punkte} Punkte)${REISE}${reise}“`;
}

/** A reading as others get it: where its user was is not for them. What he has typed himself stays. */
export function ohneReise<S extends Pick<Zaehlerstand, 'quelle' | 'notiz'>>(stand: S): S {
  if (stand.quelle !== 'gps' || !stand.notiz) return stand;
  return { ...stand, notiz: String(stand.notiz).split(REISE, 1)[0] };
}
