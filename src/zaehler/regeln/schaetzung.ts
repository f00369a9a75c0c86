/**
 * What somebody has read off a counter is the truth. What the application has added itself, for a run or
 * by GPS, is an estimate: it holds until the next reading, whatever that says. `staende` are always all of
 * one counter that count, in their order.
 */

import { runden } from '../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../kern/regeln/zeit.ts';
import type { Ablesung, Zaehlerstand } from './staende.ts';
import type { Zaehler } from './zaehler.ts';

export function istAbgelesen({ quelle }: Pick<Zaehlerstand, 'quelle'>): boolean {
  return (quelle || 'hand') === 'hand';
}

/** Added for a run of an engine. */
export function istGezaehlt({ quelle }: Pick<Zaehlerstand, 'quelle'>): boolean {
  return quelle === 'schalter' || quelle === 'korrektur';
}

export function letzteAblesung(staende: readonly Zaehlerstand[]): Zaehlerstand | null {
  return staende.findLast(istAbgelesen) ?? null;
}

/** The instant up to which a reading holds all that ran. One that is entered later has no time of day. */
export function abgelesenMs({ datum, erstelltAm, gelesenUm, stopp }: Zaehlerstand): number {
  const um = gelesenUm ?? stopp;
  if (um) return Date.parse(um);
  return Math.min(Date.parse(erstelltAm), Date.parse(`${datum}T24:00`));
}

/** The readings without what the next look at the counter has refuted: an estimate, or a mistyped number. */
export function geltende(
  staende: readonly Zaehlerstand[],
  art: Zaehler['art'],
): readonly Zaehlerstand[] {
  let danach: Zaehlerstand | undefined;
  const vonHinten = staende.toReversed().filter((stand) => {
    const gelesen = istAbgelesen(stand);
    if (danach && (gelesen ? istVertippt(stand, danach, art) : stand.wert > danach.wert)) {
      return false;
    }
    if (gelesen && !(danach && danach.wert < stand.wert)) danach = stand;
    return true;
  });
  return vonHinten.reverse();
}

/** What the counter showed at the end of a day, and never less than somebody has read. */
export function standAm(staende: readonly Zaehlerstand[], datum: string): Zaehlerstand | null {
  const abgelesen = staende.findLastIndex(istAbgelesen);
  return staende.findLast((stand, i) => i <= abgelesen || stand.datum <= datum) ?? null;
}

/** What has been counted for the days after a reading that is entered only now. */
export function gezaehltNach(
  staende: readonly Zaehlerstand[],
  { wert, datum }: Zaehlerstand,
): Ablesung | null {
  const letzter = staende.at(-1);
  const plus = runden((letzter?.wert ?? 0) - (standAm(staende, datum)?.wert ?? 0), 2);
  if (!letzter || plus <= 0) return null;
  const notiz = 'Seit dem abgelesenen Stand gezählt';
  const quelle = letzter.quelle === 'gps' ? 'gps' : 'schalter';
  return { wert: runden(wert + plus, 2), datum: letzter.datum, notiz, quelle, plus };
}

/** No counter gains more in an hour, … */
export const HOECHSTENS_JE_STUNDE = { stunden: 1, strecke: 100 };
/** … and after so many hours on end none runs for more than a tenth of the time. */
const AM_STUECK = 96;

/** Nothing gets from the one reading to the next within that time, be it read as early on its day as can be. */
function istVertippt(stand: Zaehlerstand, danach: Zaehlerstand, art: Zaehler['art']): boolean {
  const stunden = (abgelesenMs(danach) - Date.parse(`${stand.datum}T00:00`)) / STUNDE_MS;
  return danach.wert - stand.wert > Math.max(24, stunden) * HOECHSTENS_JE_STUNDE[art];
}

/**
 * By how much the application had been wrong when somebody read the counter: ahead of it, or behind one
 * that nobody had read before. What can have run since that one began is no such leap, and neither is
 * what nobody switched on, as long as it is no more than was counted.
 */
export function verschiebung(
  staende: readonly Zaehlerstand[],
  ablesung: Zaehlerstand,
  art: Zaehler['art'],
): number {
  const [erster, letzter] = [staende[0], staende.at(-1)];
  if (!erster || !letzter) return 0;
  const gezaehlt = letzter.wert;
  const sprung = ablesung.wert - gezaehlt;
  if (sprung < 0) return sprung;
  if (letzteAblesung(staende)) return 0;
  const stunden = (Date.parse(ablesung.erstelltAm) - Date.parse(erster.erstelltAm)) / STUNDE_MS;
  const gelaufen = Math.min(stunden, AM_STUECK + stunden / 10) * HOECHSTENS_JE_STUNDE[art];
  return sprung > Math.max(gelaufen - gezaehlt, gezaehlt) ? sprung : 0;
}
