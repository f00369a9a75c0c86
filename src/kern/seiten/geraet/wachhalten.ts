/** When the screen stays on. The lock never outlives the pages that ask for it. */
import * as Bildschirm from './bildschirm.ts';

/** The current page needs the screen, and some only while the vehicle is under way. */
let bildschirmGebraucht = false;
let unterwegsGebraucht = false;
let fahrzeugLiegt = false;

/** What was last seen: moored, at anchor or parked. A vehicle without a status never is. */
export function fahrzeugLiegtMerken(liegt: boolean): void {
  fahrzeugLiegt = liegt;
  if (unterwegsGebraucht) bildschirmNachSeite();
}

/** For the cockpit and its pages: on under way, else left to the device. */
export function bildschirmAn(): void {
  unterwegsGebraucht = true;
  if (!fahrzeugLiegt) Bildschirm.an();
}

/** The current page needs the screen, whatever the vehicle does. */
export function bildschirmHalten(): void {
  bildschirmGebraucht = true;
  Bildschirm.an();
}

export function bildschirmVorSeite(): void {
  bildschirmGebraucht = false;
  unterwegsGebraucht = false;
}

export function bildschirmNachSeite(): void {
  if (bildschirmGebraucht || (unterwegsGebraucht && !fahrzeugLiegt)) Bildschirm.an();
  else Bildschirm.aus();
}
