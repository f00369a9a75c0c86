/*
 * Builds the block that shows rules kept from earlier checks, with one fold for each place or
 * area. The prepared overview comes in as an argument and nothing is loaded here. Each raw record
 * goes with the name of its group to a helper, which turns it into one list item and leaves out
 * the parts that are empty.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsListe, alsText, istTafel, type Werte } from '../../kern/regeln/werte.ts';
import { block, hilfe, klappe } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { gespeicherterLink } from '../../kern/seiten/verweis.ts';
import * as ReisecheckRegeln from '../regeln/reisecheckRegeln/index.ts';

/** What earlier checks have left in these places and areas, before anybody asks anew. */
export function regelnUeberblickBlock(
  ueberblick: ReisecheckRegeln.Ueberblick | null,
  hatChecks: boolean,
): HTMLElement | null {
  // A missing overview and one that counts zero both give null, so no heading stands above an
  // empty block.
  if (!ueberblick || ueberblick.anzahl === 0) return null;
  const stand = ueberblick.standText ?? '';
  // Without checks the sentence gains an example of when a new one may still help; with them it
  // ends after "nötig".
  const jung = hatChecks ? '' : ', zum Beispiel wenn der Stand noch jung ist';
  return block(
    'Überblick aus gespeicherten Regeln',
    hilfe(
      `Für die Orte und Gebiete dieser Reise hat Drovalin schon Regeln aus früheren Reisechecks gespeichert. ${stand} Ein neuer Online-Check ist nicht zwingend nötig${jung}. Ob etwas für deine Besatzung und dein Fahrzeug erfüllt ist, sagt nur ein Check für diese Reise.`,
    ),
    ueberblick.gruppen.map(({ name, standText, eintraege }) =>
      klappe(
        `${name} (${eintraege.length})`,
        hilfe(standText),
        h(
          'ul',
          { class: 'checkliste' },
          eintraege.map((werte) => regel(werte, name)),
        ),
      ),
    ),
  );
}

function regel(werte: Werte, gebiet: string): HTMLElement {
  const bereich = alsText(werte['bereich']);
  const erklaerung = alsText(werte['erklaerung']);
  // An empty result is caught further down, where the line then says "Stand unbekannt".
  const datum = Hilfen.datum(alsText(werte['pruefDatum']));
  // Shows one source at most, the first entry that has the shape of a table; if none has it, the
  // whole source part drops out.
  const quelle = alsListe(werte['quellen']).find(istTafel);
  return h(
    'li',
    null,
    h('strong', { text: `${werte['kategorie']}: ` }),
    // A country that the trip only passes through has no place here, so its rules stand in all others.
    bereich && !ReisecheckRegeln.passt(bereich, gebiet) && `${bereich}: `,
    alsText(werte['anforderung']),
    erklaerung && ` ${erklaerung}`,
    ` (Stand ${datum || 'unbekannt'})`,
    quelle && [' Quelle: ', gespeicherterLink(quelle['url'], alsText(quelle['titel']))],
  );
}
