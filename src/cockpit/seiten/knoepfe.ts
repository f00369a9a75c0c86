import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { h } from '../../kern/seiten/h.ts';
import type { Bedienung } from './bedienung.ts';
import { ereignisKnopf } from './ereignisknopf.ts';
import type { Cockpitdaten } from './laden.ts';

/** The second page: the quick buttons of this device, which share its whole height. */
export function knoepfeSeite(c: Cockpitdaten, b: Bedienung): HTMLElement {
  const funktion = (id: string, name: string, leise: boolean) =>
    b.wegKnopf(aktivitaetAdresse(c.id, `cockpit/${id}`), name, leise ? 'taste leise' : 'taste');
  const knoepfe = [
    ...c.sk.knoepfe.map((knopf) =>
      knopf.typ === 'ereignis'
        ? ereignisKnopf(c, b, knopf)
        : funktion(knopf.id, knopf.name, knopf.id === 'wechsel'),
    ),
    funktion('ereignis', 'Sonstige Ereignisse', true),
  ].filter((knopf) => knopf !== null);
  // The stylesheet sizes the letters by these two.
  const feld = h('div', { class: 'tastenfeld' }, knoepfe);
  feld.style.setProperty('--tasten', String(knoepfe.length));
  for (const knopf of knoepfe) knopf.style.setProperty('--wort', String(laengstesWort(knopf)));
  return feld;
}

function laengstesWort({ firstChild }: HTMLElement): number {
  return Math.max(...(firstChild?.textContent ?? '').split(/[ -]/).map(({ length }) => length));
}
