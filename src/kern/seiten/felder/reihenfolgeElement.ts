/*
 * Draws a fieldset in which chosen values are added, moved and removed, and rebuilds its whole
 * content after such a step. Two variables in the closure hold the state: `liste`, and `offen`,
 * the choice that stands in the select without having been added. A change to the list runs
 * through `aendern`, which stores it, reports it and then draws. Focus is set after the drawing,
 * because the buttons from before are no longer on the page.
 */
import { type Option, optLabel, optWert } from '../../regeln/feld.ts';
import { h } from '../h.ts';
import { auswahlliste, hilfeAbsatz, kleinerKnopf, type Meldung } from './bausteine.ts';

export interface Reihenfolge {
  readonly schluessel: string;
  readonly label: string;
  readonly hilfe?: string | undefined;
  readonly optionen: readonly Option[];
  /** The chosen values in order. */
  readonly liste: readonly string[];
  readonly fehler?: Meldung;
  /** The greatest length as things stand, or null for no limit. */
  readonly maxFn?: (() => number | null | undefined) | undefined;
  readonly maxText?: ((laenge: number, max: number) => string) | undefined;
  readonly onChange: (liste: string[]) => void;
}

/** A list of choices that the user puts in order, such as the stops of a journey. */
export function reihenfolgeElement(o: Reihenfolge): HTMLElement {
  // A copy, so that the caller's array stays as it is; `melden` hands out a new array for the same
  // reason.
  let liste = [...o.liste];
  // Chosen and not yet added: whoever saves without „Hinzufügen“ means it too.
  let offen = '';
  const block = h('fieldset', { class: 'feld liste reihenfolge', 'data-feld': o.schluessel });
  zeichnen(o.fehler);
  return block;

  function zeichnen(meldung?: Meldung): void {
    // What is already in the list is not offered again, so adding cannot put a value in twice.
    const frei = o.optionen.filter((option) => !liste.includes(optWert(option)));
    const max = o.maxFn?.();
    block.replaceChildren(
      h('legend', { text: o.label }),
      hilfeAbsatz(o.hilfe) ?? '',
      liste.length > 0 ? h('ol', null, liste.map(zeile)) : h('p', { text: leerText() }),
      hinzufuegen(frei),
      hilfeAbsatz(max ? `${liste.length} von höchstens ${max}.` : undefined) ?? '',
      h('p', { class: 'fehler', role: 'alert', hidden: !meldung, text: meldung }),
    );
  }

  /** A button's name holds the word that it shows, or it could not be called by voice. */
  function zeile(wert: string, index: number): HTMLElement {
    const name = nameVon(wert);
    return h(
      'li',
      null,
      h('span', { text: name }),
      kleinerKnopf('Hoch', () => verschieben(index, -1), `Hoch – ${name} nach oben`, index === 0),
      kleinerKnopf(
        'Runter',
        () => verschieben(index, 1),
        `Runter – ${name} nach unten`,
        index === liste.length - 1,
      ),
      kleinerKnopf(
        'Entfernen',
        () => aendern(liste.filter((_, i) => i !== index)),
        `${name} entfernen`,
      ),
    );
  }

  function hinzufuegen(frei: readonly Option[]): HTMLElement {
    const ort = auswahlliste(
      { 'aria-label': `${o.label}: Ort zum Hinzufügen` },
      frei,
      offen,
      '– Ort wählen –',
    );
    // The choice is reported at once but nothing is drawn, so the select stays in place and keeps
    // the focus.
    ort.addEventListener('change', () => {
      offen = ort.value;
      melden();
    });
    const knopf = h('button', {
      type: 'button',
      class: 'knopf leise hinzu',
      text: 'Hinzufügen',
      disabled: frei.length === 0,
      onclick: () => anhaengen(ort.value),
    });
    return h('div', { class: 'hinzufuegen' }, ort, knopf);
  }

  // `offen` must be emptied before `aendern` reports. With ['a'] in the list and 'b' chosen, the
  // report is ['a', 'b'] both before and after the tap; a leftover `offen` would make it ['a',
  // 'b', 'b'].
  function anhaengen(wert: string): void {
    const absage = wert === '' ? 'Bitte erst einen Ort wählen.' : vollMeldung();
    const gemeldet = offen !== '';
    offen = '';
    if (!absage) aendern([...liste, wert]);
    else {
      // The refused choice was already reported as part of the list, so a second report takes it
      // back.
      if (gemeldet) melden();
      zeichnen(absage);
    }
    fokus('.hinzu');
  }

  // Null means that there is room. The text gets the length that the list would reach: with 2 of 2
  // taken, `maxText` is called with 3 and 2.
  function vollMeldung(): string | null {
    const max = o.maxFn?.();
    if (max === null || max === undefined || liste.length < max) return null;
    return o.maxText?.(liste.length + 1, max) ?? `Es sind höchstens ${max} möglich.`;
  }

  function verschieben(index: number, um: 1 | -1): void {
    const neu = [...liste];
    // The inner splice runs first. Moving index 2 of ['a', 'b', 'c'] up takes out 'c', then
    // inserts it at 1: ['a', 'c', 'b']. The disabled buttons at both ends keep the target in
    // range.
    neu.splice(index + um, 0, ...neu.splice(index, 1));
    aendern(neu);
    // `nth-child` counts from 1, hence the added 1; button 1 moves up, button 2 down, so the same
    // button can be pressed again.
    fokus(`li:nth-child(${index + um + 1}) button:nth-of-type(${um < 0 ? 1 : 2})`);
  }

  function aendern(neu: string[]): void {
    liste = neu;
    melden();
    zeichnen();
  }

  function melden(): void {
    o.onChange(offen ? [...liste, offen] : [...liste]);
  }

  function fokus(selektor: string): void {
    block.querySelector<HTMLElement>(selektor)?.focus({ preventScroll: true });
  }

  // A stored value that is no longer among the options stays in the list and can still be moved or
  // removed.
  function nameVon(wert: string): string {
    const option = o.optionen.find((moegliche) => optWert(moegliche) === wert);
    return option === undefined ? 'unbekannter Ort' : optLabel(option);
  }

  function leerText(): string {
    return o.optionen.length > 0
      ? 'Noch kein Zwischenziel gewählt.'
      : 'Hier gibt es noch nichts zur Auswahl.';
  }
}
