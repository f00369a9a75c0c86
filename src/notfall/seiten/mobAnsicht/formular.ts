/*
 * Draws the details of a case as a grouped form and tells which of them the user has changed. Each
 * field is drawn together with a function that reads its control. `formular` takes one reading
 * right after drawing and compares every later one with it, so callers can send the differences
 * alone and use an empty result as the sign that nothing is typed.
 */
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { kaestchen } from '../../../kern/seiten/felder/kaestchen.ts';
import { feldgruppe } from '../../../kern/seiten/formular/feldgruppe.ts';
import { type Attribute, h } from '../../../kern/seiten/h.ts';
import * as Mob from '../../regeln/mob/index.ts';

export interface Angabenformular {
  readonly element: HTMLElement;
  /** The fields that the user has changed, and nothing else. */
  werte(): Rohwerte;
}

interface Gezeichnet {
  readonly element: HTMLElement;
  /**
   * Reads the control at the moment of the call: a list for `mehrfach`, a string for all other
   * types.
   */
  readonly wert: () => string | string[];
}

type Feld = (typeof Mob.FELDER)[number];

/** The details of a case; `crew` is proposed where somebody is to be named. */
export function formular(w: Rohwerte, crew: readonly string[]): Angabenformular {
  const angaben = Mob.angaben(w);
  const felder = Mob.FELDER.map((feld) => ({ feld, ...zeichnen(feld, angaben[feld.key], crew) }));
  const gruppen = Mob.GRUPPEN.map(({ titel, felder: eigene }) =>
    feldgruppe(
      { titel },
      felder.filter(({ feld }) => eigene.includes(feld)).map(({ element }) => element),
    ),
  );
  const stand = () => felder.map(({ feld, wert }) => [feld.key, wert()] as const);
  // Read from the controls, not from `w`: if a control cannot show a stored value, that does not
  // count as a change. A pair of key `k` and list `a`, `b` becomes the text `k,a,b`.
  const anfangs = stand().map(String);
  return {
    element: h('div', { class: 'formular' }, gruppen),
    // Compared by position, as both readings follow the order of `felder`. A field changed and set
    // back drops out; an emptied one stays in, with its empty value.
    werte: () => Object.fromEntries(stand().filter((paar, i) => String(paar) !== anfangs[i])),
  };
}

function zeichnen(feld: Feld, wert: unknown, crew: readonly string[]): Gezeichnet {
  const { label, typ, optionen = [] } = feld;
  const id = `mob-f-${feld.key}`;
  // Leaves early, because the list must not be turned into a single text below.
  if (typ === 'mehrfach') return kaesten(id, label, optionen, wert);
  const text = wert === null || wert === undefined ? '' : String(wert);
  const attribute: Attribute = { id, value: text, autocomplete: 'off' };
  const eingabe = () => {
    switch (typ) {
      case 'wahl':
        return auswahl(id, optionen, text);
      case 'lang':
        return h('textarea', { ...attribute, rows: 2 });
      case 'zeit':
        return h('input', { ...attribute, type: 'time' });
      case 'person':
        return h('input', { ...attribute, type: 'text', list: `${id}-namen` });
      default:
        return h('input', { ...attribute, type: 'text' });
    }
  };
  const steuerung = eingabe();
  const namen = crew.map((name) => h('option', { value: name }));
  return {
    element: h(
      'div',
      { class: 'feld' },
      h('label', { for: id, text: label }),
      h('div', { class: 'eingabe' }, steuerung),
      typ === 'person' && h('datalist', { id: `${id}-namen` }, namen),
    ),
    wert: () => steuerung.value,
  };
}

function auswahl(id: string, optionen: readonly string[], wert: string): HTMLSelectElement {
  const liste = h(
    'select',
    { id },
    h('option', { value: '', text: '– offen –' }),
    optionen.map((text) => h('option', { value: text, text })),
  );
  // Set after the options exist, as a select takes no value without a matching option. An unknown
  // value shows as „– offen –“.
  liste.value = optionen.includes(wert) ? wert : '';
  return liste;
}

function kaesten(
  id: string,
  label: string,
  optionen: readonly string[],
  wert: unknown,
): Gezeichnet {
  const gewaehlt = Array.isArray(wert) ? wert : [];
  const haken = optionen.map((option) => ({
    option,
    ...kaestchen(option, gewaehlt.includes(option)),
  }));
  const zeilen = haken.map(({ zeile }) => zeile);
  return {
    element: h(
      'fieldset',
      { class: 'feld mehrfach', id },
      h('legend', { text: label }),
      h('div', { class: 'wahl-zeilen' }, zeilen),
    ),
    // In the order of the options, not of the clicks, so unticking a box and ticking it again is
    // no change.
    wert: () => haken.filter(({ eingabe }) => eingabe.checked).map(({ option }) => option),
  };
}
