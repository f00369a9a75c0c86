// What the pages of all subsystems are made of. Their styles are in `stil/bloecke.css`.

import { type Ausblendbar, istAusgeblendet } from '../regeln/ausblenden.ts';
import { h, type Kind } from './h.ts';

/** Wider than a phone in the letters of a title. */
const LANGES_WORT = /\p{L}{15}/u;

/** Said by the list itself: a selector that counts would count again for each of its rows. */
const EINE_SPALTE = 8;
const LANGE_LISTE = 100;

/** A section of a page under its heading. */
export function block(titel: string, ...inhalt: Kind[]): HTMLElement {
  return h('section', { class: 'block', 'aria-label': titel }, h('h2', { text: titel }), inhalt);
}

/** The head of a record's page: what kind of record it is, its name, and what is known of it. */
export function kopfkarte(art: string, name: string, ...inhalt: Kind[]): HTMLElement {
  const titel = h('h1', { class: LANGES_WORT.test(name) && 'langes-wort', text: name });
  const kopf = h('div', null, h('p', { class: 'hilfe', text: art }), titel);
  return h('section', { class: 'block' }, kopf, inhalt);
}

/** On a wide screen side by side. Keyboard and screen reader take one after the other, as a phone does. */
export function spalten(links: Kind, rechts: Kind): HTMLElement {
  return h('div', { class: 'spalten' }, h('div', null, links), h('div', null, rechts));
}

/** The class of a list: many rows stand in columns where there is room. */
export function listenklasse(klasse: string, zeilen: number): string {
  return zeilen > EINE_SPALTE ? `${klasse} viele` : klasse;
}

/** Rows one below the other; nothing without any. */
export function eintraege(zeilen: readonly Kind[]): HTMLElement | null {
  const glieder = zeilen.filter(Boolean).map((zeile) => h('li', null, zeile));
  if (glieder.length === 0) return null;
  return h(
    'ul',
    {
      class: listenklasse('eintraege', glieder.length),
      'data-lang': glieder.length >= LANGE_LISTE,
    },
    glieder,
  );
}

export interface Zeilenangaben {
  /** Without an address the row only tells. */
  readonly href?: string | null;
  readonly titel: Kind;
  /** Quiet lines below the title; empty ones drop out. */
  readonly angaben?: readonly Kind[];
  /** Stands at the right end: a chip, an amount. */
  readonly rechts?: Kind;
}

/** One record in a list; its whole area is the link. */
export function zeile({ href, titel, angaben = [], rechts }: Zeilenangaben): HTMLElement {
  const leise = angaben.filter(Boolean).map((angabe) => [' ', h('span', null, angabe)]);
  return h(
    href ? 'a' : 'div',
    { class: 'eintrag', href },
    h('span', { class: 'eintrag-text' }, h('strong', null, titel), leise),
    Boolean(rechts) && [' ', h('span', { class: 'eintrag-rechts' }, rechts)],
  );
}

export type Chipzustand = 'neutral' | 'gut' | 'warnung' | 'gefahr';

/** A state in a word. Each state has a sign of its own, so that it never rests on colour alone. */
export function chip(text: string, zustand: Chipzustand = 'neutral'): HTMLElement {
  return h('span', { class: 'chip', 'data-zustand': zustand, text });
}

/** Something the user should know before going on; `gefahr` when it must not be overlooked. */
export function warnkarte(
  zustand: Chipzustand,
  titel: string | null,
  ...inhalt: Kind[]
): HTMLElement {
  return h(
    'section',
    { class: 'hinweis', 'data-zustand': zustand, role: 'status' },
    titel && h('h2', { text: titel }),
    inhalt,
  );
}

/** Stands where a list has nothing yet: a first sentence says so, the rest what to do about it. */
export function leer(...saetze: (string | undefined)[]): HTMLElement {
  const [satz, rat] = saetze
    .join(' ')
    .trim()
    .split(/(?<=^[^.]*\.) /);
  return h(
    'div',
    { class: 'leer' },
    h('p', null, rat ? h('strong', { text: satz }) : satz),
    rat && [' ', h('p', { text: rat })],
  );
}

/** What is seldom needed, folded away under its title. */
export function klappe(titel: string, ...inhalt: Kind[]): HTMLDetailsElement {
  return h('details', { class: 'klappe' }, h('summary', { text: titel }), inhalt);
}

/** Buttons side by side; nothing when none of them is there. */
export function knopfreihe(...knoepfe: Kind[]): HTMLElement | null {
  const reihe = h('div', { class: 'knopfreihe' }, knoepfe);
  return reihe.hasChildNodes() ? reihe : null;
}

/**
 * A main action that has its place further down waits above the bar until that place comes into
 * view. A tap goes there, for that is where its progress and its failure are told.
 */
export function vorweg(aktion: Kind, { verlaesstSeite = false } = {}): HTMLElement {
  const platz: HTMLElement = h(
    'div',
    { class: 'vorweg', onclick: () => verlaesstSeite || platz.scrollIntoView({ block: 'end' }) },
    aktion,
  );
  return platz;
}

export function absatz(...inhalt: Kind[]): HTMLElement {
  return h('p', null, inhalt);
}

/** A quiet sentence that explains. */
export function hilfe(...inhalt: Kind[]): HTMLElement {
  return h('p', { class: 'hilfe' }, inhalt);
}

/** Something to know before one acts on this page, if there is anything. */
export function hinweis(text: string | null): HTMLElement | null {
  return text ? warnkarte('neutral', null, absatz(text)) : null;
}

/** Stays in the page empty, so that screen readers hear what it will say, and takes no room. */
export function fehlerzeile(): HTMLElement {
  return h('p', { class: 'fehler', role: 'alert' });
}

/** Something that has just gone wrong, told at once. */
export function warnzeile(zustand: Chipzustand, text: string): HTMLElement {
  return h('p', { class: 'hinweis', 'data-zustand': zustand, role: 'alert', text });
}

export function ausgeblendetChip(stand: Ausblendbar): HTMLElement | false {
  return istAusgeblendet(stand) && chip('ausgeblendet');
}
