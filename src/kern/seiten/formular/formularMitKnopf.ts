import { GERAET_VOLL, istQuotaFehler } from '../../regeln/ergebnis.ts';
import { h, type Kind } from '../h.ts';
import { fehlerkasten, fehlerZeigen, nichtGespeichert } from './fehlerkasten.ts';
import { nurEinmal } from './nurEinmal.ts';

/** A form, and the button in the action bar that sends it. A second tap meanwhile does nothing. */
export function formularMitKnopf(
  speichern: () => Promise<void>,
  { klasse = 'formular', text = 'Speichern' }: { klasse?: string; text?: Kind } = {},
): { formular: HTMLFormElement; knopf: HTMLButtonElement } {
  const knopf = h('button', { type: 'submit', class: 'knopf', form: 'formular' }, text);
  const onsubmit = (ereignis: Event) => {
    ereignis.preventDefault();
    nurEinmal(knopf, () => speichern().catch(ohnePlatz));
  };
  const formular = h('form', { class: klasse, id: 'formular', novalidate: true, onsubmit });
  return { formular, knopf };

  /** On the error page all that was typed would be gone, and a full device is no reason for that. */
  function ohnePlatz(fehler: unknown): void {
    if (!istQuotaFehler(fehler)) throw fehler;
    const meldung = { allgemein: GERAET_VOLL };
    if (formular.isConnected) {
      formular.querySelector('.fehlerkasten')?.remove();
      formular.prepend(fehlerkasten(meldung) ?? '');
      fehlerZeigen(formular);
    } else nichtGespeichert(meldung);
  }
}
