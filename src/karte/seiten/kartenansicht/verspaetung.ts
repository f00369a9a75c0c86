/*
 * Compares the current delay with the one the weather rows were computed for, and asks for new
 * rows when they differ enough.
 */
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { verspaetung, type Zustand } from './zustand.ts';

const PAUSE_MS = 60_000;
const SCHRITT_MIN = 5;
const AB_MIN = 10;

/** Gives the check that keeps the weather points at the times when the vehicle will really be there. */
export function verspaetungswache(z: Zustand, neuGerechnet: () => void): () => Promise<void> {
  let gefragtMs = -Infinity;
  return async function verspaetungPruefen() {
    const { wetterNeu } = z.opt;
    if (!wetterNeu || !z.kd.wetter || jetztMs() - gefragtMs < PAUSE_MS) return;
    const minuten = verspaetung(z, jetztMs());
    if (minuten === null) return;
    // With rows for 0 minutes, a delay of 7 rounds to 5 and changes nothing; 8 rounds to 10 and
    // asks.
    const versatz = Math.round(minuten / SCHRITT_MIN) * SCHRITT_MIN;
    if (Math.abs(versatz - z.kd.wetter.versatzMin) < AB_MIN) return;
    // Set before the wait, so calls meanwhile return early and a failed request also pauses.
    gefragtMs = jetztMs();
    const antwort = await wetterNeu(versatz).catch(() => null);
    if (!antwort || !z.kd.wetter) return;
    const { zeilen, versatzMin } = antwort;
    z.kd = { ...z.kd, wetter: { ...z.kd.wetter, zeilen, versatzMin } };
    neuGerechnet();
  };
}
