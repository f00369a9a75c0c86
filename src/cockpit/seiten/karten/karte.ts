import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Reiseortfrage } from '../../../orte/daten/besuche/ankunft.ts';

/** A question above the pages. It blocks nothing; its answers are buttons of the class `taste`. */
export function fragekarte(frage: string, kleingedruckt: Kind, ...antworten: Kind[]): HTMLElement {
  return h(
    'section',
    { class: 'fragekarte', 'aria-label': frage },
    absatz(h('strong', { text: frage }), kleingedruckt && [' ', h('small', null, kleingedruckt)]),
    h('div', null, antworten),
  );
}

/** When it was, for a sentence; the day is named unless it is today. */
export function wannWar({ datum, zeit }: Pick<Reiseortfrage, 'datum' | 'zeit'>): string {
  const tag = datum === daten().heute() ? '' : `am ${Hilfen.datum(datum).slice(0, 6)} `;
  return `${tag}um ${zeit} Uhr`;
}
