import { tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { h } from '../../../kern/seiten/h.ts';
import { wurzel } from '../../../kern/seiten/zustand.ts';
import { bautUngefragt } from '../neuZeichnen.ts';

/**
 * No button moves away from the finger that aims at it, and none comes to lie under it. So a card that
 * stands keeps its place, and new ones follow after it. A card that goes by itself, as when a fix ends a
 * manoeuvre, leaves its place open until the next card takes it or a tap closes it. To be called while
 * the old cockpit still stands.
 */
export function mitLuecken(karten: readonly (HTMLElement | null)[]): HTMLElement[] {
  const neue = karten.filter((karte) => karte !== null);
  const alte = [...wurzel().querySelectorAll<HTMLElement>('.cockpit-karten > *')];
  const stehende = alte.map(({ ariaLabel }) => {
    const stelle = neue.findIndex((karte) => karte.ariaLabel === ariaLabel);
    return stelle < 0 ? undefined : neue.splice(stelle, 1)[0];
  });
  const plaetze = alte.flatMap((alt, nr) => {
    const karte = stehende[nr] ?? neue.shift();
    if (karte) return karte;
    if (istLuecke(alt)) return alt;
    return bautUngefragt() ? lueckeFuer(alt) : [];
  });
  return [...plaetze, ...neue];
}

function lueckeFuer(karte: HTMLElement): HTMLElement {
  const text = 'Antippen gibt den Platz frei';
  const knopf = h('button', { type: 'button', class: 'kartenluecke', text });
  knopf.style.height = `${karte.getBoundingClientRect().height}px`;
  knopf.addEventListener('click', () => {
    // The second half of a double tap would meet the button that moves up.
    tippSchreibt();
    knopf.remove();
  });
  return knopf;
}

function istLuecke(element: HTMLElement): boolean {
  return element.matches('.kartenluecke');
}
