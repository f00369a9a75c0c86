import type { Feld, Option } from '../../regeln/feld.ts';
import { optLabel, optWert } from '../../regeln/feld.ts';
import * as Hilfen from '../../regeln/hilfen/index.ts';
import { type Attribute, h, type Kind } from '../h.ts';

export type Meldung = string | null | undefined;

/** What a form does when the user changes a control. */
export type Aenderung = (ereignis: Event) => void;

export function hilfeAbsatz(text: string | undefined, id?: string): HTMLElement | null {
  return text ? h('p', { class: 'hilfe', id, text }) : null;
}

export function fehlerAbsatz(meldung: Meldung, id?: string): HTMLElement | null {
  return meldung ? h('p', { class: 'fehler', role: 'alert', id, text: meldung }) : null;
}

/** What a control refers to as its description: the ids of those elements that are there. */
export function beschreibung(...elemente: (HTMLElement | null)[]): string {
  return elemente.flatMap((element) => element?.id || []).join(' ');
}

/** A group of controls: its label, its help, the controls. */
export function gruppe(feld: Feld, klasse: string, ...inhalt: Kind[]): HTMLFieldSetElement {
  return h(
    'fieldset',
    { class: klasse },
    h('legend', { text: feld.label }),
    hilfeAbsatz(feld.hilfe),
    inhalt,
  );
}

/** Thousands of places would hold up their form: a longer list is filled when it is touched. */
const LANGE_LISTE = 200;

/** A selection list; `leer` is the text of an empty first entry, chosen while no other one fits. */
export function auswahlliste(
  attribute: Attribute,
  optionen: readonly Option[],
  wert: string,
  leer?: string,
): HTMLSelectElement {
  const liste = h('select', attribute);
  const fuellen = (gezeigte: readonly Option[]) => {
    liste.replaceChildren(
      ...(leer === undefined ? [] : [h('option', { value: '', text: leer })]),
      ...gezeigte.map((option) => h('option', { value: optWert(option), text: optLabel(option) })),
    );
    // A value that is no entry would leave the list without any text.
    if ([...liste.options].some((eintrag) => eintrag.value === wert)) liste.value = wert;
  };
  const lang = optionen.length > LANGE_LISTE;
  fuellen(optionen.filter((option, i) => !lang || i === 0 || optWert(option) === wert));
  const angefasst = () => liste.length < optionen.length && fuellen(optionen);
  if (lang) for (const art of ['pointerdown', 'focus']) liste.addEventListener(art, angefasst);
  return liste;
}

/** A small button in a row; `name` says which row it belongs to, for those who hear it. */
export function kleinerKnopf(
  text: string,
  onclick: () => void,
  name?: string,
  disabled = false,
): HTMLElement {
  return h('button', {
    type: 'button',
    class: 'knopf leise klein',
    'aria-label': name,
    disabled,
    text,
    onclick,
  });
}

/** A button that opens a file chooser. Its input stays reachable by keyboard. */
export function dateiknopf(text: string, eingabe: Attribute): HTMLLabelElement {
  return h(
    'label',
    { class: 'knopf leise dateiknopf' },
    h('input', { type: 'file', ...eingabe }),
    h('span', { text }),
  );
}

export function mitGroesse(datei: { readonly name: string; readonly size?: number }): string {
  return datei.size ? `${datei.name} (${Hilfen.groesse(datei.size)})` : datei.name;
}

export interface Zeileneditor {
  readonly klasse: string;
  readonly zeilen: readonly HTMLElement[];
  readonly darunter?: HTMLElement | null;
  readonly hinzuText: string;
  readonly hinzu: () => void;
}

/** A field whose value is a list that the user builds row by row. */
export function zeileneditor(feld: Feld, fehler: Meldung, editor: Zeileneditor): HTMLElement {
  return gruppe(
    feld,
    fehler ? 'feld liste hat-fehler' : 'feld liste',
    h('div', { class: editor.klasse, 'data-feld': feld.key }, editor.zeilen),
    editor.darunter,
    fehlerAbsatz(fehler),
    h('button', {
      type: 'button',
      class: 'knopf leise hinzu',
      text: editor.hinzuText,
      onclick: () => editor.hinzu(),
    }),
  );
}
