import { melden, meldungAbholen } from '../zustand.ts';
import { beimVerlassen } from './zyklus.ts';

/** For whoever must not be disturbed now: the next page tells it, after what a form may have to say. */
export function spaeterMelden(satz: string): void {
  beimVerlassen(() => melden([meldungAbholen(), satz].filter(Boolean).join(' ')));
}
