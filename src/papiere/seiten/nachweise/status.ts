/*
 * Turns the computed validity of a proof into what a page shows: a chip for one proof, a text with
 * the days, and a summary chip for an owner. One status value picks both label and chip state, and
 * the summary takes its state from the same table, so a row in a list matches the proof's own
 * chip.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { type Chipzustand, chip } from '../../../kern/seiten/bloecke.ts';
import type { Nachweiszahlen } from '../../regeln/nachweis.ts';
import type { Gueltigkeit } from '../../regeln/nachweise.ts';

export const NW_STATUS: Record<Gueltigkeit['status'], string> = {
  abgelaufen: 'Abgelaufen',
  bald: 'Läuft bald ab',
  unbekannt: 'Datum fehlt',
  gueltig: 'Gültig',
  unbefristet: 'Ohne Ablauf',
};

export const NW_KLASSE: Record<Gueltigkeit['status'], Chipzustand> = {
  abgelaufen: 'gefahr',
  bald: 'warnung',
  unbekannt: 'neutral',
  gueltig: 'gut',
  unbefristet: 'neutral',
};

export function statusChip({ status }: Gueltigkeit): HTMLElement {
  return chip(NW_STATUS[status], NW_KLASSE[status]);
}

/** How long a proof still holds, or since when it does not. */
export function tageText({ tage }: Gueltigkeit): string | null {
  if (tage === undefined) return null;
  // Turning the sign gives the count, so -3 reads as since 3 days. Here "seit" needs the dative
  // "Tagen", whereas "noch" takes "Tage", and 0 still counts as remaining.
  if (tage < 0) return `seit ${pluralisiert(-tage, 'Tag', 'Tagen')}`;
  return `noch ${pluralisiert(tage, 'Tag', 'Tage')}`;
}

/** The worst that is to be said about an owner's proofs, for his row in a list. */
export function nachweisHinweis(zahlen: Nachweiszahlen | undefined): HTMLElement | null {
  // An owner without figures is treated like one with two zeros and gets no chip.
  const { abgelaufen = 0, bald = 0 } = zahlen ?? {};
  // Expired proofs hide the ones that expire soon: with 1 and 4, the chip speaks of the 1.
  if (abgelaufen > 0) {
    const text = pluralisiert(abgelaufen, 'Nachweis abgelaufen', 'Nachweise abgelaufen');
    return chip(text, NW_KLASSE.abgelaufen);
  }
  if (bald === 0) return null;
  const text = pluralisiert(bald, 'Nachweis läuft bald ab', 'Nachweise laufen bald ab');
  return chip(text, NW_KLASSE.bald);
}
