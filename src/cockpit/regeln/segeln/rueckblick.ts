/** A tack or gybe that was over before anybody had a hand free for its button. */
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import { ganzeGrad } from '../seemann/geometrie.ts';
import { type Kurspunkt, kursAufnehmen, letzteStrecke, streuung } from '../seemann/ruhe.ts';
import { kreuzSchwelle } from '../seemann/wendeerkennung.ts';
import { mittel } from '../seemann/zahlen.ts';
import { type Einstellungen, STANDARD } from './einstellungen.ts';
import { DREH_MIN, laufNeu, laufPunkt, type Messergebnis, STOPP_MS } from './messung.ts';

/** Metres per second. */
export type Fahrtpunkt = Kurspunkt & { readonly v: number };

interface Tipp {
  /** Of the event's kind. */
  readonly name: string;
  readonly ms: number;
  /** Where the true wind comes from, if that is known. */
  readonly windAus?: number | null;
}

/** A course that was held for a while. Its degrees do not jump at north. */
interface Schlag {
  readonly kurs: number;
  readonly fahrt: number;
  readonly von: number;
  readonly bis: number;
  /** Until when it is certain. */
  readonly ruhigBis: number;
}

const VORBEI_SEIT_MS = 60_000;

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

/** Whether there may be a turn around this moment or since. */
export function hatGedreht(punkte: readonly Fahrtpunkt[], ms: number): boolean {
  const kurse = streuung();
  return punkte.some(({ t, u }) => t >= ms - VORBEI_SEIT_MS && kurse(u).breite >= DREH_MIN);
}

/**
 * The latest turn before the tap that can be meant, once it is certain on which course the boat was at the
 * tap. Nothing when there was none.
 */
export function drehungDavor(
  tipp: Tipp,
  punkte: readonly Fahrtpunkt[],
  regel: Einstellungen = STANDARD,
): Messergebnis | null {
  const beimTipp = punkte.findLast(({ t }) => t <= tipp.ms);
  const schlaege = beimTipp ? schlaegeAus(punkte, regel) : [];
  if (!beimTipp || !schlaege.some(({ ruhigBis }) => ruhigBis >= beimTipp.t)) return null;
  const bisher = schlaege.filter(({ von }) => von <= beimTipp.t);
  const naechster = schlaege[bisher.length];
  // The boat was on it already, though not calm.
  const erreicht = naechster && Math.abs(naechster.kurs - beimTipp.u) <= regel.ruhigGrad;
  const gefahrene = erreicht ? [...bisher, naechster] : bisher;
  const drehungen = gefahrene.slice(1).map((nach, i) => ({ vor: gefahrene[i] ?? nach, nach }));
  const gemeint = drehungen.findLast(({ vor, nach }) => kannMeinen(tipp, vor.kurs, nach.kurs));
  if (!gemeint || gemeint.nach.von < tipp.ms - VORBEI_SEIT_MS) return null;
  return gemessen(gemeint.vor, punkte, regel);
}

/** The courses that the boat has held, one after the other. A wind that shifts slowly makes no new one. */
function schlaegeAus(
  punkte: readonly Fahrtpunkt[],
  { ruhigSek, ruhigGrad }: Einstellungen,
): readonly Schlag[] {
  const schlaege: Schlag[] = [];
  for (const [i, { t }] of punkte.entries()) {
    const kurse = streuung();
    const ruhig = letzteStrecke(
      punkte.slice(0, i + 1),
      ruhigSek,
      ({ u }) => kurse(u).breite <= ruhigGrad,
    );
    if (!ruhig) continue;
    // A calm stretch begins with the last degrees of one turn and ends with the first of the next.
    const mitte = mittel(ruhig.map(({ u }) => u));
    const gehalten = ruhig.filter(({ u }) => Math.abs(u - mitte) <= ruhigGrad / 2);
    const kurs = mittel(gehalten.map(({ u }) => u));
    const fahrt = mittel(gehalten.map(({ v }) => v));
    const [von, bis] = [gehalten[0]?.t ?? t, gehalten.at(-1)?.t ?? t];
    const davor = schlaege.at(-1);
    const derselbe = davor && Math.abs(kurs - davor.kurs) < DREH_MIN;
    if (derselbe) schlaege.pop();
    schlaege.push({ kurs, fahrt, von: derselbe ? davor.von : von, bis, ruhigBis: t });
  }
  return schlaege;
}

function gemessen(
  { kurs, fahrt, bis }: Schlag,
  punkte: readonly Fahrtpunkt[],
  regel: Einstellungen,
): Messergebnis | null {
  const z = laufNeu('kurs', bis, kurs, fahrt);
  for (const { t: zeitMs, k, v: geschwindigkeit } of punkte) {
    const ende = laufPunkt(z, { zeitMs, kurs: k, geschwindigkeit }, regel);
    if (ende) return { ...ende, kursVor: ganzeGrad(kurs), geschwVor: runden(fahrt, 2) };
  }
  return null;
}

/** A tack goes through the wind, a gybe away from it. Where no wind is known, any large turn can be either. */
function kannMeinen({ name, windAus }: Tipp, vor: number, nach: number): boolean {
  const halse = /hals/i.test(name);
  if (!halse && !/wende/i.test(name)) return false;
  const plan = { richtung: halse ? 'vor' : 'auf', kurs1: null, kurs2: null } as const;
  if (Math.abs(nach - vor) < kreuzSchwelle(plan)) return false;
  if (!istZahl(windAus)) return true;
  const durch = (grad: number) =>
    Math.floor((vor - grad) / 360) !== Math.floor((nach - grad) / 360);
  return halse ? durch(windAus + 180) && !durch(windAus) : durch(windAus);
}
