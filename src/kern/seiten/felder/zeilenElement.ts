/*
 * Draws one editable row for each entry, with a label, a kind and a place on the paper. Nothing is
 * stored here: what is typed stays in the inputs, and adding or removing is left to the two
 * callbacks.
 */
import type { Feld } from '../../regeln/feld.ts';
import { FELDTYPEN } from '../../regeln/feld.ts';
import { h } from '../h.ts';
import { auswahlliste, kleinerKnopf, type Meldung, zeileneditor } from './bausteine.ts';

/** A row that a user adds to a proof kind; the key is empty until it is stored. */
export interface Angabezeile {
  readonly key?: string;
  readonly label?: string;
  readonly typ?: string;
  readonly papier?: string;
}

export function zeilenElement(
  feld: Feld,
  zeilen: readonly Angabezeile[],
  fehler: Meldung,
  hinzu: () => void,
  weg: (index: number) => void,
): HTMLElement {
  // A row's remove button keeps the index from the time of drawing. After a removal the rows
  // behind it move up, so they must be drawn again before the next one is removed.
  return zeileneditor(feld, fehler, {
    klasse: 'zeilen-editor',
    zeilen: zeilen.map((zeile, index) => zeileElement(zeile, index, weg)),
    hinzuText: 'Angabe hinzufügen',
    hinzu,
  });
}

/**
 * `data-key` carries the key of the row in the page, as '' for a row without one. A missing or
 * empty `typ` selects 'text'.
 */
function zeileElement(
  zeile: Angabezeile,
  index: number,
  weg: (index: number) => void,
): HTMLElement {
  // Counted from 1 for the spoken names, which tell apart the otherwise equal inputs of several
  // rows.
  const nr = index + 1;
  return h(
    'div',
    { class: 'zeile-edit', 'data-key': zeile.key ?? '' },
    h('input', {
      type: 'text',
      class: 'ze-label',
      autocomplete: 'off',
      placeholder: 'Beschriftung, z. B. Geburtsdatum',
      'aria-label': `Beschriftung ${nr}`,
      value: zeile.label,
    }),
    auswahlliste(
      { class: 'ze-typ', 'aria-label': `Art der Angabe ${nr}` },
      FELDTYPEN,
      zeile.typ || 'text',
    ),
    h('input', {
      type: 'text',
      class: 'ze-papier',
      autocomplete: 'off',
      placeholder: 'Stelle auf dem Papier (freiwillig)',
      'aria-label': `Stelle auf dem Papier ${nr}`,
      value: zeile.papier,
    }),
    kleinerKnopf('Entfernen', () => weg(index)),
  );
}
