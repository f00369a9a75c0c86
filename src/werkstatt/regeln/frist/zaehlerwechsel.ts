/**
 * An hour meter is exchanged, or an engine with its meter. The deadline that counted by the old one
 * goes on with the new one, from what had run since it was done last.
 */

import { runden } from '../../../kern/regeln/zahl.ts';
import { type Messend, mitNachfolgern } from '../../../zaehler/regeln/gebrauch.ts';
import { istAbgelesen } from '../../../zaehler/regeln/schaetzung.ts';
import type { Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import type { Durchfuehrung, Fristeintrag } from './frist.ts';

/** A counter that a deadline has followed: since when, and from which reading to which. */
interface Glied {
  readonly seit: string;
  readonly anfang: number;
  readonly ende: number;
}

/**
 * The counters that a deadline has followed, the one that it counts by last. One that was there when
 * another was chosen for it has not taken the place of that one, and neither has one without a reading.
 * The entries come in their order.
 */
export function gefolgteZaehler<Z extends Messend>(
  eintraege: readonly Fristeintrag[],
  liste: readonly Z[],
): Z[] {
  const gewaehlt = liste.find(({ zaehler }) => zaehler.id === eintraege.at(-1)?.werte.zaehlerId);
  if (!gewaehlt) return [];
  const andere = eintraege.findLastIndex(({ werte }) => werte.zaehlerId !== gewaehlt.zaehler.id);
  const abgelesene = liste.filter(({ stand }) => stand);
  return mitNachfolgern(gewaehlt, abgelesene, eintraege[andere + 1]?.erstelltAm);
}

/** Each counter's readings come by their number. */
export function glieder(staende: readonly (readonly Zaehlerstand[])[]): Glied[] {
  return staende.flatMap((eigene, i) => {
    const [erster, letzter] = [eigene[0], eigene.at(-1)];
    if (!erster || !letzter) return [];
    const naechster = staende[i + 1]?.[0];
    const danach = naechster ? anfangswert(naechster) : null;
    const ende = danach !== null && berichtigt(eigene, danach) ? danach : letzter.wert;
    return [{ seit: erster.erstelltAm, anfang: anfangswert(erster), ende }];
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

/** A completion with its reading as the counter in use would have shown it, even below zero. */
export function umgerechnet(durchfuehrung: Durchfuehrung, folge: readonly Glied[]): Durchfuehrung {
  const { zaehlerstand, erstelltAm } = durchfuehrung;
  const damals = Math.max(
    0,
    folge.findLastIndex(({ seit }) => seit < erstelltAm),
  );
  const [erster, ...weitere] = folge.slice(damals);
  if (zaehlerstand === null || !erster || weitere.length === 0) return durchfuehrung;
  // It may itself be the reading that was typed too high.
  let gelaufen = Math.max(0, erster.ende - zaehlerstand);
  for (const { anfang, ende } of weitere.slice(0, -1)) gelaufen += ende - anfang;
  const anfang = weitere.at(-1)?.anfang ?? 0;
  return { ...durchfuehrung, zaehlerstand: runden(anfang - gelaufen, 2) };
}
