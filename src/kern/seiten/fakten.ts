import type { Feld } from '../regeln/feld.ts';
import { wert } from '../regeln/hilfen/wert.ts';
import { alsText, type Werte } from '../regeln/werte.ts';
import { h, type Kind } from './h.ts';

export interface Fakt {
  readonly label: string;
  readonly text: Kind;
  /** Takes a whole line where short ones stand side by side. */
  readonly lang?: boolean;
}

export function fakten(liste: readonly Fakt[]): HTMLElement {
  return h(
    'dl',
    { class: 'fakten' },
    liste.map(({ label, text, lang }) =>
      h('div', { class: lang && 'lang' }, h('dt', { text: label }), h('dd', null, text)),
    ),
  );
}

/** The fields that have a value, as they are shown. */
export function gefuellte(felder: readonly Feld[], werte: Werte): Fakt[] {
  return felder
    .map((feld) => ({ label: feld.label, text: angabe(feld, werte) }))
    .filter(({ text }) => text);
}

/** A row that was made a date later on still shows the text that was entered before. */
export function angabe(feld: Feld, werte: Werte): string {
  return wert(feld, werte[feld.key]) || alsText(werte[feld.key]);
}

/** The facts that have a value. */
export function bekannte(...liste: readonly (readonly [label: string, text: Kind])[]): Fakt[] {
  return liste.flatMap(([label, text]) => (text ? [{ label, text }] : []));
}
