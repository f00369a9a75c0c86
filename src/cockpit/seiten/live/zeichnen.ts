/** The few parts of the cockpit that change between two builds. Only their texts are ever redrawn. */
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';

/** A speed and a position grow stale without any fix to say so. */
const OHNE_FIX_MS = 5000;

let zeichner: (() => void)[] = [];

/** Draws now, with every fix and every few seconds, until the next page. */
export function liveZeichnen(zeichnen: () => void): void {
  if (zeichner.length === 0) {
    const zeitgeber = setInterval(gpsZeichnen, OHNE_FIX_MS);
    beimVerlassen(() => {
      clearInterval(zeitgeber);
      zeichner = [];
    });
  }
  zeichner.push(zeichnen);
  zeichnen();
}

export function gpsZeichnen(): void {
  for (const zeichnen of zeichner) zeichnen();
}
