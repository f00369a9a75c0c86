/**
 * What a counter showed at a moment, by the readings and the runs that hold now: both may be corrected
 * at any time. The first of these that is known counts, and where none is, nothing takes its place:
 *
 *  1. what somebody read off it at the pump, or just before, and what the engine has run in between;
 *  2. of an engine that is switched in the application, the last reading and what it has run since, but
 *     never more than somebody has read off later;
 *  3. for now the newest reading, however old it is, and for any other moment one from later that day.
 */

import { STUNDE_MS } from '../../kern/regeln/zeit.ts';
import type { Lauf } from './lauf.ts';
import * as Motoren from './motoren/index.ts';
import { abgelesenMs, geltende, istAbgelesen, istGezaehlt } from './schaetzung.ts';
import type { Zaehlerstand } from './staende.ts';
import type { Zaehler } from './zaehler.ts';

export interface Ablesezeit {
  readonly ms: number;
  /** The date on the clock of the place. */
  readonly tag: string;
  /** The next moment of its kind, to which a reading just before it belongs. */
  readonly naechstesMs?: number;
  /** Of now the newest reading is what is known, however old it is. */
  readonly jetzt?: boolean;
}

/** All that is known of one counter, with its times as numbers: many moments are looked up in it. */
export interface Messreihe {
  readonly art: Zaehler['art'];
  readonly punkte: readonly Messpunkt[];
  readonly laeufe: readonly { readonly vonMs: number; readonly bisMs: number }[];
}

/**
 * For a run the value holds since its stop, whenever that was written, but not before those that it counts
 * on from: a borrower's run may come home after later ones of the owner.
 */
type Messpunkt = Pick<Zaehlerstand, 'wert' | 'datum' | 'quelle'> & { readonly ms: number };

/** Who fills up reads the counter at the pump, … */
const AN_DER_SAEULE_MS = STUNDE_MS;

/** … or just before: what was read at home no longer holds after the way to the filling station. */
const KURZ_DAVOR_MS = STUNDE_MS / 4;

/** `staende` are all of one counter in their order, `laeufe` those that it has counted. */
export function messreihe(
  art: Zaehler['art'],
  staende: readonly Zaehlerstand[],
  laeufe: readonly Lauf[],
): Messreihe {
  const zeiten = laeufe.map(({ id, start, stopp }) => ({
    id,
    vonMs: Date.parse(start),
    bisMs: stopp ? Date.parse(stopp) : Number.POSITIVE_INFINITY,
  }));
  const stopps = new Map(zeiten.map(({ id, bisMs }) => [id, bisMs]));
  let spaetesterMs = Number.NEGATIVE_INFINITY;
  const punkte = geltende(staende, art).map((stand) => {
    const ms = stopps.get(stand.laufId ?? '') ?? abgelesenMs(stand);
    spaetesterMs = Math.max(spaetesterMs, ms);
    return { ...stand, ms: istGezaehlt(stand) ? spaetesterMs : ms };
  });
  return { art, punkte, laeufe: zeiten };
}

export function standUm(reihe: Messreihe, um: Ablesezeit): number | null {
  const anDerSaeule = ({ ms }: Messpunkt) =>
    ms >= um.ms - KURZ_DAVOR_MS && ms <= um.ms + AN_DER_SAEULE_MS;
  // Some type it only later on that day.
  const spaeter = ({ ms, datum }: Messpunkt) => ms > um.ms && datum === um.tag;
  return (
    abgelesen(reihe, um, anDerSaeule) ??
    gezaehlt(reihe, um.ms) ??
    (um.jetzt ? (reihe.punkte.at(-1)?.wert ?? null) : abgelesen(reihe, um, spaeter))
  );
}

/** By the nearest look at the counter; what an engine ran in between is known. */
function abgelesen(
  { punkte, laeufe }: Messreihe,
  { ms, naechstesMs = Number.POSITIVE_INFINITY }: Ablesezeit,
  passt: (punkt: Messpunkt) => boolean,
): number | null {
  const bisMs = Math.max(naechstesMs - AN_DER_SAEULE_MS, (ms + naechstesMs) / 2);
  const [naechster] = punkte
    .filter(passt)
    .filter((punkt) =>
      punkt.ms > ms ? istAbgelesen(punkt) && punkt.ms < bisMs : !istGezaehlt(punkt),
    )
    .sort((a, b) => Math.abs(a.ms - ms) - Math.abs(b.ms - ms));
  return naechster ? Motoren.runde(naechster.wert + gelaufen(laeufe, naechster.ms, ms)) : null;
}

/**
 * Who switches the engine in the application has its hours without a look at the meter: they go on top of
 * the last reading. But no meter showed more than somebody has read off it later.
 */
function gezaehlt({ art, punkte, laeufe }: Messreihe, ms: number): number | null {
  const i = punkte.findLastIndex((punkt) => punkt.ms <= ms);
  const letzter = punkte[i];
  if (art !== 'stunden' || !letzter) return null;
  // It is switched there where the meter has last gone up by a run, and not by a reading alone.
  const bisher = punkte.slice(0, i + 1);
  const vorher = bisher.findLast(({ wert }) => wert < letzter.wert);
  const geschaltet =
    gelaufen(laeufe, vorher?.ms ?? Number.NEGATIVE_INFINITY, ms) > 0 ||
    bisher.some((punkt) => punkt.wert === letzter.wert && istGezaehlt(punkt));
  if (!geschaltet) return null;
  const seither = gelaufen(laeufe, letzter.ms, ms);
  const danach = punkte.find((punkt, j) => j > i && istAbgelesen(punkt));
  if (!danach) return Motoren.runde(letzter.wert + seither);
  // Before anybody has read the meter, the count began anywhere.
  const begonnen = bisher.some(istAbgelesen);
  return Motoren.runde(
    begonnen
      ? Math.min(letzter.wert + seither, danach.wert)
      : danach.wert - gelaufen(laeufe, ms, danach.ms),
  );
}

/** The hours between two moments; less than none where the second lies before the first. */
function gelaufen(laeufe: Messreihe['laeufe'], vonMs: number, bisMs: number): number {
  if (bisMs < vonMs) return -gelaufen(laeufe, bisMs, vonMs);
  const ms = laeufe.reduce(
    (summe, lauf) => summe + Math.max(0, Math.min(lauf.bisMs, bisMs) - Math.max(lauf.vonMs, vonMs)),
    0,
  );
  return ms / STUNDE_MS;
}
