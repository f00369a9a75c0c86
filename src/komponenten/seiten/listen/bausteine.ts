import { block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { ausblendschalter, schaltliste, schaltzeile } from '../../../kern/seiten/schaltliste.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { Listeneintrag } from '../../regeln/offeneListe.ts';

export const LISTEN_TITEL = 'Merkmale und Einheiten';
export const LISTEN_ADRESSE = '#/merkmale';

export interface Listenblock {
  readonly titel: string;
  readonly hinweis?: string;
  readonly oben?: Kind;
  readonly zeilen: readonly HTMLElement[];
  /** The text of the link to the form of a new entry, and its address below that of the lists. */
  readonly neu: readonly [text: string, pfad: string];
}

export function listenblock({ titel, hinweis, oben, zeilen, neu }: Listenblock): HTMLElement {
  return block(
    titel,
    hinweis && hilfe(hinweis),
    oben,
    schaltliste(zeilen),
    knopfreihe(verweis(neu[0], `${LISTEN_ADRESSE}/${neu[1]}`)),
  );
}

/** An entry with its marks and the button that hides or shows it, after the other `knoepfe`. */
export function listenzeile(
  { eigen, neu, ausgeblendet }: Listeneintrag<unknown> & { readonly neu?: boolean },
  text: string,
  ausblenden: (ja: boolean) => Promise<unknown>,
  ...knoepfe: Kind[]
): HTMLElement {
  const zeile = [text, eigen && ' (eigene)', neu && ' – neu'];
  return schaltzeile(zeile, ausgeblendet, knoepfe, ausblendschalter(ausgeblendet, ausblenden));
}
