/** Finds the end of a manoeuvre in the fixes: a calm course after a turn, or a boat that lies still. */
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import { istZahl, runden, zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { ganzeGrad, KN, winkel } from '../seemann/geometrie.ts';
import { aufnehmen, letzteStrecke, MIN_PUNKTE, streuung } from '../seemann/ruhe.ts';
import { mittel } from '../seemann/zahlen.ts';
import { type Einstellungen, STANDARD } from './einstellungen.ts';

/** Speeds are metres per second. */
export interface Messlauf {
  readonly art: string;
  readonly startMs: number;
  readonly kursVor: number | null;
  readonly geschwVor: number | null;
  readonly punkte: Messpunkt[];
  /** The course from which the turn counts. */
  basis: number | null;
  /** The turn so far, negative to the left; it may be more than a whole circle. */
  u: number;
  letzterKurs: number | null;
  /** The largest turn so far, to either side. */
  ausschlag: number;
}

/** Time, speed and the turn so far. */
type Messpunkt = { readonly t: number; readonly v: number; readonly u: number };

export interface Messergebnis {
  readonly status: 'erkannt' | 'nicht erkannt' | 'abgebrochen';
  /** Only where they are not those of the tap. */
  readonly kursVor?: number | null;
  readonly geschwVor?: number | null;
  readonly kursNach?: number | null;
  readonly geschwNach?: number | null;
  readonly drehwinkel?: number | null;
  readonly dauerS?: number | null;
}

export const ENDE_NACH_MS = 300_000;

/** Degrees. Less is only a wave. */
export const DREH_MIN = 15;
/** Almost no speed, and too little for a course. */
export const STOPP_MS = 0.5;
const STOPP_SEK = 10;

export function laufNeu(
  art: string,
  startMs: number,
  kursVor?: number | null,
  geschwVor?: number | null,
): Messlauf {
  const kurs = zahlOderNull(kursVor);
  const vorher = { kursVor: kurs, geschwVor: zahlOderNull(geschwVor) };
  return {
    art,
    startMs,
    ...vorher,
    punkte: [],
    basis: kurs,
    u: 0,
    letzterKurs: kurs,
    ausschlag: 0,
  };
}

/** Feeds one fix to the measurement, in place, and gives the result as soon as there is one. */
export function laufPunkt(
  z: Messlauf,
  fix: Pick<GpsFix, 'zeitMs' | 'kurs' | 'geschwindigkeit'> | null,
  regel = STANDARD,
): Messergebnis | null {
  if (z.art === 'hand' || !fix) return null;
  const { zeitMs: t, geschwindigkeit: v, kurs } = fix;
  if (!istZahl(t) || !istZahl(v)) return null;
  if (t < z.startMs || t <= (z.punkte.at(-1)?.t ?? -Infinity)) return null;
  if (z.art === 'stopp') return langsam(z, t, v, STOPP_MS, STOPP_SEK);
  if (z.art === 'treiben') return langsam(z, t, v, regel.treibKn / KN, regel.ruhigSek);
  if (!istZahl(kurs) || v < STOPP_MS) return null;
  z.basis ??= kurs;
  z.u += winkel(z.letzterKurs ?? kurs, kurs);
  z.letzterKurs = kurs;
  z.ausschlag = Math.max(z.ausschlag, Math.abs(z.u));
  aufnehmen(z.punkte, { t, v, u: z.u });
  return z.ausschlag >= DREH_MIN ? aufNeuemKurs(z, z.basis, regel) : null;
}

export function laufZuLange(z: Messlauf, jetztMs: number): Messergebnis | null {
  if (z.art === 'hand' || jetztMs - z.startMs <= ENDE_NACH_MS) return null;
  return ergebnis(z, jetztMs, { status: 'nicht erkannt' });
}

export function sekundenSeit(startMs: number, endeMs: number): number {
  return Math.max(0, Math.round((endeMs - startMs) / 1000));
}

function langsam(z: Messlauf, t: number, v: number, grenze: number, sekunden: number) {
  aufnehmen(z.punkte, { t, v, u: 0 });
  const strecke = letzteStrecke(z.punkte, sekunden, (punkt) => punkt.v <= grenze);
  return strecke && ergebnis(z, strecke[0].t, { status: 'erkannt', geschwNach: fahrt(strecke) });
}

function aufNeuemKurs(z: Messlauf, basis: number, { ruhigSek, ruhigGrad }: Einstellungen) {
  const [kurse, fahrten] = [streuung(), streuung()];
  const ruhig = letzteStrecke(z.punkte, ruhigSek, ({ u, v }) => {
    const { breite, max } = fahrten(v);
    return kurse(u).breite <= ruhigGrad && breite <= Math.max(0.6, max / 4);
  });
  if (!ruhig) return null;
  // The calm stretch still begins with the last degrees of the turn.
  const spaeter = drehung(ruhig.slice(Math.floor(ruhig.length / 2)));
  const ab = ruhig.findIndex(
    ({ u }, i) => ruhig.length - i <= MIN_PUNKTE || Math.abs(u - spaeter) <= ruhigGrad / 3,
  );
  const danach = ruhig.slice(ab);
  return ergebnis(z, (danach[0] ?? ruhig[0]).t, {
    status: 'erkannt',
    kursNach: ganzeGrad(basis + drehung(danach)),
    geschwNach: fahrt(danach),
    drehwinkel: z.kursVor === null ? null : Math.round(drehung(danach)) + 0,
  });
}

function ergebnis(z: Messlauf, endeMs: number, gemessen: Messergebnis): Messergebnis {
  const dauerS = sekundenSeit(z.startMs, endeMs);
  return { kursNach: null, geschwNach: null, drehwinkel: null, dauerS, ...gemessen };
}

function drehung(punkte: readonly Messpunkt[]): number {
  return mittel(punkte.map(({ u }) => u));
}

function fahrt(punkte: readonly Messpunkt[]): number {
  return runden(mittel(punkte.map(({ v }) => v)), 2);
}
