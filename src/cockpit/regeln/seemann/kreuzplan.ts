/** The rhythm in which a boat is to tack or gybe. */
import { absage, type Ergebnis, hatMeldung } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { dezimal } from '../../../kern/regeln/zahl.ts';
import { kursText } from './geometrie.ts';
import { gradEingabe, zahl } from './zahlen.ts';

export type Kreuzplan = {
  /** Against the wind with tacks, or before it with gybes. */
  readonly richtung: 'auf' | 'vor';
  readonly wiederholt: boolean;
  readonly art: 'zeit' | 'strecke';
  /** Minutes or nautical miles. */
  readonly wert: number;
  /** Of the odd legs, and of the even ones. */
  readonly kurs1: number | null;
  readonly kurs2: number | null;
};

/** The reason of the course change with which tacking starts. */
export const KREUZ_GRUND = 'Kreuzen';

const RHYTHMEN = {
  zeit: { min: 0.5, max: 720, bitte: 'Bitte die Minuten eingeben (0,5 bis 720).' },
  strecke: { min: 0.05, max: 100, bitte: 'Bitte die Seemeilen eingeben (0,05 bis 100).' },
};
const KEINE_RICHTUNG = 'Bitte wählen: gegen den Wind oder vor dem Wind.';
const KEIN_KURS = 'Kurs bitte 0 bis 360.';

export function manoeverName({ richtung }: Pick<Kreuzplan, 'richtung'>): string {
  return richtung === 'vor' ? 'Halse' : 'Wende';
}

/** Takes the texts of the fields as well as a stored plan. */
export function kreuzPlan(roh: Rohwerte): Ergebnis<{ plan: Kreuzplan }> {
  const plan: Kreuzplan = {
    richtung: roh['richtung'] === 'vor' ? 'vor' : 'auf',
    wiederholt: roh['wiederholt'] === true || roh['wiederholt'] === 'ja',
    art: roh['art'] === 'strecke' ? 'strecke' : 'zeit',
    wert: zahl(roh['wert']) ?? 0,
    kurs1: gradEingabe(roh['kurs1']),
    kurs2: gradEingabe(roh['kurs2']),
  };
  const { min, max, bitte } = RHYTHMEN[plan.art];
  const fehler = {
    ...(roh['richtung'] !== plan.richtung && { richtung: KEINE_RICHTUNG }),
    ...((plan.wert < min || plan.wert > max) && { wert: bitte }),
    ...(Number.isNaN(plan.kurs1) && { kurs1: KEIN_KURS }),
    ...(Number.isNaN(plan.kurs2) && { kurs2: KEIN_KURS }),
  };
  return hatMeldung(fehler) ? absage(fehler) : { ok: true, plan };
}

export function kreuzPlanText(plan: Kreuzplan): string {
  const wind = plan.richtung === 'vor' ? 'vor dem Wind' : 'gegen den Wind';
  const wieOft = plan.wiederholt ? 'wiederkehrend alle' : 'einmalig nach';
  const rhythmus = `${dezimal(plan.wert, 2)} ${plan.art === 'strecke' ? 'sm' : 'min'}`;
  const text = `${wind}, ${manoeverName(plan)} ${wieOft} ${rhythmus}`;
  const kurse = [plan.kurs1, plan.kurs2];
  if (kurse.every((kurs) => kurs === null)) return text;
  return `${text}, Kurse ${kurse.map((kurs) => (kurs === null ? '–' : kursText(kurs))).join(' / ')}`;
}
