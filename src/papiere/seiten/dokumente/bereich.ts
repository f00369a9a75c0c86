/*
 * Builds the block that lists documents, and the single row that other lists reuse.
 * `dokumenteBereich` turns a list into rows through `dokZeile`, which takes its small print from
 * `dokInfo`. Nothing is loaded here: the caller hands over the documents and the address that new
 * ones are filed under.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { block, chip, eintraege, hilfe, knopfreihe, zeile } from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import type { Dokumentstand } from '../../regeln/dokument.ts';
import { artLabel } from '../../regeln/dokumente.ts';

/** The documents on the page at `neuHash`; `gesamt` leads to those that are filed further down. */
export function dokumenteBereich(
  liste: readonly Dokumentstand[],
  neuHash: string,
  gesamt?: { readonly anzahl: number; readonly href: string },
): HTMLElement {
  // The link to the full list appears when more documents exist than are shown: with 2 rows and
  // `anzahl` 5 it reads "(5)", with 2 and 2 it is left out.
  return block(
    'Dokumente',
    eintraege(liste.map(dokZeile)) ??
      hilfe(
        'Noch kein Dokument. Lege zum Beispiel eine Bedienungsanleitung oder Ersatzteilliste ab, als Datei oder als Link.',
      ),
    knopfreihe(
      gesamt &&
        gesamt.anzahl > liste.length &&
        verweis(
          `Alle Dokumente ansehen (${gesamt.anzahl}), auch die der Komponenten und Vorgänge`,
          gesamt.href,
        ),
      verweis('Dokument hinzufügen', `${neuHash}/dokument/neu`),
    ),
  );
}

export function dokZeile(x: Dokumentstand): HTMLElement {
  const art = artLabel(x.aktuell.werte['art']);
  return zeile({
    href: `#/dokument/${enc(x.dokument.id)}`,
    titel: nameVon(x),
    angaben: [dokInfo(x.aktuell.werte)],
    rechts: art && chip(art),
  });
}

export function dokInfo({ quelle, dateiGroesse }: Werte): string {
  if (quelle === 'link') return 'Link';
  // A size that is not a number is left out, so the row then says just "Datei".
  return typeof dateiGroesse === 'number' ? `Datei, ${Hilfen.groesse(dateiGroesse)}` : 'Datei';
}
