/** What the days of a trip add up to. */

import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { betragAus, runde, summe, zaehltMit } from '../../../kosten/regeln/geld.ts';
import type { Logbuchtag } from '../tagwahl.ts';
import type { Strecke } from './strecke.ts';

/**
 * The number and the sum of the same posts, with the sum rounded as money by postensumme.
 */
export interface Postensumme {
  readonly summe: number;
  readonly anzahl: number;
}

export interface Tageskosten extends Postensumme {
  /** How many of the posts name no day and were assigned by their date. */
  readonly nachDatum: number;
}

/**
 * proTag holds an entry for each given day, even one without posts. summe covers the posts under
 * ohneTag as well, so it can exceed the days taken together.
 */
export interface KostenJeTag {
  readonly proTag: ReadonlyMap<string, Tageskosten>;
  readonly ohneTag: Postensumme;
  readonly summe: number;
}

export interface Summen<Zeile> {
  readonly zeilen: readonly (Zeile & { readonly kosten: Tageskosten })[];
  readonly streckeSumme: number;
  /** The number of days without a known distance. */
  readonly streckeUnklar: number;
  readonly kostenSumme: number;
  readonly ohneTag: Postensumme;
}

/** A post counts for the day that it names, else for the only day of its date. */
export function kostenAnTage(
  posten: readonly { readonly werte: Werte }[],
  tage: readonly Logbuchtag[],
): KostenJeTag {
  // Posts that do not count, or whose amount is zero or less, drop out here, so they are missing
  // from the counts as well as the sums.
  const gezaehlte = posten
    .map(({ werte }) => werte)
    .filter((werte) => zaehltMit(werte) && betragAus(werte['betrag']) > 0);
  // Posts that find no day are gathered under the key undefined, which ohneTag reads below.
  const jeTag = gruppiere(gezaehlte, (werte) => {
    // A post that names a day outside tage finds nothing here and falls back to its date.
    const genannt = tage.find(({ id }) => id === werte['abschnittId']);
    // A second day of the same date makes the date ambiguous: with two days on one date, a post
    // that names neither ends up without a day.
    const [einziger, weiterer] = tage.filter(({ datum }) => datum === werte['datum']);
    return (genannt ?? (weiterer ? undefined : einziger))?.id;
  });
  const tageskosten = (id: string): Tageskosten => {
    const eigene = jeTag.get(id) ?? [];
    return {
      ...postensumme(eigene),
      nachDatum: eigene.filter((werte) => werte['abschnittId'] !== id).length,
    };
  };
  return {
    proTag: new Map(tage.map(({ id }) => [id, tageskosten(id)])),
    ohneTag: postensumme(jeTag.get(undefined) ?? []),
    summe: postensumme(gezaehlte).summe,
  };
}

/** Such as „Abfahrt, Wetter (3), Ankunft“. Changes of skipper and helm are no events. */
export function ereignisKurz(
  zeilen: readonly { art: string; artName?: string; ausgeblendet?: boolean }[],
): { anzahl: number; text: string } {
  const ereignisse = zeilen.filter(({ art, ausgeblendet }) => art === 'ereignis' && !ausgeblendet);
  const arten = [...gruppiere(ereignisse, ({ artName }) => artName || 'unbekannt')];
  const text = arten
    .map(([name, { length }]) => (length > 1 ? `${name} (${length})` : name))
    .join(', ');
  // Counts the events, not their kinds: one Abfahrt, three Wetter and one Ankunft give 5.
  return { anzahl: ereignisse.length, text };
}

/**
 * Joins the costs to the days by id. Without costs, the sums of money are 0 and each day still
 * gets a row.
 */
export function zusammenfassung<Zeile extends { id: string; strecke: Strecke | null }>({
  tage,
  kosten = kostenAnTage([], []),
}: {
  readonly tage: readonly Zeile[];
  readonly kosten?: KostenJeTag;
}): Summen<Zeile> {
  // For a day that the costs do not know, so that each row has costs to show.
  const keine = { summe: 0, anzahl: 0, nachDatum: 0 };
  return {
    zeilen: tage.map((tag) => ({ ...tag, kosten: kosten.proTag.get(tag.id) ?? keine })),
    streckeSumme: runden(
      summe(tage, ({ strecke }) => strecke?.km),
      1,
    ),
    streckeUnklar: tage.filter(({ strecke }) => !strecke).length,
    kostenSumme: kosten.summe,
    ohneTag: kosten.ohneTag,
  };
}

/**
 * Adds first and rounds once, so that the rounding of single amounts cannot pile up.
 */
function postensumme(posten: readonly Werte[]): Postensumme {
  return { summe: runde(summe(posten, ({ betrag }) => betrag)), anzahl: posten.length };
}
