/*
 * Derives the next power state from the last one and a new reading, with the time handed in. Each
 * result has to come back as `bisher`, because the waits and the marks of what was reported live
 * only there.
 */
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Stromstand } from './dokument.ts';

export const STROM_WEG_MS = 2 * 60_000;
export const AKKU_WARNUNG = 30;
/** From here on the next low battery is a new message. */
const AKKU_WIEDER_GUT = 40;

const ANFANG: Stromstand = {
  warDran: false,
  abSeit: null,
  anSeit: null,
  gemeldetStrom: false,
  gemeldetAkku: false,
  offenStrom: false,
  offenAkku: false,
};

/** Which messages on power and battery are due. Each is raised once. */
export function stromPruefen(
  bisher: Partial<Stromstand> | null | undefined,
  strom: { readonly angesteckt?: unknown; readonly prozent?: unknown } | null | undefined,
  jetztMs: number,
): Stromstand {
  const stand = { ...ANFANG, ...bisher };
  // Without a reading the state stays as it was, and a wait that has begun goes on.
  if (typeof strom?.angesteckt !== 'boolean') return stand;
  const { prozent } = strom;
  const akku = istZahl(prozent) && prozent >= 0 && prozent <= 100 ? prozent : null;
  if (strom.angesteckt) {
    const anSeit = stand.anSeit ?? jetztMs;
    // A contact shorter than two minutes keeps the marks, so a loose plug does not raise the same
    // message again.
    const wiederDa = jetztMs - anSeit >= STROM_WEG_MS;
    const neu = wiederDa ? { gemeldetStrom: false, gemeldetAkku: false } : {};
    const offen = { offenStrom: false, offenAkku: false };
    return { ...stand, ...offen, ...neu, warDran: true, abSeit: null, anSeit };
  }
  const abSeit = stand.abSeit ?? jetztMs;
  // Only a device once seen plugged in can lose power: unplugged at minute 1, it is reported from
  // minute 3.
  const weg = stand.warDran && !stand.gemeldetStrom && jetztMs - abSeit >= STROM_WEG_MS;
  return {
    ...stand,
    anSeit: null,
    abSeit,
    ...(weg && { gemeldetStrom: true, offenStrom: true }),
    ...(akku !== null && akku >= AKKU_WIEDER_GUT && { gemeldetAkku: false, offenAkku: false }),
    ...(akku !== null &&
      akku <= AKKU_WARNUNG &&
      !stand.gemeldetAkku && { gemeldetAkku: true, offenAkku: true }),
  };
}
