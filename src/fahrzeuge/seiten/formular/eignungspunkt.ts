/*
 * Builds the text field and button with which a user adds a suitability point that the list lacks.
 * The text and the error shown come from the form state, while adding is left to `ergaenzen`.
 * `vomHersteller` changes only the help text here.
 */
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { h } from '../../../kern/seiten/h.ts';
import { MAX_PUNKTNAME } from '../../regeln/fahrzeugarten/index.ts';
import type { Formularzustand } from './zustand.ts';

/** The line at the end of the suitability list that adds a point of the user's own. */
export function eignungspunktZeile(
  { eignungFehler: fehler, eigenerPunkt }: Formularzustand,
  vomHersteller: boolean,
  ergaenzen: (name: string) => Promise<void>,
): HTMLElement {
  const eingabe = h('input', {
    type: 'text',
    id: 'eigener-punkt',
    value: eigenerPunkt,
    'aria-label': 'Eigener Punkt',
    'aria-describedby': fehler ? 'eigener-punkt-hilfe eigener-punkt-fehler' : 'eigener-punkt-hilfe',
    'aria-invalid': fehler && 'true',
    maxlength: MAX_PUNKTNAME,
    autocapitalize: 'sentences',
    autocomplete: 'off',
    onkeydown: (ereignis: KeyboardEvent) => {
      if (ereignis.key !== 'Enter') return;
      // Enter would save the vehicle without the point.
      ereignis.preventDefault();
      // Enter goes through the button, so both ways run the same action. `knopf` is declared
      // further down, which works because this handler runs only after the line has been built.
      knopf.click();
    },
  });
  // The text is read at the moment of the click, not when the line is drawn.
  const knopf = aktionsknopf('Punkt ergänzen', 'knopf leise', () => ergaenzen(eingabe.value));
  return h(
    'div',
    { class: fehler ? 'feld hat-fehler' : 'feld' },
    h('label', { for: eingabe.id, text: 'Es fehlt ein Punkt? Eigenen Punkt ergänzen' }),
    h('p', {
      class: 'hilfe',
      id: 'eigener-punkt-hilfe',
      text: vomHersteller
        ? 'Ein Punkt, den du als Entwickler oder Admin anlegst, ist sofort ein Punkt der Drovalin-Liste und für Aktivitäten verwendbar.'
        : 'Ein eigener Punkt ist ein Merkzettel bei diesem Fahrzeug. Für Aktivitäten zählt er nicht.',
    }),
    h('div', { class: 'eingabe eigener-punkt' }, eingabe, knopf),
    fehler && h('p', { class: 'fehler', id: 'eigener-punkt-fehler', role: 'alert', text: fehler }),
  );
}
