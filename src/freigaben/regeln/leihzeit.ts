/**
 * The one rule of what belongs to a lending: whatever was made between its start of use and its end.
 * Everybody asks here: the pages and operations of a borrowed vehicle, its borrower's device before it
 * sends something home, and the service when that arrives, which may be weeks later.
 */
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import { type Geliehen, leihInfo } from './leihe.ts';
import { tageUeberschneiden } from './tage.ts';

export const NICHT_IM_VERLEIH = 'Das wurde nicht während des Verleihs eingetragen.';

/** The first day of use and the last one, as far as they are known. */
type Leihtage = Pick<Geliehen, 'ab' | 'bis'>;

const [ERSTER_TAG, LETZTER_TAG] = ['0000-01-01', '9999-12-31'];

/**
 * The day is that of the place where the boat is. A device is there and knows it; whoever doesn't
 * gives the earliest and the latest one that it can be.
 */
export function istLeihtag({ ab, bis }: Leihtage, tag: string, spaetestens = tag): boolean {
  return tageUeberschneiden(ab || ERSTER_TAG, bis || LETZTER_TAG, tag, spaetestens);
}

/** Whether this was made in the vehicle's lending, or in the one that stood here when it was made. */
export function ausDerLeihe({ geliehen }: Fahrzeug, gemachtAm: unknown): boolean {
  if (typeof gemachtAm !== 'string' || !geliehen?.rueckAb) return false;
  const damalige =
    gemachtAm >= geliehen.rueckAb ? { ...geliehen, bis: letzterTag(geliehen) } : geliehen.frueher;
  if (!damalige?.rueckAb || gemachtAm < damalige.rueckAb) return false;
  return istLeihtag(damalige, lokalesDatum(gemachtAm));
}

/** Made in an earlier lending, from which nothing goes home any more. */
export function vorDerLeihe(fahrzeug: Fahrzeug, gemachtAm: string): boolean {
  return gemachtAm < (fahrzeug.geliehen?.rueckAb ?? '') && !ausDerLeihe(fahrzeug, gemachtAm);
}

/**
 * For the service the first day begins with its first hour anywhere, and the last one ends with its last.
 * Where the boat is, both are days like any other.
 */
export function statusHier(
  { status, ab, bis }: { readonly status: string; readonly ab: string; readonly bis: string },
  heute: string,
) {
  if (status !== 'aktiv') return status;
  if (heute < ab) return 'planung';
  return heute > bis ? 'abgelaufen' : status;
}

/** The day on which it ended, before its time or not. */
export function letzterTag({ beendetAm, bis }: Geliehen): string | null {
  return beendetAm || bis || null;
}

/** A vehicle whose lending is over can only be read. An own one is never over. */
export function leiheVorbei(fahrzeug: Fahrzeug | null | undefined, heute: string): boolean {
  const leihe = leihInfo(fahrzeug);
  return leihe !== null && (leihe.beendet || heute > (leihe.bis || LETZTER_TAG));
}

/** Whether what the borrower enters today in the owner's records goes home. */
export function darfMitnutzen(fahrzeug: Fahrzeug | null | undefined, heute: string): boolean {
  const leihe = leihInfo(fahrzeug);
  return leihe?.rechte === 'mitnutzen' && !leihe.beendet && istLeihtag(leihe, heute);
}
