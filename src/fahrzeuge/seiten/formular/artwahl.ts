/*
 * Builds the group of radio buttons for choosing a kind, one block for each world that has kinds.
 * A key press is noted on the group before the radio reports its change, and the two are joined in
 * `gewaehlt`, which calls back with the kind and the note.
 */
import { feldgruppe } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import * as Fahrzeugarten from '../../regeln/fahrzeugarten/index.ts';

/**
 * All kinds that a vehicle can have, by world. With the arrow keys every step is a choice, so
 * `waehlen` is told whether the user is still on his way through them.
 */
export function artwahl(
  bisher: string,
  gewaehlte: string,
  fehlerzeile: HTMLElement,
  waehlen: (artId: string, unterwegs: boolean) => void,
): HTMLElement {
  const arten = Fahrzeugarten.alle();
  let unterwegs = false;
  const gewaehlt = (artId: string) => {
    // The note is read and cleared before the callback, so that an arrow key counts for one change
    // and a later click is not taken for a step.
    const nochUnterwegs = unterwegs;
    unterwegs = false;
    waehlen(artId, nochUnterwegs);
  };
  const gruppe = feldgruppe(
    { titel: 'Fahrzeugart' },
    fehlerzeile,
    Fahrzeugarten.GRUPPEN_KNOTEN.map(({ id: welt, name }) => {
      const dieserWelt = arten.filter((art) => art.welt === welt);
      return (
        dieserWelt.length > 0 &&
        h(
          'div',
          { class: 'artwahl', 'data-welt': welt, role: 'group', 'aria-label': name },
          h('p', { class: 'artwahl-welt', text: name }),
          h(
            'div',
            { class: 'artwahl-reihe' },
            dieserWelt.map((art) =>
              artknopf(art, art.id === bisher, art.id === gewaehlte, gewaehlt),
            ),
          ),
        )
      );
    }),
    h(
      'p',
      { class: 'hilfe nebenweg' },
      'Deine Art fehlt? ',
      h('a', { href: '#/fahrzeugarten', text: 'Fahrzeugarten verwalten' }),
    ),
  );
  // Listening on the group catches the keys of its radios as they bubble. A key other than an
  // arrow clears the note.
  gruppe.addEventListener('keydown', ({ key }) => {
    unterwegs = key.startsWith('Arrow');
  });
  return gruppe;
}

function artknopf(
  { id, name }: Fahrzeugarten.Fahrzeugart,
  istBisherige: boolean,
  checked: boolean,
  waehlen: (artId: string) => void,
): HTMLElement {
  return h(
    'label',
    { class: `wahl-zeile artknopf${istBisherige ? ' bisherige' : ''}` },
    h('input', {
      type: 'radio',
      name: 'art',
      value: id,
      checked,
      // A radio fires this only when it becomes the chosen one, so tapping the current kind again
      // reports nothing.
      onchange: () => waehlen(id),
    }),
    h('span', { text: name }),
  );
}
