import { addMonate } from '../../../kern/regeln/zeit.ts';

/** What a technical record covers, and what decided it. */
export interface Aktenzeitraum {
  readonly von: string;
  /** The day of the give-away. */
  readonly bis: string;
  readonly art: 'hu' | 'hu-alt' | 'angelegt' | 'ohne-hu-grenze';
  /** The last main inspection up to the give-away. */
  readonly huDatum: string | null;
}

const HOECHSTENS_MONATE = 24;

/** The date so many months earlier; a day that the month lacks becomes its last. */
export function monateZurueck(iso: string, n: number): string {
  return addMonate(iso, -n) ?? iso;
}

/**
 * From the last main inspection or, without one, from the day on which the vehicle was entered, but
 * never more than two years back. A vehicle may be entered only after it was given away: that day
 * says nothing about it.
 */
export function akteZeitraum(
  abgabeDatum: string,
  huDatum: string | null,
  angelegtDatum: string | null,
): Aktenzeitraum {
  const grenze = monateZurueck(abgabeDatum, HOECHSTENS_MONATE);
  const zeitraum = { bis: abgabeDatum, huDatum };
  if (huDatum) {
    return huDatum >= grenze
      ? { von: huDatum, art: 'hu', ...zeitraum }
      : { von: grenze, art: 'hu-alt', ...zeitraum };
  }
  return angelegtDatum && angelegtDatum >= grenze && angelegtDatum <= abgabeDatum
    ? { von: angelegtDatum, art: 'angelegt', ...zeitraum }
    : { von: grenze, art: 'ohne-hu-grenze', ...zeitraum };
}
