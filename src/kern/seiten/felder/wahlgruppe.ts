/*
 * Draws the options of a field as radio buttons or checkboxes, each inside its own label. The
 * three exported functions differ in layout and in how many values may be chosen; all of them end
 * in `zeile`, the two for several values by way of `kasten`, which sets the tick. No state is kept
 * here: what is checked follows from the values passed in, and later changes go to `onchange`.
 */
import { type Feld, type Option, optLabel, optWert } from '../../regeln/feld.ts';
import { type Attribute, h } from '../h.ts';
import { type Aenderung, fehlerAbsatz, gruppe, type Meldung } from './bausteine.ts';

/** One of a few choices, all in sight. */
export function wahlfeld(
  feld: Feld,
  wert: string,
  fehler: Meldung,
  onchange?: Aenderung,
): HTMLElement {
  const knoepfe = (feld.optionen ?? []).map((option) =>
    zeile(feld, option, { type: 'radio', checked: optWert(option) === wert, onchange }),
  );
  return gruppe(
    feld,
    'feld wahl',
    fehlerAbsatz(fehler),
    h('div', { class: 'wahl-zeilen' }, knoepfe),
  );
}

export function mehrfachfeld(
  feld: Feld,
  werte: readonly unknown[],
  fehler: Meldung,
  onchange?: Aenderung,
): HTMLElement {
  const optionen = feld.optionen ?? [];
  const kaesten = optionen.map((option) => kasten(feld, option, werte, onchange));
  // Without options a sentence takes the place of the boxes; the field's own `leerText` goes
  // before the general one.
  const inhalt =
    kaesten.length > 0
      ? h('div', { class: 'wahl-zeilen' }, kaesten)
      : h('p', { class: 'leer-text', text: feld.leerText ?? leerText(feld) });
  return gruppe(feld, 'feld mehrfach', inhalt, fehlerAbsatz(fehler));
}

export function baumfeld(
  feld: Feld,
  werte: readonly unknown[],
  fehler: Meldung,
  onchange?: Aenderung,
): HTMLElement {
  const zeilen = (feld.optionen ?? []).map((option) => {
    const tiefe = typeof option === 'string' ? 0 : (option.tiefe ?? 0);
    // An option given as a plain string has no depth and stays at the margin; a depth of 2 gives
    // 2.8rem.
    const einzug = `margin-left: ${tiefe * 1.4}rem`;
    return h('li', { style: einzug }, kasten(feld, option, werte, onchange));
  });
  return gruppe(feld, 'feld baum', h('ul', { class: 'wahl-baum' }, zeilen), fehlerAbsatz(fehler));
}

function kasten(
  feld: Feld,
  option: Option,
  werte: readonly unknown[],
  onchange?: Aenderung,
): HTMLElement {
  // `includes` compares without conversion, so a number in `werte` does not tick an option whose
  // value is the same digits as a string.
  return zeile(feld, option, {
    type: 'checkbox',
    checked: werte.includes(optWert(option)),
    onchange,
  });
}

/**
 * `name` and `value` come after the spread, so `attribute` cannot override them. The shared name
 * is what makes the radio buttons of a form exclude each other.
 */
function zeile(feld: Feld, option: Option, attribute: Attribute): HTMLElement {
  const hilfe = typeof option !== 'string' && option.hilfe;
  return h(
    'label',
    { class: 'wahl-zeile' },
    h('input', { ...attribute, name: feld.key, value: optWert(option) }),
    h('span', null, optLabel(option), hilfe && [' ', h('small', { text: hilfe })]),
  );
}

function leerText(feld: Feld): string {
  return feld.typ === 'fahrzeuge'
    ? 'Dafür ist noch kein passendes Fahrzeug angelegt.'
    : 'Hier gibt es noch nichts zur Auswahl.';
}
