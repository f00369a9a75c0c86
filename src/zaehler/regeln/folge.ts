/** Counters that have measured in turn. Each one's readings come by their number. */

import { runden } from '../../kern/regeln/zahl.ts';
import { geltende, istAbgelesen } from './schaetzung.ts';
import type { Zaehlerstand } from './staende.ts';
import type { Zaehler } from './zaehler.ts';

/** One of them: since when, and from which reading to which. */
export interface Glied {
  readonly seit: string;
  readonly anfang: number;
  readonly ende: number;
}

/** A counter with all its readings that count. */
export interface AbgelesenerZaehler {
  readonly zaehler: Pick<Zaehler, 'berichtigt'>;
  readonly staende: readonly Zaehlerstand[];
}

/** Where the user has said that a later counter sets a mistyped reading of this one right. */
export interface Berichtigung {
  readonly seit: string;
  readonly anfang: number;
}

export function berichtigungDurch(naechster: AbgelesenerZaehler | undefined): Berichtigung | null {
  const erster = naechster?.zaehler.berichtigt && naechster.staende[0];
  return erster ? { seit: erster.erstelltAm, anfang: anfangswert(erster) } : null;
}

/** What the counter had not reached when the later one began tells nothing. */
export function istBerichtigt(
  { wert }: Pick<Zaehlerstand, 'wert'>,
  berichtigung: Berichtigung | undefined,
): boolean {
  return !!berichtigung && wert > berichtigung.anfang;
}

export function glieder(zaehler: readonly AbgelesenerZaehler[]): Glied[] {
  return zaehler.flatMap(({ staende }, i) => {
    const [erster, letzter] = [staende[0], staende.at(-1)];
    if (!erster || !letzter) return [];
    const naechster = zaehler[i + 1];
    const danach = naechster?.staende[0];
    const ende = danach ? anfangswert(danach) : letzter.wert;
    const vertippt = naechster?.zaehler.berichtigt ?? berichtigt(staende, ende);
    const { erstelltAm: seit } = erster;
    return [{ seit, anfang: anfangswert(erster), ende: vertippt ? ende : letzter.wert }];
  });
}

/**
 * All readings as those of one counter that was never exchanged, from nought on. Where two stand side by
 * side, the older one counts until the newer one begins.
 */
export function fortlaufend(
  zaehler: readonly AbgelesenerZaehler[],
  art: Zaehler['art'],
): Pick<Zaehlerstand, 'datum' | 'wert'>[] {
  const abgelesene = zaehler.filter(({ staende }) => staende.length > 0);
  const reihen = abgelesene.map((einer, i) => {
    const beginnt = abgelesene[i + 1]?.staende[0]?.datum ?? '9999';
    return { ...einer, staende: einer.staende.filter(({ datum }) => datum <= beginnt) };
  });
  let gelaufen = 0;
  return reihen.flatMap((einer, i) => {
    const [glied] = einer.staende[0] ? glieder([einer, ...abgelesene.slice(i + 1)]) : [];
    if (!glied) return [];
    const davor = gelaufen - glied.anfang;
    gelaufen = davor + glied.ende;
    const richtige = einer.staende.filter(({ wert }) => wert <= glied.ende);
    return geltende(richtige, art).map(({ datum, wert }) => {
      return { datum, wert: runden(davor + wert, 2) };
    });
  });
}

function anfangswert({ wert, plus = 0 }: Zaehlerstand): number {
  return wert - plus;
}

/**
 * A reading that was typed too high can't be taken back, only a new counter sets it right. That one
 * begins within the one great leap of the old, where an exchanged instrument begins anew. The leap
 * from nought to the first reading that somebody took is none.
 */
function berichtigt(staende: readonly Zaehlerstand[], anfang: number): boolean {
  const sprung = staende.findIndex(({ wert }) => wert > anfang);
  const [davor, danach, letzter] = [staende[sprung - 1], staende[sprung], staende.at(-1)];
  const abgelesen = staende
    .slice(0, Math.max(0, sprung))
    .some((stand) => stand.wert > 0 && istAbgelesen(stand));
  if (!abgelesen || !davor || !danach || !letzter) return false;
  return danach.wert - davor.wert > (letzter.wert - davor.wert) / 2;
}
