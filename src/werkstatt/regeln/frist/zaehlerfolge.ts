/**
 * An hour meter is exchanged, or an engine with its meter. The deadline that counted by the old one
 * goes on with the new one, from what had run since it was done last.
 */

import { runden } from '../../../kern/regeln/zahl.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import type { Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import type { Zaehler, Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import type { Durchfuehrung, Frist, Fristeintrag } from './frist.ts';

/** A counter that a deadline has followed, with its first and its newest reading. */
interface Glied {
  readonly id: string;
  readonly seit: string;
  readonly anfang: number;
  ende: number;
}

/**
 * The counter that was chosen for a deadline, and those that may have taken its place since: of the
 * same kind, at the same part or at the deadline's own. The entries come in their order.
 */
export function zaehlerkandidaten(
  { komponenteId }: Frist,
  eintraege: readonly Fristeintrag[],
  zaehler: readonly Zaehler[],
): Zaehler[] {
  const gewaehlt = zaehler.find(({ id }) => id === eintraege.at(-1)?.werte.zaehlerId);
  if (!gewaehlt) return [];
  const andere = eintraege.findLastIndex(({ werte }) => werte.zaehlerId !== gewaehlt.id);
  const seit = eintraege[andere + 1]?.erstelltAm ?? '';
  const teile = [gewaehlt.komponenteId || null, komponenteId || gewaehlt.komponenteId || null];
  const spaetere = zaehler.filter(
    (z) =>
      z.id !== gewaehlt.id &&
      z.art === gewaehlt.art &&
      z.erstelltAm > seit &&
      teile.includes(z.komponenteId || null),
  );
  return [gewaehlt, ...spaetere.sort((a, b) => (a.erstelltAm < b.erstelltAm ? -1 : 1))];
}

/** Whether a later counter of the same kind at the same part is the one that is read now. */
export function istErsetzt(
  { zaehler, stand }: Zaehlereintrag,
  liste: readonly Zaehlereintrag[],
): boolean {
  return liste.some(
    (spaeterer) =>
      spaeterer.stand &&
      spaeterer.art === zaehler.art &&
      spaeterer.komponenteId === (zaehler.komponenteId || null) &&
      spaeterer.zaehler.erstelltAm > zaehler.erstelltAm &&
      (stand?.datum ?? '') <= lokalesDatum(spaeterer.zaehler.erstelltAm),
  );
}

/** One that is still read beside a later one has not been replaced. The readings come by their number. */
export function zaehlerfolge(
  kandidaten: readonly Zaehler[],
  staende: (zaehlerId: string) => readonly Zaehlerstand[],
): Glied[] {
  const folge: Glied[] = [];
  let gelesenBis = '';
  for (const { id, erstelltAm } of kandidaten) {
    const eigene = staende(id);
    const [erster, letzter] = [eigene[0], eigene.at(-1)];
    if (!erster || !letzter || gelesenBis > lokalesDatum(erstelltAm)) continue;
    gelesenBis = letzter.datum;
    const anfang = erster.wert - (erster.plus ?? 0);
    const vorheriges = folge.at(-1);
    if (vorheriges && berichtigt(staende(vorheriges.id), anfang)) vorheriges.ende = anfang;
    folge.push({ id, seit: erster.erstelltAm, anfang, ende: letzter.wert });
  }
  return folge;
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
    .some(({ wert, quelle }) => wert > 0 && (quelle ?? 'hand') === 'hand');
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
