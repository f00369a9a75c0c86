/** What an offline map of a level of detail would fetch, known without a network. */

import { mitKomma, runden } from '../../../kern/regeln/zahl.ts';
import type { Position } from '../../../routen/regeln/routen/punkt.ts';
import { type Grenzen, grenzen, korridorKacheln } from './korridor.ts';
import { type Kachel, QUELLE } from './quellen.ts';

/** Every level begins here. */
export const GROEBSTER_ZOOM = 5;

/**
 * Both zooms are included. All levels start at the same zoom, so a finer one contains the tiles of
 * the rougher ones. The constant assertion keeps the values as literals, from which the types
 * below are derived.
 */
export const STUFEN = [
  { wert: 'grob', label: 'Grob: Übersicht der ganzen Reise', zMin: GROEBSTER_ZOOM, zMax: 9 },
  { wert: 'mittel', label: 'Mittel: Orte und größere Straßen', zMin: GROEBSTER_ZOOM, zMax: 11 },
  { wert: 'fein', label: 'Fein: Straßen, Häfen, Stellplätze', zMin: GROEBSTER_ZOOM, zMax: 13 },
] as const;

export type Stufe = (typeof STUFEN)[number];

export interface Kachelplan {
  readonly ok: true;
  readonly stufe: Stufe['wert'];
  /**
   * Counts street tiles only; sea marks are not part of the plan.
   */
  readonly anzahl: number;
  /** Estimated. */
  readonly bytes: number;
  readonly mb: number;
  readonly kacheln: readonly Kachel[];
  readonly grenzen: Grenzen;
}

export interface KeinPlan {
  readonly ok: false;
  /**
   * Ready to be shown to the user as it stands.
   */
  readonly grund: string;
  readonly zuGross?: true;
  /** Null when counting stopped early. */
  readonly anzahl?: number | null;
}

const KB = 1024;
const MB = KB ** 2;
const KEINE_PUNKTE =
  'Es gibt noch keine Punkte, für die eine Karte geholt werden kann. Lies eine Route ein oder trage bei Start und Ziel eine Position ein.';

export function stufeVon(wert: unknown): Stufe | null {
  return STUFEN.find((stufe) => stufe.wert === wert) ?? null;
}

export function planung(punkte: readonly Position[], stufenWert: string): Kachelplan | KeinPlan {
  const stufe = stufeVon(stufenWert);
  if (!stufe) return { ok: false, grund: 'Diese Stufe gibt es nicht.' };
  // Gives null for an empty list and also for one without a single valid position, so this check
  // covers both.
  const rahmen = grenzen(punkte);
  if (!rahmen) return { ok: false, grund: KEINE_PUNKTE };
  const { maxKacheln, kachelBytes } = QUELLE;
  // Counting runs on to five times the limit, 1500 tiles, so that a refusal can name the real
  // number for strips that are only somewhat too large.
  const { kacheln, zuViele } = korridorKacheln(punkte, stufe.zMin, stufe.zMax, 5 * maxKacheln);
  const anzahl = kacheln.length;
  // Exactly 300 tiles are still allowed. A count that stopped early is always above the limit, so
  // it ends here too and an incomplete list never becomes a plan.
  if (anzahl > maxKacheln) return zuGross(zuViele ? null : anzahl);
  // The largest plan allowed, 300 tiles, comes to 6,000,000 bytes or 5.7 MB.
  const bytes = anzahl * kachelBytes;
  const mb = runden(bytes / MB, 1);
  return { ok: true, stufe: stufe.wert, anzahl, bytes, mb, kacheln, grenzen: rahmen };
}

/** Rougher than the size of a file: this one is only ever an estimate. */
export function groesseText(wert: unknown): string {
  // Accepts anything: what does not convert to a number counts as 0.
  const bytes = Number(wert) || 0;
  if (bytes < KB) return `${mitKomma(bytes)} Byte`;
  // Kilobytes are rounded to whole ones, so 1536 bytes read 2 KB, while megabytes keep one
  // decimal.
  return bytes < MB ? `${Math.round(bytes / KB)} KB` : `${mitKomma(runden(bytes / MB, 1))} MB`;
}

/**
 * Without a number the whole bracket is left out, the limit included, and the sentence still reads
 * complete.
 */
function zuGross(anzahl: number | null): KeinPlan {
  const zahlen = anzahl === null ? '' : ` (${anzahl} Kacheln, erlaubt sind ${QUELLE.maxKacheln})`;
  const grund = `Der Streifen entlang der Route ist für diese Stufe zu groß${zahlen}. Wähle eine gröbere Stufe.`;
  return { ok: false, zuGross: true, anzahl, grund };
}
