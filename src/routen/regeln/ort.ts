/*
 * Reduces a stored place to the few values that routes and stages need, read from its current
 * state.
 */
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { zahl } from './routen/index.ts';

/** A place that a way may lead through, once it has a position. */
export interface Planort {
  readonly id: string;
  readonly name: string;
  readonly breite: number | null;
  readonly laenge: number | null;
}

export interface OrtKurz extends Planort {
  readonly ausgeblendet: boolean;
  readonly land: string;
}

/**
 * Only the exact value 'ja' hides a place; a missing value leaves it visible.
 */
export function ortKurz({ objekt, aktuell: { werte } }: Stand<Objekt>): OrtKurz {
  return {
    id: objekt.id,
    name: alsText(werte['bezeichnung']),
    breite: zahl(werte['positionBreite']),
    laenge: zahl(werte['positionLaenge']),
    ausgeblendet: werte['ausgeblendet'] === 'ja',
    land: alsText(werte['land']),
  };
}
