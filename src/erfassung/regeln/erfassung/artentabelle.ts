/**
 * The kinds of documents that capture knows, in the order of every list. This module keeps state on
 * purpose: the user's own kinds join the table once they have been loaded or made.
 */

import { type Angabe, type Angabentyp, type Art, angabe } from './arten/art.ts';
import { BOOTSSCHEIN } from './arten/bootsschein.ts';
import { FACHKUNDENACHWEIS } from './arten/fachkundenachweis.ts';
import { FAHRZEUGBRIEF } from './arten/fahrzeugbrief.ts';
import { FUEHRERSCHEIN } from './arten/fuehrerschein.ts';
import { FUNKZEUGNIS } from './arten/funkzeugnis.ts';
import { PERSONALAUSWEIS } from './arten/personalausweis.ts';
import { RECHNUNG } from './arten/rechnung.ts';
import { REISEPASS } from './arten/reisepass.ts';
import { SCHIFFERPATENT } from './arten/schifferpatent.ts';
import { SPORTBOOTSCHEIN } from './arten/sportbootschein.ts';
import { ZULASSUNG } from './arten/zulassung.ts';
import { nachOben, type Seite, seitenText } from './seite.ts';
import { normalText, ziffernAnteil } from './texte.ts';

/** What the user says about a kind of his own. It never holds a value of a document. */
export type EigeneArt = {
  readonly id: string;
  readonly name: string;
  readonly gehoertZu: 'person' | 'fahrzeug';
  readonly welt?: string;
  readonly angaben: readonly EigeneAngabe[];
  readonly schluessel: readonly string[];
};

export type EigeneAngabe = {
  readonly rolle: string;
  readonly label: string;
  readonly typ?: Angabentyp;
  readonly person?: boolean;
};

/** One of its key lines is enough to recognise an own kind. */
const PUNKTE_JE_SCHLUESSEL = 4;
export const MAX_SCHLUESSEL = 3;

/** Built-in kinds bear the id of the suggested proof kind under which they are stored. */
export const ARTEN: Record<string, Art> = {
  DE_PAUSWG_PERSONALAUSWEIS: PERSONALAUSWEIS,
  DE_PASSG_REISEPASS: REISEPASS,
  DE_FEV_FUEHRERSCHEIN_EU: FUEHRERSCHEIN,
  DE_SPFV_SBF: SPORTBOOTSCHEIN,
  DE_UBI: FUNKZEUGNIS,
  DE_SPRENGG_FACHKUNDE: FACHKUNDENACHWEIS,
  DE_BODENSEE_SCHIFFERPATENT: SCHIFFERPATENT,
  DE_FZV_ZB_I: ZULASSUNG,
  DE_FZV_ZB_II: FAHRZEUGBRIEF,
  DE_IBS: BOOTSSCHEIN,
  DE_RECHNUNG: RECHNUNG,
};

export function artName(id: string): string {
  return artVon(id)?.name ?? '';
}

export function artIds(): string[] {
  return Object.keys(ARTEN);
}

export function artVon(id: string | null | undefined): Art | null {
  return id && Object.hasOwn(ARTEN, id) ? (ARTEN[id] ?? null) : null;
}

/** Says whether the kind is new in the table; nothing when it lacks its id or its name. */
export function eigeneArtRegistrieren(def: EigeneArt | null | undefined): 'neu' | 'ersetzt' | null {
  if (!def?.id || !def.name) return null;
  const gabEs = artVon(def.id);
  const schluessel = [...(def.schluessel ?? [])];
  ARTEN[def.id] = {
    name: def.name,
    gehoertZu: def.gehoertZu === 'person' ? 'person' : 'fahrzeug',
    welt: def.welt ?? '',
    eigen: true,
    schluessel,
    erkennung: schluessel.map((zeile) => [musterAus(zeile), PUNKTE_JE_SCHLUESSEL]),
    angaben: (def.angaben ?? []).map(alsAngabe),
    lesen: () => ({}),
  };
  return gabEs ? 'ersetzt' : 'neu';
}

/** The printed lines of a page by which its like is recognised again, topmost first. */
export function schluesselAus(seite: Seite): string[] {
  const zeilen = nachOben(seite)
    .map(({ text }) => normalText(text).replace(/\s+/g, ' ').trim())
    .filter(
      (zeile) =>
        zeile.replace(/[^a-z]/g, '').length >= 8 &&
        zeile.length <= 60 &&
        ziffernAnteil(zeile) <= 0.3,
    );
  return [...new Set(zeilen)].slice(0, MAX_SCHLUESSEL);
}

/** The text in which kinds are recognised: lower case, umlauts written out, one line a row. */
export function kleinText(seite: Seite): string {
  return normalText(seitenText(seite));
}

function alsAngabe({ rolle, label, typ, person }: EigeneAngabe): Angabe {
  return { ...angabe(rolle, label, typ), ...(person && { person }) };
}

/** The line as it stands, however many blanks were read in it. */
function musterAus(zeile: string): RegExp {
  return new RegExp(zeile.replace(/[.*+?^${}()|[\]\\]/g, '\\$&').replace(/\s+/g, '\\s*'));
}
