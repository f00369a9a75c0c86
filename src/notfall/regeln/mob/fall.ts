/** Reads the record of a case: one event of the logbook, of which any part may have come with a file. */
import { alsListe, istTafel, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';

export interface Ort {
  readonly breite: number;
  readonly laenge: number;
}

/** A moment of the case; the position is there only when one was known. */
export interface Stelle extends Partial<Ort> {
  readonly ms?: number;
}

/** Where the boat was when the person was seen, and where on the map the person is. */
export interface Sichtung extends Ort {
  readonly ms: number;
  readonly genauigkeit?: number;
  readonly person?: Ort & { readonly ms: number };
}

/** As it comes from other devices: any of it may be missing. */
export interface Ortsangabe {
  readonly breite?: number | null;
  readonly laenge?: number | null;
  readonly genauigkeit?: number | null;
}

/** A place and by how many metres it may be off. */
export interface Peilung extends Stelle {
  readonly genauigkeit?: number;
}

/** Without satellites a phone tells the place of the next mast, which may be miles away. */
const UNGENAU_AB_M = 100;

/** The last instant that a date can hold. */
const MAX_MS = 8.64e15;

export function istMob(w: Rohwerte): boolean {
  return !!w['mob'];
}

export function laeuft(w: Rohwerte): boolean {
  return w['endeStatus'] === 'laeuft';
}

export function istUebung(w: Rohwerte): boolean {
  return w['uebung'] === 'uebung';
}

/** The fall. A case that began with an ordinary button has only the event's own time and position. */
export function start(w: Rohwerte): Stelle {
  const { mobStart, startMs, breite, laenge } = w;
  return istTafel(mobStart) ? stelle(mobStart) : stelle({ ms: startMs, breite, laenge });
}

/**
 * Where help has to go: the place of the press, or where that was missing or rough, a better one since.
 * The moment is that of the fall: since then the person drifts.
 */
export function unfallort(w: Rohwerte): Peilung {
  const { mobOrt, positionGenauigkeit } = w;
  if (!istTafel(mobOrt) || !hatOrt(mobOrt)) return peilung(start(w), positionGenauigkeit);
  const { breite, laenge } = mobOrt;
  return peilung({ ...start(w), breite, laenge }, mobOrt['genauigkeit']);
}

export function istUngenau({ genauigkeit }: { readonly genauigkeit?: number | null }): boolean {
  return (genauigkeit ?? 0) > UNGENAU_AB_M;
}

/** Whether a place that is known to so many metres tells a running case more than it knows by now. */
export function ortGesucht(w: Rohwerte, genauigkeit: number): boolean {
  const { genauigkeit: grob = 0, ...ort } = unfallort(w);
  const bisher = hatOrt(ort) ? grob : Number.POSITIVE_INFINITY;
  return istMob(w) && laeuft(w) && bisher > UNGENAU_AB_M && istBesser(genauigkeit, bisher);
}

/** A little better is no reason to correct a place that somebody reads into the radio. */
export function istBesser(genauigkeit: number, bisher: number): boolean {
  return genauigkeit < bisher / 2;
}

export function bergungMs(w: Rohwerte): number | null {
  return bergung(w)?.ms ?? null;
}

/** The end. Exercises were once ended like any manoeuvre, and know only how long they took. */
export function bergung(w: Rohwerte): Stelle | null {
  const { mobBergung, dauerS } = w;
  if (istTafel(mobBergung)) return stelle(mobBergung);
  const { ms } = start(w);
  return ms !== undefined && istZahl(dauerS) && !laeuft(w) ? { ms: ms + dauerS * 1000 } : null;
}

export function dauerMs(w: Rohwerte): number | null {
  const [von, bis] = [start(w).ms, bergung(w)?.ms];
  return von === undefined || bis === undefined ? null : bis - von;
}

export function sichtungen(w: Rohwerte): Sichtung[] {
  return alsListe(w['mobSichtungen']).flatMap((eine) => {
    const boot = gesehen(eine);
    const person = istTafel(eine) && gesehen(eine['person']);
    return boot ? [person ? { ...boot, person } : boot] : [];
  });
}

export function ersteSichtungMs(w: Rohwerte): number | null {
  return sichtungen(w)[0]?.ms ?? null;
}

export function hatOrt(stelle: unknown): stelle is Ort {
  return istTafel(stelle) && istZahl(stelle['breite']) && istZahl(stelle['laenge']);
}

export function stelle(roh: Rohwerte): Stelle {
  const { ms } = roh;
  return {
    ...(istZeitpunkt(ms) && { ms }),
    ...(hatOrt(roh) && { breite: roh.breite, laenge: roh.laenge }),
  };
}

function peilung(ort: Stelle, genauigkeit: unknown): Peilung {
  return { ...ort, ...(istZahl(genauigkeit) && { genauigkeit }) };
}

function gesehen(roh: unknown): (Ort & { ms: number; genauigkeit?: number }) | null {
  if (!hatOrt(roh)) return null;
  const { ms, breite, laenge, genauigkeit } = roh as Ort & Rohwerte;
  if (!istZeitpunkt(ms)) return null;
  return { ms, breite, laenge, ...(istZahl(genauigkeit) && { genauigkeit }) };
}

function istZeitpunkt(ms: unknown): ms is number {
  return istZahl(ms) && Math.abs(ms) <= MAX_MS;
}
