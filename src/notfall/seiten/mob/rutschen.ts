import { istZweiteHaelfte } from '../../../kern/seiten/ablauf/doppeltipp.ts';

/** Below this the browser itself calls it a click, and in between it may. */
const RUHIG_PX = 8;
const KLICK_MS = 100;

/**
 * A wet thumb slides, and no browser calls that a tap. Here it is one as long as it ends on the button
 * on which it began, and has scrolled nothing.
 */
export function rutschenZaehlt(bereich: HTMLElement): void {
  let unten: { knopf: HTMLElement; oben: number; finger: Touch } | null = null;
  bereich.addEventListener(
    'touchstart',
    ({ target, touches: [finger, zweiter] }) => {
      const knopf = target instanceof Element && target.closest<HTMLElement>('button, a');
      unten = knopf && finger && !zweiter ? { knopf, oben: obenVon(knopf), finger } : null;
    },
    { passive: true },
  );
  bereich.addEventListener('touchend', ({ changedTouches: [finger] }) => {
    if (!unten || !finger || istZweiteHaelfte()) return;
    const { knopf, oben, finger: anfang } = unten;
    const weg = Math.hypot(finger.clientX - anfang.clientX, finger.clientY - anfang.clientY);
    const darauf = knopf.contains(document.elementFromPoint(finger.clientX, finger.clientY));
    if (weg < RUHIG_PX || !darauf || obenVon(knopf) !== oben) return;
    const klick = setTimeout(() => knopf.click(), KLICK_MS);
    knopf.addEventListener('click', () => clearTimeout(klick), { once: true });
  });
}

function obenVon(element: Element): number {
  return element.getBoundingClientRect().top;
}
