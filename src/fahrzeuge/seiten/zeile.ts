import { zeitpunkt } from '../../kern/regeln/hilfen/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { type Fahrzeugstand, nameVon } from '../regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';
import { fahrzeugAdresse } from './krumen.ts';
import { kennungVon, schild } from './schild.ts';

export interface Fahrzeugzeile {
  /** The vehicles of the same list. One that looks like another says when it was made. */
  readonly unter?: readonly Fahrzeugstand[];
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
  const angaben = [name, angelegt(stand, zeile.unter ?? []), zeile.zusatz].filter(Boolean);
  const hinweise = (zeile.hinweise ?? []).filter(Boolean).map((hinweis) => [' ', hinweis]);
  return h(
    'a',
    { class: 'eintrag fahrzeug', 'data-welt': welt, href: zeile.href ?? fahrzeugAdresse(id) },
    h(
      'span',
      { class: 'fahrzeug-text' },
      h('strong', { text: nameVon(stand) }),
      ' ',
      h('span', { class: 'fahrzeug-art', text: angaben.join(' · ') }),
    ),
    ' ',
    schild(art, kennungVon(art, stand.aktuell.werte)),
    hinweise.length > 0 && h('span', { class: 'fahrzeug-hinweise' }, hinweise),
  );
}

function angelegt(stand: Fahrzeugstand, alle: readonly Fahrzeugstand[]): string {
  const { id, erstelltAm } = stand.fahrzeug;
  const gleiche = alle.filter(
    (anderer) => anderer.fahrzeug.id !== id && aussehen(anderer) === aussehen(stand),
  );
  if (gleiche.length === 0) return '';
  const wann = zeitpunkt(erstelltAm);
  const [tag = ''] = wann.split(',');
  const selberTag = gleiche.some(({ fahrzeug }) => zeitpunkt(fahrzeug.erstelltAm).startsWith(tag));
  return `angelegt am ${selberTag ? wann : tag}`;
}

function aussehen({ fahrzeug: { art }, aktuell }: Fahrzeugstand): string {
  return JSON.stringify([nameVon({ aktuell }), art, kennungVon(art, aktuell.werte)]);
}
