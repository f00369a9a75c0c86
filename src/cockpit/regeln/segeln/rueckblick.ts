/** A tack or gybe that was over before anybody had a hand free for its button. */
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import { ganzeGrad, winkel } from '../seemann/geometrie.ts';
import { type Kurspunkt, kursAufnehmen, letzteStrecke, streuung } from '../seemann/ruhe.ts';
import { kreuzSchwelle } from '../seemann/wendeerkennung.ts';
import { mittel } from '../seemann/zahlen.ts';
import { type Einstellungen, STANDARD } from './einstellungen.ts';
import { laufNeu, laufPunkt, type Messergebnis, STOPP_MS } from './messung.ts';

/** Metres per second. */
export type Fahrtpunkt = Kurspunkt & { readonly v: number };

interface Tipp {
  /** Of the event's kind. */
  readonly name: string;
  readonly ms: number;
}

const VORBEI_SEIT_MS = 60_000;
const DREHUNG_MS = 60_000;

export function fahrtMerken(
  punkte: Fahrtpunkt[],
  fix: Pick<GpsFix, 'zeitMs' | 'kurs' | 'geschwindigkeit'> | null,
): void {
  if (!fix || !istZahl(fix.kurs) || !istZahl(fix.geschwindigkeit)) return;
  const { zeitMs: t, kurs: k, geschwindigkeit: v } = fix;
  const letzter = punkte.at(-1)?.t ?? t - 1;
  // The clock has been set back.
  if (t < letzter) punkte.length = 0;
  if (v >= STOPP_MS && t !== letzter) kursAufnehmen(punkte, { t, k, v });
}

/** The turn that has just been measured belongs to its entry. What remains is the course since. */
export function fahrtVergeben(punkte: Fahrtpunkt[], { ruhigSek }: Einstellungen): void {
  const ab = (punkte.at(-1)?.t ?? 0) - ruhigSek * 1000;
  punkte.splice(
    0,
    punkte.findIndex(({ t }) => t >= ab),
  );
}

/** The turn that the tap means, as soon as the course after it is known; nothing when there was none. */
export function drehungDavor(
  { name, ms }: Tipp,
  punkte: readonly Fahrtpunkt[],
  regel: Einstellungen = STANDARD,
): Messergebnis | null {
  const schwelle = schwelleFuer(name);
  const beimTipp = punkte.findLast(({ t }) => t <= ms);
  const vorher = schwelle && beimTipp && letzterKurs(punkte, beimTipp, schwelle, regel);
  if (!vorher) return null;
  const z = laufNeu('kurs', vorher.bis, vorher.kurs, vorher.fahrt);
  for (const { t: zeitMs, k: kurs, v: geschwindigkeit } of punkte) {
    const ende = laufPunkt(z, { zeitMs, kurs, geschwindigkeit }, regel);
    if (!ende) continue;
    const { kursNach, dauerS } = ende;
    const vorbei = Math.abs(winkel(kursNach ?? 0, beimTipp.k)) <= regel.ruhigGrad;
    const eben = vorher.bis + (dauerS ?? 0) * 1000 >= ms - VORBEI_SEIT_MS;
    if (!vorbei || !eben) return null;
    return { ...ende, kursVor: ganzeGrad(vorher.kurs), geschwVor: runden(vorher.fahrt, 2) };
  }
  return null;
}

/** The last calm course that lies a tack or gybe from the one at the tap, and until when it was held. */
function letzterKurs(
  punkte: readonly Fahrtpunkt[],
  beimTipp: Fahrtpunkt,
  schwelle: number,
  { ruhigSek, ruhigGrad }: Einstellungen,
) {
  const fruehestens = beimTipp.t - VORBEI_SEIT_MS - DREHUNG_MS;
  for (let anzahl = punkte.indexOf(beimTipp) + 1; anzahl > 0; anzahl--) {
    const bisher = punkte.slice(0, anzahl);
    if ((bisher.at(-1)?.t ?? 0) < fruehestens) return null;
    const kurse = streuung();
    const ruhig = letzteStrecke(bisher, ruhigSek, ({ u }) => kurse(u).breite <= ruhigGrad);
    if (!ruhig) continue;
    const kurs = mittel(ruhig.map(({ u }) => u));
    if (Math.abs(winkel(kurs, beimTipp.u)) < schwelle) continue;
    // The calm stretch ends with the first degrees of the turn.
    const bis = ruhig.findLast(({ u }) => Math.abs(u - kurs) <= ruhigGrad / 3) ?? ruhig[0];
    return { kurs, fahrt: mittel(ruhig.map(({ v }) => v)), bis: bis.t };
  }
  return null;
}

/** Bearing away after a tack means another turn. */
function schwelleFuer(name: string): number | null {
  const plan = { kurs1: null, kurs2: null };
  if (/hals/i.test(name)) return kreuzSchwelle({ ...plan, richtung: 'vor' });
  return /wende/i.test(name) ? kreuzSchwelle({ ...plan, richtung: 'auf' }) : null;
}
