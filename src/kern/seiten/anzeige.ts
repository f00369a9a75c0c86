import { type Anzeigeeinheit, EINHEIT_STANDARD } from '../regeln/geraet.ts';

/** How this device shows its figures; read before every page, so that pages draw without waiting. */
export const anzeige: { einheit: Anzeigeeinheit; cockpitSeite: number | null } = {
  einheit: EINHEIT_STANDARD,
  cockpitSeite: null,
};

let gespeichert: Promise<unknown> = Promise.resolve();

/**
 * Saves a choice of display. The next page waits for it before it reads, so that a choice just made
 * never jumps back; the page that saves does not wait.
 */
export function anzeigeSpeichern(speichern: () => Promise<unknown>): void {
  gespeichert = gespeichert.then(speichern).catch(() => {});
}

export async function anzeigeLesen(
  lesen: () => Promise<{ einheit: Anzeigeeinheit; seite: number | null }>,
): Promise<void> {
  await gespeichert;
  try {
    const { einheit, seite } = await lesen();
    anzeige.einheit = einheit;
    anzeige.cockpitSeite ??= seite ?? 0;
  } catch {
    // The last values stay: how figures look must never keep a page from showing.
  }
}
