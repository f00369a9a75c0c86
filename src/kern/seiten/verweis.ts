import { normalisiereLink } from '../regeln/link.ts';
import { entwurfAufheben } from './ablauf/entwurf.ts';
import { h } from './h.ts';
import { fuehrtHin, hierWarten, weiterZumNaechsten, wirdErwartet } from './wegweiser.ts';

/** A link to another page, by default in the form of a quiet button; nothing without the page. */
export function verweis(text: string, href: string, klasse = 'knopf leise'): HTMLElement | null {
  return fuehrtHin(href) ? h('a', { class: klasse, href, text }) : null;
}

/**
 * A link to the form that adds what this page lacks. Saved or given up, that one leads back, and all
 * that was typed here is there again.
 */
export function wegZumFehlenden(text: string, href: string): HTMLElement | null {
  const link = verweis(text, href, 'knopf leise klein');
  link?.addEventListener('click', () => {
    entwurfAufheben();
    hierWarten();
  });
  return link;
}

/** Leaves a form without saving; `folgt` says that another step of the same task comes then. */
export function abbrechen(href: string, text = 'Abbrechen', folgt = false): HTMLElement {
  const link = h('a', { class: 'knopf leise', href, text });
  link.addEventListener('click', (klick) => {
    if (!wirdErwartet()) return;
    klick.preventDefault();
    if (folgt) weiterZumNaechsten(href);
    else history.back();
  });
  return link;
}

/**
 * A stored address in the web, to open in a new window. It may have come with a file, so it is
 * checked now; what does not pass stands there as plain text.
 */
export function gespeicherterLink(adresse: unknown, text?: string, klasse?: string): HTMLElement {
  const href = normalisiereLink(adresse);
  if (!href) return h('span', { text: String(adresse ?? '') });
  const rel = 'noopener noreferrer';
  return h('a', { class: klasse, href, target: '_blank', rel, text: text ?? href });
}
