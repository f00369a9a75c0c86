/** The two open lists: kinds of cost and payment means. Their entries are hidden, never deleted. */
import type { Feld, Wahl } from '../../kern/regeln/feld.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { zaehltMit } from './geld.ts';
import { ausgeblendetFeld } from './kosten/felder.ts';
import { KOSTENARTEN, type Kostenart } from './kosten/tabellen.ts';
import { BAR } from './reisekasse/kasse.ts';

export interface Listeneintrag extends Wahl {
  readonly eigen: boolean;
  readonly ausgeblendet: boolean;
}

export type Arteintrag = Listeneintrag & Kostenart;

/**
 * Merges the two tables and the document into the shared interfaces, so that code typed by those
 * knows their names. This exists for the type checker only and has no effect at run time.
 */
declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    kostenarten: Objekt;
    zahlungsmittel: Objekt;
  }
  interface Dokumente {
    /** The built-in kinds that are hidden on this device. */
    kostenarten: { readonly id: 'kostenarten'; readonly ausgeblendet: readonly string[] };
  }
}

/** All that ever changes in an own kind or payment means. */
export const KOSTENART_FELDER: readonly Feld[] = [ausgeblendetFeld()];

export const MAX_ARTNAME = 60;
export const MAX_ZAHLUNGSNAME = 40;

export function arteintraege(
  eigene: readonly Stand<Objekt>[],
  ausgeblendete: readonly unknown[],
): Arteintrag[] {
  // A built-in kind is hidden by its identifier in the given list, an own kind by the values of
  // its own history. Built-in kinds come first.
  return [
    ...KOSTENARTEN.map((art) => ({
      ...art,
      eigen: false,
      ausgeblendet: ausgeblendete.includes(art.wert),
    })),
    ...eigene.map((stand) => ({
      ...eigenerEintrag(stand),
      gruppe: alsText(stand.aktuell.werte['gruppe']),
    })),
  ];
}

/**
 * Cash is always present, comes first and cannot be hidden.
 */
export function zahlungseintraege(eigene: readonly Stand<Objekt>[]): Listeneintrag[] {
  return [
    { wert: BAR, label: 'Bar', eigen: false, ausgeblendet: false },
    ...eigene.map(eigenerEintrag),
  ];
}

/**
 * Compares whole labels without regard to case, so „bar“ finds „Bar“. Spaces are not trimmed here,
 * and the first match wins.
 */
export function gleichnamig<W extends Wahl>(liste: readonly W[], name: string): W | undefined {
  return liste.find(({ label }) => label.toLowerCase() === name.toLowerCase());
}

/**
 * Null means that the name fits. The limit itself is allowed: with 40, a name of 40 characters
 * passes and one of 41 gets the message.
 */
export function zuLang(name: string, hoechstens: number): string | null {
  return name.length > hoechstens ? `Bitte höchstens ${hoechstens} Zeichen.` : null;
}

/**
 * If an identifier occurs twice, the later label replaces the earlier one.
 */
export function namenNachWert(liste: readonly Wahl[]): Map<string, string> {
  return new Map(liste.map(({ wert, label }) => [wert, label]));
}

/**
 * The identifier comes from the record, but name and visibility from the latest history values, so
 * hiding an entry leaves its identifier intact for posts that refer to it.
 */
function eigenerEintrag({ objekt, aktuell: { werte } }: Stand<Objekt>): Listeneintrag {
  return {
    wert: objekt.id,
    label: alsText(werte['bezeichnung']),
    eigen: true,
    ausgeblendet: !zaehltMit(werte),
  };
}
