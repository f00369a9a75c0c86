import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';

/**
 * All instants of a case go by the clock of the device that raised it. Another one turns its own into
 * those, where the service has told both of them the time: `versatz` is by how much the service's clock
 * is ahead of this device's, and `mobVersatz` of the other's.
 */
export function fallzeit({ mobVersatz }: Rohwerte, ms: number, versatz: number | null): number {
  return istZahl(mobVersatz) && versatz !== null ? ms + versatz - mobVersatz : ms;
}

/** An instant of the case for those who have no part in its clock, by that of the service where it is known. */
export function weltzeit({ mobVersatz }: Rohwerte, ms: number): number {
  return ms + (istZahl(mobVersatz) ? mobVersatz : 0);
}
