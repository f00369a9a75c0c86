/*
 * Builds the short line of counter names and readings, and gives out the text of a single reading
 * for use elsewhere.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { h } from '../../kern/seiten/h.ts';
import type { Anzeigezeile } from '../regeln/motoren/index.ts';

/** The cockpit's line of readings; their dates and sources are on the engines page. */
export function zaehlerZeile(zeilen: readonly Anzeigezeile[]): HTMLElement | null {
  // No element at all, so that no empty group is announced.
  if (zeilen.length === 0) return null;
  return h(
    'p',
    { class: 'zaehlerzeile', role: 'group', 'aria-label': 'Zählerstände' },
    zeilen.map((zeile) =>
      h('span', null, `${zeile.name} `, h('strong', { text: zaehlerKurz(zeile) })),
    ),
  );
}

export function zaehlerKurz({ art, wert, einheit }: Anzeigezeile): string {
  // Tested against null because 0 is a real reading.
  if (wert !== null) return Hilfen.zahlMit(wert, einheit);
  return art === 'strecke' ? 'kein Stand' : 'noch kein Stand';
}
