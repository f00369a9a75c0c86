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
  for (const knopf of knoepfe) einpassen(knopf);
  return h('div', { class: 'tastenfeld' }, knoepfe);
}

/** By it the stylesheet sizes the letters, and keeps the cards from taking the buttons' room. */
export function tastenzahl(cockpit: HTMLElement): number {
  return cockpit.querySelectorAll('.tastenfeld > *').length;
}

/** Tells the stylesheet how many letters a line must hold, so that a name fits into two. */
function einpassen(knopf: HTMLElement): void {
  const name = knopf.firstChild?.textContent ?? '';
  const woerter = name.split(/[ /-]/).map(({ length }) => length);
  // A refused button needs the second line for its reason.
  const jeZeile = name.length * (knopf.matches(':disabled') ? 1 : 0.65);
  knopf.style.setProperty('--wort', String(Math.max(...woerter, jeZeile)));
  // By itself no line breaks after a slash.
  const teile = name.split(/(?<=\/)/).flatMap((teil, i) => (i > 0 ? [h('wbr'), teil] : [teil]));
  if (teile.length > 1) knopf.firstChild?.replaceWith(h('span', null, teile));
}
