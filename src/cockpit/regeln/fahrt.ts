/*
 * Lets only 'km' and 'sm' through as a unit, null for the rest.
 */
import type { Anzeigeeinheit } from '../../kern/regeln/geraet.ts';

export { type Anzeigeeinheit, EINHEIT_STANDARD } from '../../kern/regeln/geraet.ts';

export function einheitGueltig(wert: unknown): Anzeigeeinheit | null {
  return wert === 'km' || wert === 'sm' ? wert : null;
}
