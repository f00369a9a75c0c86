import type { Werte } from '../../kern/regeln/werte.ts';
import { h } from '../../kern/seiten/h.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';

/** The identifier of a vehicle in the style of a number plate, marked with the world of its kind. */
export function schild(artId: string, kennung: string): HTMLElement {
  return h('span', {
    class: kennung ? 'schild' : 'schild ohne',
    'data-welt': Fahrzeugarten.artSicher(artId).welt,
    text: kennung || 'ohne Kennung',
  });
}

/** The value of the field that identifies vehicles of a kind, or the empty text. */
export function kennungVon(artId: string, werte: Werte): string {
  const feld = Fahrzeugarten.kennungFeld(artId);
  return feld ? String(werte[feld] ?? '') : '';
}
