/**
 * An hour meter is exchanged, or an engine with its meter. The deadline that counted by the old one
 * goes on with the new one, from what had run since it was done last.
 */

import { runden } from '../../../kern/regeln/zahl.ts';
import { lokalesDatum, tageZwischen } from '../../../kern/regeln/zeit.ts';
import type { Glied } from '../../../zaehler/regeln/folge.ts';
import { type Messend, mitNachfolgern } from '../../../zaehler/regeln/gebrauch.ts';
import { HOECHSTENS_JE_STUNDE } from '../../../zaehler/regeln/schaetzung.ts';
import type { Zaehler } from '../../../zaehler/regeln/zaehler.ts';
import type { Durchfuehrung, Fristeintrag } from './frist.ts';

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

/**
 * Which of these counters a completion was read off: the one that was in use when it was entered. But what
 * that one had not reached by then was read off one before.
 */
export function abgelesenAn(
  { datum, zaehlerstand, erstelltAm }: Durchfuehrung,
  folge: readonly Glied[],
  art: Zaehler['art'],
): number {
  const stelle = folge.findLastIndex(({ seit, anfang, ende }) => {
    const tage = 1 + (tageZwischen(lokalesDatum(seit), datum) ?? 0);
    const hoechstens = tage > 0 ? ende + tage * 24 * HOECHSTENS_JE_STUNDE[art] : anfang;
    return seit < erstelltAm && (zaehlerstand ?? 0) <= hoechstens;
  });
  return Math.max(0, stelle);
}

/** A completion with its reading as the counter in use would have shown it, even below zero. */
export function umgerechnet(
  durchfuehrung: Durchfuehrung,
  folge: readonly Glied[],
  art: Zaehler['art'],
): Durchfuehrung {
  const { zaehlerstand } = durchfuehrung;
  const [erster, ...weitere] = folge.slice(abgelesenAn(durchfuehrung, folge, art));
  if (zaehlerstand === null || !erster || weitere.length === 0) return durchfuehrung;
  // It may itself be the reading that was typed too high.
  let gelaufen = Math.max(0, erster.ende - zaehlerstand);
  for (const { anfang, ende } of weitere.slice(0, -1)) gelaufen += ende - anfang;
  const anfang = weitere.at(-1)?.anfang ?? 0;
  return { ...durchfuehrung, zaehlerstand: runden(anfang - gelaufen, 2) };
}
