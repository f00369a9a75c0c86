/*
 * Draws the control for a field that holds one file: a single file input, or two buttons, one for
 * the camera and one for a picture that exists. A script cannot preset a file input with a stored
 * name, so a separate status line names the file already chosen. In the camera version both inputs
 * carry the key of the field as their name, so a choice in one empties the other before the change
 * is reported.
 */
import type { Feld } from '../../regeln/feld.ts';
import { h } from '../h.ts';
import {
  type Aenderung,
  dateiknopf,
  fehlerAbsatz,
  hilfeAbsatz,
  type Meldung,
  mitGroesse,
} from './bausteine.ts';
import { einzelfeld } from './einzelfeld.ts';

export function dateifeld(
  feld: Feld,
  wert: unknown,
  fehler: Meldung,
  onchange?: Aenderung,
): HTMLElement {
  return einzelfeld(
    feld,
    fehler,
    (attribute) => h('input', { ...attribute, type: 'file', accept: feld.accept, onchange }),
    istDatei(wert) && h('p', { class: 'datei-status', text: gewaehlt(wert) }),
  );
}

/** A picture taken now, or one that is there already; the last choice counts. */
export function kamerafeld(
  feld: Feld,
  wert: unknown,
  fehler: Meldung,
  aenderung?: Aenderung,
): HTMLElement {
  // For the key `k` the picture input is `f-k` and the camera input `f-k-kamera`; each handler is
  // given the id of the other one.
  const id = `f-${feld.key}`;
  const status = h('p', {
    class: 'datei-status',
    role: 'status',
    text: istDatei(wert) ? gewaehlt(wert) : 'Noch kein Bild gewählt.',
  });
  const block = h(
    'div',
    { class: fehler ? 'feld hat-fehler' : 'feld', role: 'group', 'aria-labelledby': `${id}-label` },
    h('p', { class: 'feld-label', id: `${id}-label`, text: feld.label }),
    hilfeAbsatz(feld.hilfe),
    h(
      'div',
      { class: 'knopfreihe' },
      dateiknopf('Foto jetzt aufnehmen', {
        id: `${id}-kamera`,
        name: feld.key,
        accept: 'image/*',
        capture: 'environment',
        onchange: ander(id),
      }),
      dateiknopf(feld.dateiText ?? 'Vorhandenes Bild wählen', {
        id,
        name: feld.key,
        accept: feld.accept ?? 'image/*',
        onchange: ander(`${id}-kamera`),
      }),
    ),
    status,
    fehlerAbsatz(fehler),
  );
  return block;

  /** Clears the other input, so that one field never holds two files. */
  function ander(andereId: string) {
    return (ereignis: Event) => {
      const datei = (ereignis.currentTarget as HTMLInputElement).files?.[0];
      // A chooser left without a file changes nothing: the other input, the status and the form
      // stay as they are.
      if (!datei) return;
      const andere = block.querySelector<HTMLInputElement>(`#${CSS.escape(andereId)}`);
      // Setting the value by script fires no change event, so the two handlers do not set each
      // other off.
      if (andere) andere.value = '';
      status.textContent = gewaehlt(datei);
      aenderung?.(ereignis);
    };
  }
}

type Datei = { readonly name: string; readonly size?: number };

function istDatei(wert: unknown): wert is Datei {
  return typeof wert === 'object' && wert !== null && 'name' in wert;
}

function gewaehlt(datei: Datei): string {
  return `Gewählt: ${mitGroesse(datei)}`;
}
