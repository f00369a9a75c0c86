import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, type Chipzustand, chip } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { type Befund, ERGEBNIS } from '../../regeln/aktivitaeten/index.ts';
import { ERG_KLASSE } from '../../regeln/anzeige.ts';

/** One subject of the check under its heading. */
export function pruefgruppe(titel: string, ...inhalt: Kind[]): HTMLElement {
  return h('div', { class: 'pruefgruppe' }, h('h3', { text: titel }), inhalt);
}

/** Holds together what is said about one person, area or vehicle. */
export function pruefkasten(titel: Kind, ...inhalt: Kind[]): HTMLElement {
  return h('div', { class: 'pruefkasten' }, absatz(titel), inhalt);
}

/** A finding in a sentence, with the sign of its state in front. */
export function befund(zustand: Chipzustand, ...satz: Kind[]): HTMLElement {
  return h('p', { class: 'befund', 'data-zustand': zustand }, satz);
}

/** The rules name days as they are stored. */
export function mitLesbarenTagen(text: string): string {
  return text.replace(/\b\d{4}-\d{2}-\d{2}\b/g, (tag) => Hilfen.datum(tag));
}

export function ergebnisChip(ergebnis: Befund): HTMLElement {
  return chip(ERGEBNIS[ergebnis], ERG_KLASSE[ergebnis]);
}
