/*
 * Builds the alert box that interrupts saving a vehicle whose identifier another one already has.
 * Each hit becomes a link to that vehicle's page, and the two buttons hand the answer to callbacks
 * from the form, so nothing is stored or changed here. `neu` switches the wording alone.
 */
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { fahrzeugAdresse } from '../krumen.ts';
import type { Rueckfrage } from './zustand.ts';

export interface Antworten {
  readonly kennungAendern: () => void;
  readonly trotzdem: () => void;
}

/** Another vehicle has the same identifier: nothing was written, the user decides. */
export function rueckfrageBox(
  { treffer, text }: Rueckfrage,
  neu: boolean,
  { kennungAendern, trotzdem }: Antworten,
): HTMLElement {
  // The index -1 keeps the section out of the tab order but lets `zeigen` in `speichern.ts` focus
  // it once the form is drawn.
  return h(
    'section',
    { class: 'hinweis rueckfrage', role: 'alert', tabindex: -1 },
    absatz(h('strong', { text: 'Dieses Fahrzeug gibt es vielleicht schon.' })),
    absatz(text),
    hilfe(
      neu
        ? 'Es wurde noch nichts angelegt. Meist ist es besser, das vorhandene Fahrzeug zu öffnen.'
        : 'Es wurde noch nichts geändert. Meist ist es besser, das andere Fahrzeug zu öffnen oder die Kennung zu prüfen.',
    ),
    knopfreihe(
      treffer.map(({ id, name }) =>
        h('a', { class: 'knopf leise', href: fahrzeugAdresse(id), text: `„${name}“ öffnen` }),
      ),
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: 'Kennung ändern',
        onclick: kennungAendern,
      }),
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: neu ? 'Trotzdem neu anlegen' : 'Trotzdem speichern',
        onclick: trotzdem,
      }),
    ),
  );
}
