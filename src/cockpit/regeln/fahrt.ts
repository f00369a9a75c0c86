export type Anzeigeeinheit = 'km' | 'sm';

/** The unit of a device without a setting of its own. */
export const EINHEIT_STANDARD: Anzeigeeinheit = 'km';

export function einheitGueltig(wert: unknown): Anzeigeeinheit | null {
  return wert === 'km' || wert === 'sm' ? wert : null;
}
