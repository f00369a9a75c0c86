import { h } from '../../../kern/seiten/h.ts';
import type { Bedienung } from '../bedienung.ts';
import { ereignisKnopf } from '../ereignisknopf.ts';
import type { Cockpitdaten } from '../laden.ts';

/** The next sensible step of a leg and nothing else: at most two of the kinds that the status allows. */
export function ablaufBlock(c: Cockpitdaten, b: Bedienung): HTMLElement | null {
  const erlaubte = c.ablaufArten.filter(({ name }) => c.status?.pruefe(name).erlaubt).slice(0, 2);
  if (erlaubte.length === 0) return null;
  const titel = c.wasser ? 'Hafen' : 'Stellplatz';
  return h(
    'div',
    { class: 'ablauf', role: 'group', 'aria-label': titel },
    h('h2', { text: titel }),
    h(
      'div',
      null,
      erlaubte.map((art) => ereignisKnopf(c, b, art)),
    ),
  );
}
