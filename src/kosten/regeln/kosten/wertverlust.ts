import type { Werte } from '../../../kern/regeln/werte.ts';
import { betragAus, runde } from '../geld.ts';
import { jahrAus, monatNr, tagNr } from '../kalender.ts';
import { type Jahresbetrag, jahresbetrag } from './anteil.ts';

export interface Wertverlust extends Jahresbetrag {
  readonly grundlage: 'gerechnet' | null;
  /** Value and percentage are given and count in the year. */
  readonly angegeben: boolean;
}

/** The same share of the entered value in every year from that of its date on, without an end. */
export function wertverlust(
  stamm: Werte | null | undefined,
  jahr: number,
  heute: string,
): Wertverlust {
  const wert = betragAus(stamm?.['fahrzeugwert']);
  const prozent = betragAus(stamm?.['wertverlustProzent']);
  if (wert <= 0 || prozent <= 0 || jahrAus(stamm?.['wertDatum']) > jahr) {
    return { ...jahresbetrag(0, 0), grundlage: null, angegeben: false };
  }
  const summe = runde((wert * prozent) / 100);
  const monate = Math.min(12, Math.max(0, monatNr(heute) - jahr * 12 + 1));
  return { ...jahresbetrag(summe, summe * (monate / 12)), grundlage: 'gerechnet', angegeben: true };
}

/** Once a year the owner is asked whether the value still holds. */
export function wertFrage(stamm: Werte | null | undefined, heute: string): boolean {
  return betragAus(stamm?.['fahrzeugwert']) > 0 && tagNr(heute) - tagNr(stamm?.['wertDatum']) > 365;
}
