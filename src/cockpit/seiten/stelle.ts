import { wurzel } from '../../kern/seiten/zustand.ts';

const ROLLBARE = '.cockpit-info, .cockpit-stand, .cockpit-zeilen, .cockpit-mehr, .cockpit-karten';

/**
 * Every action builds the cockpit anew. Notes where the old one was scrolled to and which button had
 * the keyboard, and gives the way to put the new one there.
 */
export function stelleMerken(): () => void {
  const hoehen = alle(ROLLBARE).map(({ scrollTop }) => scrollTop);
  const fokus = wurzel().querySelector('.cockpit :is(button, a):focus-visible')?.firstChild;
  return () => {
    for (const [i, element] of alle(ROLLBARE).entries()) {
      if (hoehen[i]) element.scrollTop = hoehen[i];
    }
    if (!fokus) return;
    alle('.cockpit :is(button, a):not([inert] *)')
      .find(({ firstChild }) => firstChild?.textContent === fokus.textContent)
      ?.focus({ preventScroll: true });
  };
}

function alle(selektor: string): HTMLElement[] {
  return [...wurzel().querySelectorAll<HTMLElement>(selektor)];
}
