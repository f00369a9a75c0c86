/** Timers that end with their page. */
import { daten, jetztMs } from '../zustand.ts';
import { beimVerlassen } from './zyklus.ts';

const NACHSEHEN_MS = 60_000;

export function spaeter(ms: number, aufgabe: () => unknown): void {
  const zeitgeber = setTimeout(aufgabe, ms);
  beimVerlassen(() => clearTimeout(zeitgeber));
}

/** Looks at the clock each minute, and when the page is seen again: no timer goes on while a device sleeps. */
export function umMitternacht(aufgabe: () => unknown): void {
  const heute = daten().heute();
  let zeitgeber: ReturnType<typeof setTimeout> | undefined;
  document.addEventListener('visibilitychange', nachsehen);
  beimVerlassen(beenden);
  nachsehen();

  function nachsehen(): void {
    clearTimeout(zeitgeber);
    if (daten().heute() === heute) {
      zeitgeber = setTimeout(nachsehen, NACHSEHEN_MS - (jetztMs() % NACHSEHEN_MS));
      return;
    }
    beenden();
    aufgabe();
  }

  function beenden(): void {
    clearTimeout(zeitgeber);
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
