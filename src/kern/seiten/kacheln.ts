import * as Hilfen from '../regeln/hilfen/index.ts';
import { h } from './h.ts';
import { fuehrtHin } from './wegweiser.ts';

/** The text scales tried on a tile page, largest first. */
export const KACHEL_SCHRIFTEN = [1, 0.9, 0.8] as const;

/** A tile that leads to a page; nothing while that page does not exist. */
export function kachel(titel: string, text: string, href: string): HTMLElement | null {
  if (!fuehrtHin(href)) return null;
  return h(
    'a',
    { class: 'kachel', href },
    h('span', { class: 'kachel-titel', text: titel }),
    h('span', { class: 'kachel-text', text }),
  );
}

export function kacheln(...liste: (HTMLElement | null)[]): HTMLElement {
  return h('div', { class: 'kacheln' }, liste);
}

/**
 * Fits the tiles of a page to the free height of the screen, with as many columns as the titles
 * allow. Text is never cut: columns go first, then the size of the text, at last whole words.
 */
export function kachelnAnpassen(main: Element): void {
  const raster = main.querySelector<HTMLElement>(':scope > .kacheln');
  if (!raster?.firstElementChild) return;
  zuruecksetzen(raster);
  const frage = layoutFrage(raster);
  let hoechstSpalten: number | undefined;
  for (;;) {
    const { spalten, hoehe } = Hilfen.kachelRaster({
      ...frage,
      ...(hoechstSpalten && { hoechstSpalten }),
    });
    raster.style.gridTemplateColumns = `repeat(${spalten}, minmax(0, 1fr))`;
    raster.style.gridAutoRows = `minmax(${hoehe}px, auto)`;
    if (schriftFinden(raster)) return;
    if (spalten <= 1) break;
    hoechstSpalten = spalten - 1;
  }
  raster.classList.add('umbruch-notfall');
}

/** Whether a tile, its title or its text is too wide for its box. Heights grow with the text. */
export function kachelUeberlaeuft(raster: Element): boolean {
  const kaesten = raster.querySelectorAll('.kachel, .kachel-titel, .kachel-text');
  return [...kaesten].some((kasten) => kasten.scrollWidth > kasten.clientWidth + 1);
}

function schriftFinden(raster: HTMLElement): boolean {
  return KACHEL_SCHRIFTEN.some((schrift) => {
    raster.style.setProperty('--kachel-schrift', String(schrift));
    return !kachelUeberlaeuft(raster);
  });
}

function zuruecksetzen(raster: HTMLElement): void {
  raster.classList.remove('umbruch-notfall');
  raster.style.removeProperty('grid-template-columns');
  raster.style.removeProperty('grid-auto-rows');
  raster.style.removeProperty('--kachel-schrift');
}

function layoutFrage(raster: HTMLElement) {
  const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize) || 18;
  // A page shorter than the screen stretches; under a tall grid stands only what is really there.
  raster.style.minHeight = '100vh';
  const kasten = raster.getBoundingClientRect();
  const darunter = document.documentElement.scrollHeight - (kasten.bottom + scrollY);
  raster.style.minHeight = '';
  return {
    breite: raster.clientWidth,
    hoehe: innerHeight - (kasten.top + scrollY) - darunter,
    anzahl: raster.childElementCount,
    rem,
    abstand: Number.parseFloat(getComputedStyle(raster).rowGap) || 0.85 * rem,
  };
}

addEventListener('resize', () => {
  const main = document.getElementById('inhalt');
  if (main?.classList.contains('kachelseite')) kachelnAnpassen(main);
});
