/** Small things that the pages of the logbook share with each other and with the cockpit. */
import { ERGEBNIS } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { ERG_KLASSE } from '../../aktivitaeten/regeln/anzeige.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { absatz, chip, warnkarte } from '../../kern/seiten/bloecke.ts';
import type { Fakt } from '../../kern/seiten/fakten.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';

/**
 * The same result picks both the word and the CSS class, so text and colour cannot drift apart.
 * Without a check there is no chip.
 */
export function pruefChip(
  pruefung: Pick<Logbuch.WechselPruefung, 'ergebnis'> | null | undefined,
  was = 'Befähigung',
): HTMLElement | null {
  if (!pruefung) return null;
  return chip(`${was}: ${ERGEBNIS[pruefung.ergebnis]}`, ERG_KLASSE[pruefung.ergebnis]);
}

/**
 * Turns the label and text pairs from the rules into the objects that the fact list expects,
 * keeping their order.
 */
export function herkunftZeilenAnsicht(werte: Logbuch.MitHerkunft): Fakt[] {
  return Logbuch.herkunftZeilen(werte).map(([label, text]) => ({ label, text }));
}

/**
 * Plain text without a full stop, so that it can stand alone or begin a longer sentence, as in
 * nachtragHinweis.
 */
export function nachgetragenText(am: string | null | undefined): string {
  return `Nachgetragen am ${Hilfen.zeitpunkt(am)} Uhr`;
}

/**
 * Puts the two times apart for the reader: when the entry was written, and when the event really
 * happened.
 */
export function nachtragHinweis(am: string | null | undefined): HTMLElement {
  return vermerk(`${nachgetragenText(am)}. Der Zeitpunkt unten ist der echte.`);
}

/** What is special about a record, at the head of its page. */
export function vermerk(text: string): HTMLElement {
  return warnkarte('neutral', null, absatz(text));
}

/**
 * The optional class lets each page style the link to suit its place. The address is the same
 * everywhere.
 */
export function artenVerwalten(klasse?: string): HTMLElement | null {
  return verweis('Arten von Ereignissen verwalten', '#/ereignisarten', klasse);
}
