import { h, type Kind } from '../../kern/seiten/h.ts';
import { type Fahrzeugstand, nameVon } from '../regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';
import { fahrzeugAdresse } from './krumen.ts';
import { kennungVon, schild } from './schild.ts';

export interface Fahrzeugzeile {
  /** By default the page of the vehicle. */
  readonly href?: string;
  /** Stands behind the name of its kind. */
  readonly zusatz?: string;
  /** Chips for what needs attention; empty ones drop out. */
  readonly hinweise?: readonly Kind[];
}

/** A vehicle as one link: its name, what is to be said about it, its identifier. */
export function fahrzeugZeile(stand: Fahrzeugstand, zeile: Fahrzeugzeile = {}): HTMLElement {
  const { id, art } = stand.fahrzeug;
  const { name, welt } = Fahrzeugarten.artSicher(art);
  const hinweise = (zeile.hinweise ?? []).filter(Boolean).map((hinweis) => [' ', hinweis]);
  return h(
    'a',
    { class: 'eintrag fahrzeug', 'data-welt': welt, href: zeile.href ?? fahrzeugAdresse(id) },
    h(
      'span',
      { class: 'fahrzeug-text' },
      h('strong', { text: nameVon(stand) }),
      ' ',
      h('span', { class: 'fahrzeug-art' }, name, zeile.zusatz && ` · ${zeile.zusatz}`),
    ),
    ' ',
    schild(art, kennungVon(art, stand.aktuell.werte)),
    hinweise.length > 0 && h('span', { class: 'fahrzeug-hinweise' }, hinweise),
  );
}
