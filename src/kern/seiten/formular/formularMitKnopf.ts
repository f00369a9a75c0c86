import { h, type Kind } from '../h.ts';
import { nurEinmal } from './nurEinmal.ts';

/** A form, and the button in the action bar that sends it. A second tap meanwhile does nothing. */
export function formularMitKnopf(
  speichern: () => Promise<void>,
  { klasse = 'formular', text = 'Speichern' }: { klasse?: string; text?: Kind } = {},
): { formular: HTMLFormElement; knopf: HTMLButtonElement } {
  const knopf = h('button', { type: 'submit', class: 'knopf', form: 'formular' }, text);
  const onsubmit = (ereignis: Event) => {
    ereignis.preventDefault();
    nurEinmal(knopf, speichern);
  };
  const formular = h('form', { class: klasse, id: 'formular', novalidate: true, onsubmit });
  return { formular, knopf };
}
