import { GERAET_VOLL, istQuotaFehler } from '../../regeln/ergebnis.ts';
import { entwurf } from '../ablauf/entwurf.ts';
import { h, type Kind } from '../h.ts';
import { fehlerkasten, fehlerZeigen, nichtGespeichert } from './fehlerkasten.ts';
import { nurEinmal } from './nurEinmal.ts';

/** The key of what was typed in it; a page has one such form at most. */
export const FORMULAR = 'formular';

/**
 * A form, and the button in the action bar that sends it. A second tap meanwhile does nothing.
 * `speichern` tells whether all is stored. Until then the form is kept as it was left: `halten` gives
 * what has to be, and `bisher` is that when the user comes back from the manual, say.
 */
export function formularMitKnopf<T>(
  speichern: () => Promise<boolean>,
  halten: () => T,
  { klasse = 'formular', text = 'Speichern' }: { klasse?: string; text?: Kind } = {},
): { formular: HTMLFormElement; knopf: HTMLButtonElement; bisher: T | undefined } {
  let [geaendert, gespeichert, unterwegs] = [false, false, false];
  const knopf = h('button', { type: 'submit', class: 'knopf', form: 'formular' }, text);
  const onsubmit = (ereignis: Event) => {
    ereignis.preventDefault();
    nurEinmal(knopf, async () => {
      unterwegs = true;
      try {
        gespeichert = await speichern().catch(ohnePlatz);
      } finally {
        unterwegs = false;
      }
    });
  };
  const formular = h('form', { class: klasse, id: 'formular', novalidate: true, onsubmit });
  // Rows and photos that a button adds or removes are input like any typed text.
  for (const art of ['input', 'change', 'click']) {
    formular.addEventListener(art, ({ target }) => {
      geaendert ||= art !== 'click' || (target as Element).closest('button') !== null;
    });
  }
  // What is on its way to the store must not be sent once more.
  const offen = () => geaendert && !gespeichert && !unterwegs;
  const bisher = entwurf(FORMULAR, () => (offen() ? halten() : undefined));
  geaendert = bisher !== undefined;
  return { formular, knopf, bisher };

  /** On the error page all that was typed would be gone, and a full device is no reason for that. */
  function ohnePlatz(fehler: unknown): false {
    if (!istQuotaFehler(fehler)) throw fehler;
    const meldung = { allgemein: GERAET_VOLL };
    if (formular.isConnected) {
      formular.querySelector('.fehlerkasten')?.remove();
      formular.prepend(fehlerkasten(meldung) ?? '');
      fehlerZeigen(formular);
    } else nichtGespeichert(meldung);
    return false;
  }
}
