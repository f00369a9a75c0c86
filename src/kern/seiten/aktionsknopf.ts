import { nurEinmal } from './formular/index.ts';
import { h } from './h.ts';

/** A button that writes something at once, after a question where there is one to ask. */
export function aktionsknopf(
  text: string,
  klasse: string,
  aktion: () => Promise<unknown>,
  frage?: string,
): HTMLButtonElement {
  return h('button', {
    type: 'button',
    class: klasse,
    text,
    onclick: (ereignis: MouseEvent) => {
      if (frage && !confirm(frage)) return;
      nurEinmal(ereignis.currentTarget as HTMLElement, aktion);
    },
  });
}
