/** Timers that end with their page. */
import { daten } from '../zustand.ts';
import { beimVerlassen } from './zyklus.ts';

const NACHSEHEN_MS = 60_000;

export function spaeter(ms: number, aufgabe: () => unknown): void {
  const zeitgeber = setTimeout(aufgabe, ms);
  beimVerlassen(() => clearTimeout(zeitgeber));
}

/** Looks at the clock: while a device sleeps, no timer goes on. */
export function umMitternacht(aufgabe: () => unknown): void {
  const heute = daten().heute();
  const zeitgeber = setInterval(nachsehen, NACHSEHEN_MS);
  document.addEventListener('visibilitychange', nachsehen);
  beimVerlassen(beenden);

  function nachsehen(): void {
    if (daten().heute() === heute) return;
    beenden();
    aufgabe();
  }

  function beenden(): void {
    clearInterval(zeitgeber);
    document.removeEventListener('visibilitychange', nachsehen);
  }
}

/**
 * Looks after `ersteMs` and then a minute after each look, for as long as the element is shown. A
 * look that fails is silent: nobody has asked for it.
 */
export function jedeMinute(
  seiteEl: Element,
  ersteMs: number,
  nachsehen: () => Promise<void>,
): void {
  let beendet = false;
  let zeitgeber = setTimeout(schritt, ersteMs);
  beimVerlassen(() => {
    beendet = true;
    clearTimeout(zeitgeber);
  });

  async function schritt(): Promise<void> {
    if (!seiteEl.isConnected) return;
    await nachsehen().catch(() => {});
    if (!beendet) zeitgeber = setTimeout(schritt, NACHSEHEN_MS);
  }
}
