/*
 * Turns the requirements of an answer into points that can be compared, and sets aside those that
 * cannot be read. `punkteLesen` first keeps what concerns the vehicle, then needs both a line in
 * the demanded form and a known kind of proof for a point. Whatever lacks one of them becomes a
 * `Hinweis` with its original text.
 */
import { alsText } from '../../../kern/regeln/werte.ts';
import type { Bezugsgroesse } from '../../../orte/regeln/orte/regel.ts';
import {
  type Anforderung,
  anforderungenVon,
  type Dienstangaben,
  type Ergebnis,
  type Quelle,
} from '../reisecheck/ergebnis.ts';

export const ARTEN = ['papier', 'ausruestung'] as const;
export const ARTEN_TEXT = { papier: 'Papiere', ausruestung: 'Ausrüstung' };
export const MAX_PUNKTE = 40;
const MAX_HINWEISE = 20;

export type Punktart = (typeof ARTEN)[number];

interface Zeile {
  readonly name: string;
  readonly menge: number;
  readonly bezug: Bezugsgroesse;
  readonly erklaerung: string;
}

/** One item or paper that the vehicle must carry. */
export interface Punkt
  extends Zeile,
    Pick<Anforderung, 'id' | 'kategorie' | 'vertrauen' | 'widerspruch' | 'quellen'> {
  readonly art: Punktart;
  /** The date of the information, as its source or the research names it. */
  readonly stand: string;
}

/** A requirement that came in no readable form: it is shown as it is and never guessed. */
export interface Hinweis {
  readonly id: string;
  readonly text: string;
  readonly kategorie: string;
  readonly quellen: readonly Quelle[];
  readonly stand: string;
}

const BEZUG = new Map<string, Bezugsgroesse>([
  ['je person', 'person'],
  ['je fahrzeug', 'fahrzeug'],
]);

/** Reads „Warnweste | 1 | je Person | Erklärung“; nothing for a text of any other form. */
export function zeileLesen(roh: unknown): Zeile | null {
  const teile = alsText(roh).split('|');
  const [name, ziffern = '', bezugstext = '', ...erklaerung] = teile.map(alsText);
  // Signs, fractions and units such as „2 Stück“ become 0 here and are refused below along with a
  // real 0.
  const menge = /^\d+$/.test(ziffern) ? Number(ziffern) : 0;
  const bezug = BEZUG.get(bezugstext.toLowerCase());
  // The safe integer test also stops a row of digits so long that it becomes Infinity or loses its
  // exact value.
  if (!name || !bezug || menge < 1 || !Number.isSafeInteger(menge)) return null;
  return { name, menge, bezug, erklaerung: erklaerung.join(' | ') };
}

export function punkteLesen(
  ergebnis: Partial<Ergebnis> | null,
  dienst: Partial<Dienstangaben> | null,
): { punkte: Punkt[]; nichtLesbar: Hinweis[] } {
  const punkte = new Map<string, Punkt>();
  const nichtLesbar: Hinweis[] = [];
  for (const anforderung of anforderungenVon(ergebnis).filter(betrifftFahrzeug)) {
    const { id, kategorie, vertrauen, widerspruch, quellen } = anforderung;
    // The first source with a date wins; otherwise the day of the research is taken, cut from its
    // timestamp.
    const stand =
      quellen.map((quelle) => alsText(quelle.stand)).find(Boolean) ??
      alsText(dienst?.recherchiertAm).slice(0, 10);
    const zeile = zeileLesen(anforderung.anforderung);
    const art = artVon(anforderung.nachweisArt);
    if (!zeile || !art) {
      nichtLesbar.push({ id, text: alsText(anforderung.anforderung), kategorie, quellen, stand });
      continue;
    }
    // The kind is part of the key, so a paper and an item may share a name. Case does not matter,
    // and the first requirement stays while later ones are dropped, even with another quantity.
    const key = `${art}:${zeile.name.toLowerCase()}`;
    if (punkte.has(key)) continue;
    punkte.set(key, { id, ...zeile, art, kategorie, vertrauen, widerspruch, quellen, stand });
  }
  return {
    punkte: [...punkte.values()].slice(0, MAX_PUNKTE),
    nichtLesbar: nichtLesbar.slice(0, MAX_HINWEISE),
  };
}

function betrifftFahrzeug({ status, subjektArt, subjekt }: Anforderung): boolean {
  // Either sign of the vehicle is enough, so a requirement with its own key such as „boot“ still
  // counts by its subject type.
  return status !== 'Nicht relevant' && (subjektArt === 'Fahrzeug' || subjekt === 'vehicle');
}

function artVon(nachweisArt: unknown): Punktart | null {
  // The beginning of the word decides, so „Papier“ and „Papiere“ are the same kind.
  const wort = alsText(nachweisArt).toLowerCase();
  if (wort.startsWith('papier')) return 'papier';
  return wort.startsWith('ausr') ? 'ausruestung' : null;
}
