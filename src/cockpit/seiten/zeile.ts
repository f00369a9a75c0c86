import { h, type Kind } from '../../kern/seiten/h.ts';

/** A line of the first page: what it is about, its value, and in small print since when or how. */
export function cockpitZeile(name: string, wert: Kind, zusatz?: Kind, klasse = ''): HTMLElement {
  return h(
    'p',
    { class: `cockpit-zeile ${klasse}`.trim() },
    h('span', { text: name }),
    ' ',
    h('strong', null, wert),
    zusatz && [' ', h('small', null, zusatz)],
  );
}
