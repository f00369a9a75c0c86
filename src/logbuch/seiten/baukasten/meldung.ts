/*
 * Builds the one-sentence message shown after a flow is saved. It names the answers that were
 * given, taking some from the raw form values and others from the result of the flow, and then
 * adds a sentence about the cost item if there is something to say. Nothing is stored or changed
 * here; the same input gives the same text.
 */
import { labelVon } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { KOSTENARTEN } from '../../../kosten/regeln/kosten/index.ts';
import { type Ablaufergebnis, bewirkt } from '../../regeln/baukasten/ablauf.ts';

/** Such as „Tanken: Betrag 71,96 €, Tank, Menge gespeichert. Kostenposten angelegt.“ */
export function baukastenMeldung(
  artName: string,
  antworten: Rohwerte,
  ergebnis: Ablaufergebnis,
): string {
  const { betrag, ziel, zielOrt, vorgang, lauf } = ergebnis;
  // Parts that do not apply are falsy and get filtered out before joining. The amount is compared
  // with null, so an amount of 0 is still named.
  const teile = [
    alsText(antworten['text']) && 'Text',
    antworten['datei'] && 'Foto',
    betrag !== null && `Betrag ${Hilfen.euro(betrag)}`,
    ziel && 'Ziel',
    zielOrt?.name && `Ziel ${zielOrt.name}`,
    antworten['tankId'] && 'Tank',
    alsText(antworten['menge']) && 'Menge',
    vorgang && 'Störung in der Werkstatt',
    lauf && `${lauf.name} ${lauf.art === 'ein' ? 'eingeschaltet' : 'ausgeschaltet'}`,
  ];
  const was = teile.filter(Boolean).join(', ');
  // With no parts the space goes too, which gives „Tanken: gespeichert.“ rather than a double gap.
  return `${artName}: ${was && `${was} `}gespeichert.${kostensatz(ergebnis)}`;
}

function kostensatz(ergebnis: Ablaufergebnis): string {
  const { kostenId, kostenNeu, kostenart, zusammenstellung: z } = ergebnis;
  // A new item is checked first, as it may have an id as well. An unknown kind of cost only drops
  // the name from the sentence.
  if (kostenNeu) {
    const art = labelVon(KOSTENARTEN, kostenart);
    return art ? ` Kostenposten „${art}“ angelegt.` : ' Kostenposten angelegt.';
  }
  // An existing cost item is mentioned only if this flow books costs at all.
  return kostenId && bewirkt({ z }, 'kostenTreibstoff', 'kosten')
    ? ' Der Kostenposten war schon angelegt.'
    : '';
}
