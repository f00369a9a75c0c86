/** When the screen stays on. The lock never outlives the pages that ask for it. */
import * as Bildschirm from './bildschirm.ts';

let bildschirmGebraucht = false;
let fahrzeugLiegt = false;

/** What the cockpit last saw: moored, at anchor or parked. A vehicle without a status never is. */
export function fahrzeugLiegtMerken(liegt: boolean): void {
  fahrzeugLiegt = liegt;
}

/** For the cockpit and its pages: on under way, else left to the device. */
export function bildschirmAn(): void {
  if (!fahrzeugLiegt) bildschirmHalten();
}

/** The current page needs the screen, whatever the vehicle does. */
export function bildschirmHalten(): void {
  bildschirmGebraucht = true;
  Bildschirm.an();
}

export function bildschirmVorSeite(): void {
  bildschirmGebraucht = false;
}

export function bildschirmNachSeite(): void {
  if (!bildschirmGebraucht) Bildschirm.aus();
}
