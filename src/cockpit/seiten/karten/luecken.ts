import { tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { h } from '../../../kern/seiten/h.ts';
import { wurzel } from '../../../kern/seiten/zustand.ts';
import { bautUngefragt } from '../neuZeichnen.ts';

/**
 * A card that goes by itself, as when a fix ends a manoeuvre, leaves its place open, so that no button
 * moves away from the finger that aims at it. The next card takes that place, or a tap closes it.
 * To be called while the old cockpit still stands.
 */
export function mitLuecken(karten: readonly (HTMLElement | null)[]): HTMLElement[] {
  const reihe = karten.filter((karte) => karte !== null);
  const fragen = reihe.map(({ ariaLabel }) => ariaLabel);
  const bleibt = ({ ariaLabel }: HTMLElement) => fragen.includes(ariaLabel);
  const plaetze = [...wurzel().querySelectorAll<HTMLElement>('.cockpit-karten > *')].filter(
    (alte) => bautUngefragt() || bleibt(alte) || istLuecke(alte),
  );
  for (const [nr, alte] of plaetze.entries()) {
    if (reihe.length >= plaetze.length) break;
    if (!bleibt(alte)) reihe.splice(nr, 0, istLuecke(alte) ? alte : lueckeFuer(alte));
  }
  return reihe;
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
