import type { Werte } from '../../kern/regeln/werte.ts';
import { ohneTausenderpunkte, runden } from '../../kern/regeln/zahl.ts';

/** To the cent, halves upwards. */
export function runde(n: number): number {
  // Adding 0 takes the sign from a negative zero.
  return runden(n, 2) + 0;
}

/** Money as people type it: in "2.400 €" the point separates thousands, in "12.5" it does not. */
export function geldRoh<T>(wert: T): T | string {
  if (typeof wert !== 'string') return wert;
  return ohneTausenderpunkte(wert.replace(/[\s€]/g, ''));
}

/** A stored amount as a number; what is no number counts 0. */
export function betragAus(wert: unknown): number {
  const zahl = Number(wert);
  return Number.isFinite(zahl) ? zahl : 0;
}

export function summe<T>(liste: readonly T[], betrag: (glied: T) => unknown): number {
  return liste.reduce((bisher, glied) => bisher + betragAus(betrag(glied)), 0);
}

/** What is hidden stays on record and counts nowhere. */
export function zaehltMit(werte: Werte): boolean {
  return werte['ausgeblendet'] !== 'ja';
}

/** A history entry, or anything else that holds the values of a post or a booking. */
export interface MitWerten {
  readonly werte?: Werte | null;
}

export function gezaehlteWerte(liste: readonly MitWerten[] | null | undefined): Werte[] {
  return (liste ?? []).flatMap(({ werte }) => (werte && zaehltMit(werte) ? [werte] : []));
}
