/** Sees a tack or gybe in the course over ground: a calm course, far from the calm one before. */
import { LUECKE_MS as WEGLUECKE_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { type GpsFix, KURS_MIN_MS } from '../../../kern/regeln/ortung/position.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { ganzeGrad, meter, SM_M, winkel } from './geometrie.ts';
import { type Kreuzlauf, type Kreuzstand, kreuzNeuZaehlen } from './kreuzen.ts';
import type { Kreuzplan } from './kreuzplan.ts';
import { type Kurspunkt, kursAufnehmen, letzteStrecke, RUHE_STANDARD, streuung } from './ruhe.ts';
import { mittel } from './zahlen.ts';

type Fix = Omit<GpsFix, 'genauigkeit'>;

export interface Kreuzmerker {
  /** With the miles of the leg. */
  readonly punkte: (Kurspunkt & { sm: number })[];
  letzter: Fix | null;
}

const MIN_SCHWELLE = 20;
/** The reference follows a wind that shifts slowly by this share of the deviation. */
const NACHFUEHRUNG = 0.05;
/** Degrees in a second: faster than any wind shifts. */
const DREHT_NOCH = 0.2;

export function kreuzMerker(): Kreuzmerker {
  return { punkte: [], letzter: null };
}

/** From this change of the calm course on, the boat has turned. */
export function kreuzSchwelle({
  richtung,
  kurs1,
  kurs2,
}: Pick<Kreuzplan, 'richtung' | 'kurs1' | 'kurs2'>): number {
  const geplant = istZahl(kurs1) && istZahl(kurs2) ? Math.abs(winkel(kurs1, kurs2)) : 0;
  if (geplant >= MIN_SCHWELLE) return Math.max(MIN_SCHWELLE, geplant / 2);
  return richtung === 'vor' ? 30 : 50;
}

/** Feeds one fix to the state and the memory, and changes both in place. */
export function kreuzPunkt(
  z: Kreuzstand | null,
  m: Kreuzmerker,
  fix: Fix | null,
  regel = RUHE_STANDARD,
): 'gedreht' | null {
  const { letzter } = m;
  if (!z?.aktiv || !fix || !istZahl(fix.zeitMs)) return null;
  if (letzter && fix.zeitMs <= letzter.zeitMs) return null;
  m.letzter = fix;
  if (!istZahl(fix.geschwindigkeit) || fix.geschwindigkeit < KURS_MIN_MS) return null;
  z.sm += seemeilen(letzter, fix);
  if (!istZahl(fix.kurs)) return null;

  kursAufnehmen(m.punkte, { t: fix.zeitMs, k: fix.kurs, sm: z.sm });
  const kurse = streuung();
  const ruhig = letzteStrecke(
    m.punkte,
    regel.ruhigSek,
    (p) => kurse(p.u).breite <= regel.ruhigGrad,
  );
  const kurs = ruhig && gehaltenerKurs(ruhig);
  if (!ruhig || kurs === null || !hatGedreht(z, ganzeGrad(kurs))) return null;

  // The new leg began when the boat settled on it, not now that this is certain.
  const [{ t, sm }] = ruhig;
  z.schlag++;
  kreuzNeuZaehlen(z, t, z.sm - sm);
  for (const punkt of m.punkte) punkt.sm -= sm;
  return 'gedreht';
}

function seemeilen(von: Fix | null, nach: Fix): number {
  if (!von || nach.zeitMs - von.zeitMs > WEGLUECKE_MS) return 0;
  return meter(von.breite, von.laenge, nach.breite, nach.laenge) / SM_M || 0;
}

/**
 * The course that the boat has settled on. A slow turn looks calm all along and ends within a calm stretch:
 * followed on the way, it would never be seen.
 */
function gehaltenerKurs(ruhig: readonly Kurspunkt[]): number | null {
  const mitte = Math.floor(ruhig.length / 2);
  const [frueher, spaeter] = [ruhig.slice(0, mitte), ruhig.slice(mitte)];
  const kurs = mittel(spaeter.map(({ u }) => u));
  const grad = kurs - mittel(frueher.map(({ u }) => u));
  const ms = mittel(spaeter.map(({ t }) => t)) - mittel(frueher.map(({ t }) => t));
  return Math.abs(grad) <= (DREHT_NOCH * ms) / 1000 ? kurs : null;
}

/** Moves the reference course: all the way after a turn, else a little. */
function hatGedreht(z: Kreuzlauf, kurs: number): boolean {
  const bezug = z.refKurs ?? kurs;
  const abweichung = winkel(bezug, kurs);
  const gedreht = Math.abs(abweichung) >= kreuzSchwelle(z);
  z.refKurs = gedreht ? kurs : ganzeGrad(bezug + NACHFUEHRUNG * abweichung);
  return gedreht;
}
