/*
 * Builds labelled inputs and selection lists for pages that read the values themselves. Each
 * builder returns the control, its error line and the block around both: the page shows `feld`,
 * reads `eingabe` and writes messages into `tel`. What `begonnenes` returns for an id takes
 * precedence over the value passed in.
 */
import type { Feldtyp, Wahl } from '../../regeln/feld.ts';
import { begonnenes } from '../ablauf/weitertippen.ts';
import { h } from '../h.ts';
import { auswahlliste, beschreibung, hilfeAbsatz } from './bausteine.ts';

/** A labelled control for pages that read it themselves, and its error line for them to fill. */
export interface Einzelfeld<E extends HTMLElement = HTMLElement> {
  readonly eingabe: E;
  readonly tel: HTMLElement;
  readonly feld: HTMLElement;
}

export interface KontofeldOptionen {
  readonly autocomplete?: string;
  readonly inputmode?: string;
  readonly platzhalter?: string;
  readonly maxlaenge?: number;
  readonly hilfe?: string;
  readonly hilfeId?: string;
}

export function kontoFeld(
  id: string,
  beschriftung: string,
  typ: 'text' | 'email' | 'password' | 'date' | 'time',
  wert?: string | null,
  optionen: KontofeldOptionen = {},
): Einzelfeld<HTMLInputElement> {
  const hilfe = hilfeAbsatz(optionen.hilfe, optionen.hilfeId ?? `${id}-hilfe`);
  const tel = fehlerzeile(id);
  // `??` passes over only null and undefined, so an empty text from `begonnenes` still wins over
  // `wert`.
  const eingabe = h('input', {
    type: typ,
    id,
    autocomplete: optionen.autocomplete ?? 'off',
    inputmode: optionen.inputmode,
    placeholder: optionen.platzhalter,
    maxlength: optionen.maxlaenge,
    'aria-describedby': beschreibung(hilfe, tel),
    value: begonnenes(id) ?? wert,
  });
  return { eingabe, tel, feld: block(id, beschriftung, eingabe, hilfe, tel) };
}

export function auswahlFeld(
  id: string,
  beschriftung: string,
  optionen: readonly Wahl[],
  wert?: string | number | null,
): Einzelfeld<HTMLSelectElement> {
  const tel = fehlerzeile(id);
  const attribute = { id, 'aria-describedby': beschreibung(tel) };
  // No text for an empty entry is passed, so a value that matches no option leaves the first one
  // chosen.
  const eingabe = auswahlliste(attribute, optionen, begonnenes(id) ?? String(wert ?? ''));
  return { eingabe, tel, feld: block(id, beschriftung, eingabe, null, tel) };
}

/**
 * The line is there, empty, from the start: the control can refer to its id at once, and
 * `role="alert"` has a text put in later read out.
 */
function fehlerzeile(id: string): HTMLElement {
  return h('p', { class: 'fehler', role: 'alert', id: `${id}-fehler` });
}

/** What shares a line with the field before it, told by its type or the end of its name. */
const FELDTYP: Readonly<Record<string, Feldtyp>> = { date: 'datum', time: 'zeit' };
const ZUSATZ = /(einheit|laenge)$/;

function block(
  id: string,
  beschriftung: string,
  eingabe: HTMLInputElement | HTMLSelectElement,
  hilfe: HTMLElement | null,
  tel: HTMLElement,
): HTMLElement {
  // The end of the id comes before the type: an id ending in `laenge` gives `laenge`, otherwise a
  // date input gives `datum`.
  return h(
    'div',
    { class: 'feld kurz', 'data-typ': ZUSATZ.exec(id)?.[0] ?? FELDTYP[eingabe.type] },
    h('div', { class: 'feld-kopf' }, h('label', { for: id, text: beschriftung })),
    h('div', { class: 'eingabe' }, eingabe),
    hilfe,
    tel,
  );
}
