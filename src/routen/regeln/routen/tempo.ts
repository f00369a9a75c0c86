/** The travel speed of a route: the user's own, or a proposal that is never stored. */

import type { Wahl } from '../../../kern/regeln/feld.ts';
import { KM_PRO_SM } from '../../../kern/regeln/ortung/erde.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { positiv } from './zahl.ts';

export type Tempoeinheit = 'kn' | 'kmh';

export const EINHEITEN: readonly Wahl[] = [
  { wert: 'kn', label: 'Knoten (kn)' },
  { wert: 'kmh', label: 'Kilometer pro Stunde (km/h)' },
];

/**
 * A knot is one nautical mile per hour, so the factor for lengths serves for speeds too.
 */
export const KN_IN_KMH = KM_PRO_SM;

/** What this device has measured of the day's trip, in km/h. */
export interface Livetempo {
  /**
   * Unless this is true, both averages below are ignored by tempoVorschlag.
   */
  readonly unterwegs?: boolean;
  readonly tagKmh?: number | null;
  readonly fahrendKmh?: number | null;
}

export interface Tempovorschlag {
  readonly eigen: boolean;
  readonly wert: number | null;
  readonly einheit: Tempoeinheit;
  readonly herkunft: 'eigen' | keyof typeof QUELLEN | null;
  readonly text: string;
}

const QUELLEN = {
  tag: 'Ø Tag (gemessen)',
  fahrend: 'Ø fahrend (gemessen)',
  fahrzeug: 'der Reisegeschwindigkeit des Fahrzeugs',
};

/**
 * Null, undefined and any world other than "wasser" get km/h.
 */
export function einheitDerWelt(welt: string | null | undefined): Tempoeinheit {
  return welt === 'wasser' ? 'kn' : 'kmh';
}

export function einheitText(einheit: unknown): string {
  return einheit === 'kn' ? 'kn' : 'km/h';
}

/**
 * The unit is checked for "kn" alone, so an unknown one counts as km/h, just as einheitText labels
 * it. A null from positiv is passed on.
 */
export function geschwindigkeitKmh(wert: unknown, einheit: unknown): number | null {
  const tempo = positiv(wert);
  return tempo && (einheit === 'kn' ? tempo * KN_IN_KMH : tempo);
}

/**
 * The user's own value wins and is returned unrounded in the chosen unit. Otherwise the first
 * usable source, which is in km/h, is converted to that unit. The result has a null value when no
 * source fits or when rounding leaves nothing.
 */
export function tempoVorschlag(
  w: Rohwerte,
  fz: Rohwerte | null | undefined,
  welt: string,
  live?: Livetempo | null,
): Tempovorschlag {
  const gespeichert = w['einheit'];
  const einheit =
    gespeichert === 'kn' || gespeichert === 'kmh' ? gespeichert : einheitDerWelt(welt);
  const eigenes = positiv(w['geschwindigkeit']);
  if (eigenes) {
    return { eigen: true, wert: eigenes, einheit, herkunft: 'eigen', text: 'Von dir eingetragen.' };
  }
  const keiner = { eigen: false, wert: null, einheit, herkunft: null };
  const quelle = ersteBrauchbare(fz, live?.unterwegs ? live : null);
  if (!quelle) {
    const text =
      'Am Fahrzeug ist keine Reisegeschwindigkeit eingetragen. Trage sie bei den Angaben des Fahrzeugs oder hier ein.';
    return { ...keiner, text };
  }
  const { herkunft, kmh } = quelle;
  const genau = einheit === 'kn' ? kmh / KN_IN_KMH : kmh;
  // A measured 11 km/h is about 5.94 kn and becomes 6 kn in half-knot steps; the vehicle's speed
  // keeps a tenth.
  const wert = herkunft === 'fahrzeug' ? runden(genau, 1) : grob(genau, einheit);
  // A source above 0 can still round to 0: 0.4 km/h measured becomes 0, which is no speed to plan
  // with.
  if (wert <= 0) {
    const text =
      'Die gemessene Geschwindigkeit ist noch zu klein. Trage die Reisegeschwindigkeit ein.';
    return { ...keiner, text };
  }
  const text = `Vorbelegt aus ${QUELLEN[herkunft]}. Trage einen eigenen Wert ein, wenn du anders planst.`;
  return { eigen: false, wert, einheit, herkunft, text };
}

/**
 * The order of the candidates is their rank: day average, average under way, vehicle. A missing
 * speed becomes 0 and is skipped, as is one above the vehicle's top speed. With a top speed of 20,
 * a day average of 25 gives way to 18 measured under way. Without a top speed nothing is too fast.
 */
function ersteBrauchbare(fz: Rohwerte | null | undefined, gemessen: Livetempo | null) {
  const hoechst = positiv(fz?.['hoechstgeschwindigkeit']) ?? Infinity;
  const kandidaten = [
    { herkunft: 'tag', kmh: positiv(gemessen?.tagKmh) ?? 0 },
    { herkunft: 'fahrend', kmh: positiv(gemessen?.fahrendKmh) ?? 0 },
    { herkunft: 'fahrzeug', kmh: positiv(fz?.['reisegeschwindigkeit']) ?? 0 },
  ] as const;
  return kandidaten.find(({ kmh }) => kmh > 0 && kmh <= hoechst);
}

/** Finer steps would outdate the fetched weather with every small change of speed. */
function grob(tempo: number, einheit: Tempoeinheit): number {
  return einheit === 'kn' ? Math.round(tempo * 2) / 2 : Math.round(tempo);
}
