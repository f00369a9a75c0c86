import { absatz } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';

/** A question above the pages. It blocks nothing; its answers are buttons of the class `taste`. */
export function fragekarte(frage: string, kleingedruckt: Kind, ...antworten: Kind[]): HTMLElement {
  return h(
    'section',
    { class: 'fragekarte', 'aria-label': frage },
    absatz(h('strong', { text: frage }), kleingedruckt && [' ', h('small', null, kleingedruckt)]),
    h('div', null, antworten),
  );
}
