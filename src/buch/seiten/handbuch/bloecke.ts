/*
 * Turns one block of a manual chapter into its element, chosen by `typ`. A type without a case
 * gives `null`. The language matters only for pictures, whose replacement text comes from `ui`;
 * the other texts arrive ready in the block.
 */
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Blockansicht } from '../../regeln/handbuch/kapitel.ts';
import { ui } from '../../regeln/handbuch/ui.ts';

export function handbuchBlock(b: Blockansicht, sp?: string): HTMLElement | null {
  switch (b.typ) {
    case 'p':
      return h('p', { text: b.text });
    case 'kopf':
      return h('h2', { text: b.text });
    case 'hinweis':
      return h('p', { class: 'hinweis', role: 'note', text: b.text });
    case 'liste':
      return h('ul', null, b.punkte.map(punkt));
    case 'schritte':
      return h('ol', null, b.punkte.map(punkt));
    case 'bild':
      return bild(bildadresse(b.bild), b.text, ui(sp).bildFehlt);
    default:
      return null;
  }
}

/**
 * A relative address: it is resolved against the document, and the hash that names the page plays
 * no part.
 */
export function bildadresse(id: string): string {
  return `handbuch/${id}.jpg`;
}

function punkt(text: string): HTMLElement {
  return h('li', { text });
}

/** Its size is said beforehand, so that nothing moves under the finger when it comes. */
function bild(src: string, text: string, fehlt: string): HTMLElement {
  const unterschrift = h('figcaption', null, hilfe(text));
  const element = h('img', { loading: 'lazy', src, alt: text, width: 600, height: 1080 });
  // The caption outlives the picture and takes in the reason, as in 'Route, gefahrener Weg und
  // Ereignisse (Bild nicht verfügbar)'. Load errors arrive in a later task, so listening after
  // `src` is set is early enough.
  element.addEventListener('error', () => {
    element.remove();
    unterschrift.replaceChildren(hilfe(`${text} ${fehlt}`));
  });
  return h('figure', null, element, unterschrift);
}
