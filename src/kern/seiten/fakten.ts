import { h, type Kind } from './h.ts';

export interface Fakt {
  readonly label: string;
  readonly text: Kind;
  /** Takes a whole line where short ones stand side by side. */
  readonly lang?: boolean;
}

export function fakten(liste: readonly Fakt[]): HTMLElement {
  return h(
    'dl',
    { class: 'fakten' },
    liste.map(({ label, text, lang }) =>
      h('div', { class: lang && 'lang' }, h('dt', { text: label }), h('dd', null, text)),
    ),
  );
}
