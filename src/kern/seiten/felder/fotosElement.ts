/*
 * Draws two file inputs, one for the camera and one for files, and below them the files collected
 * so far. It keeps no list of its own: new files go to `hinzu`, a removal passes the index of its
 * row to `weg`, and the caller draws the element again to show the result.
 */
import type { Feld } from '../../regeln/feld.ts';
import { h } from '../h.ts';
import { dateiknopf, hilfeAbsatz, kleinerKnopf, mitGroesse } from './bausteine.ts';

/** A collection of photos and files. Its ids are fixed: a page holds one at most. */
export function fotosElement(
  feld: Feld,
  dateien: readonly File[],
  hinzu: (neue: File[]) => void,
  weg: (index: number) => void,
): HTMLElement {
  return h(
    'div',
    { class: 'feld', role: 'group', 'aria-labelledby': 'sb-form-foto-label' },
    h('p', { class: 'feld-label', id: 'sb-form-foto-label', text: feld.label }),
    hilfeAbsatz(feld.hilfe),
    h(
      'div',
      { class: 'knopfreihe' },
      dateiknopf('Foto aufnehmen', {
        id: 'sb-form-foto-kamera',
        accept: 'image/*',
        capture: 'environment',
        onchange: gewaehlt,
      }),
      dateiknopf('Aus Datei', {
        id: 'sb-form-foto-datei',
        accept: 'image/*,application/pdf',
        multiple: true,
        onchange: gewaehlt,
      }),
    ),
    dateien.length > 0
      ? h('ul', { class: 'datei-liste' }, dateien.map(zeile))
      : h('p', { class: 'datei-status', role: 'status', text: 'Noch kein Foto gewählt.' }),
  );

  function gewaehlt(ereignis: Event): void {
    const eingabe = ereignis.currentTarget as HTMLInputElement;
    // Copied before the input is emptied, since afterwards `files` holds nothing.
    const neue = [...(eingabe.files ?? [])];
    // Otherwise choosing the same file again would change nothing and report nothing.
    eingabe.value = '';
    if (neue.length > 0) hinzu(neue);
  }

  // Two files may have the same name, so the index tells them apart; it refers to the `dateien`
  // this element was drawn from.
  function zeile(datei: File, index: number): HTMLElement {
    return h(
      'li',
      null,
      h('span', { text: mitGroesse(datei) }),
      ' ',
      kleinerKnopf('Entfernen', () => weg(index), `${datei.name} entfernen`),
    );
  }
}
