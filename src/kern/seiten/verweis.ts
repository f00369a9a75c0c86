import { h } from './h.ts';
import { fuehrtHin } from './wegweiser.ts';

/** A link to another page, by default in the form of a quiet button; nothing without the page. */
export function verweis(text: string, href: string, klasse = 'knopf leise'): HTMLElement | null {
  return fuehrtHin(href) ? h('a', { class: klasse, href, text }) : null;
}
