/** The order of days and of their lines. Equal moments keep the order they came in. */

import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { weltMinute } from '../../../kern/regeln/zeit.ts';

interface Tag {
  readonly aktuell: { readonly werte: Rohwerte };
}

interface Zeile {
  readonly zeitpunkt: string;
  /**
   * Takes precedence over `zeitpunkt` when lines are put in order; a line without it is placed by
   * `zeitpunkt`.
   */
  readonly geschehen?: string;
  /**
   * Read only by `letzteEreignisse`, to order lines of the same minute; a missing value counts as
   * empty text and so comes last among them.
   */
  readonly erstelltAm?: string;
  readonly ausgeblendet?: boolean;
}

interface TagMitZeilen<Z> extends Tag {
  readonly objekt: { readonly id: string };
  readonly ausgeblendet: boolean;
  readonly ereignisse: readonly Z[];
}

/**
 * A day without a begin time counts from midnight: `2026-11-03` with `beginnZeit` null gives
 * `2026-11-03T00:00`, so it sorts ahead of a day of the same date that begins at 08:00.
 */
export function tagesbeginn(tag: Rohwerte): string {
  return zeitpunktAus(tag['datum'], tag['beginnZeit']);
}

export function ereignisZeit(ereignis: Rohwerte): string {
  return zeitpunktAus(ereignis['datum'], ereignis['zeit']);
}

/**
 * Works on a copy, so the caller's array keeps its order.
 */
export function abschnitteSortieren<T extends Tag>(tage: readonly T[]): T[] {
  return tage.toSorted((a, b) =>
    vergleicheTexte(tagesbeginn(a.aktuell.werte), tagesbeginn(b.aktuell.werte)),
  );
}

export function ereignisseSortieren<Z extends Zeile>(zeilen: readonly Z[]): Z[] {
  return nachMinute(zeilen).map(({ zeile }) => zeile);
}

/** The day of an automatic entry, which has a moment but no day that anybody chose. */
export function abschnittFuer<T extends Tag>(tage: readonly T[], datum: string): T | null {
  // Both searches below rely on this order: `find` takes the earliest day of the date, `findLast`
  // the nearest one before it. With days on the 3rd and 5th, the 4th gets the 3rd, and the 1st
  // falls through to the first day, again the 3rd. Null comes back only when there are no days.
  const sortiert = abschnitteSortieren(tage);
  return (
    sortiert.find((tag) => datumVon(tag) === datum) ??
    sortiert.findLast((tag) => datumVon(tag) < datum) ??
    sortiert[0] ??
    null
  );
}

export function heutigerAbschnitt<T extends Tag & { readonly ausgeblendet: boolean }>(
  tage: readonly T[],
  heute: string,
): T | null {
  // No neighbouring day stands in here, unlike in `abschnittFuer`, and hidden days are passed
  // over.
  return tage.find((tag) => !tag.ausgeblendet && datumVon(tag) === heute) ?? null;
}

/** The last visible lines of all visible days, newest first also within a minute, each with its day. */
export function letzteEreignisse<Z extends Zeile>(
  tage: readonly TagMitZeilen<Z>[],
  anzahl: number,
): (Z & { tagId: string; tagDatum: string })[] {
  // The sort by `erstelltAm` must come before `nachMinute`: that sort is stable, so lines of one
  // minute keep this newest-first order.
  const zeilen = tage
    .filter((tag) => !tag.ausgeblendet)
    .flatMap((tag) =>
      tag.ereignisse
        .filter((zeile) => !zeile.ausgeblendet)
        .map((zeile) => ({ tagId: tag.objekt.id, tagDatum: datumVon(tag), ...zeile })),
    )
    .sort((a, b) => vergleicheTexte(b.erstelltAm ?? '', a.erstelltAm ?? ''));
  // Cutting comes after sorting, so the newest lines across all days remain, not the first ones of
  // each day.
  return nachMinute(zeilen, -1)
    .slice(0, anzahl)
    .map(({ zeile }) => zeile);
}

function nachMinute<Z extends Zeile>(zeilen: readonly Z[], richtung = 1) {
  // The minute is worked out once per line, and `map` yields a new array, so sorting in place
  // leaves the input alone. Equal minutes return 0 in either direction, which preserves their
  // incoming order even when `richtung` is -1.
  return zeilen
    .map((zeile) => ({ zeile, minute: weltMinute(zeile.geschehen ?? zeile.zeitpunkt) }))
    .sort((a, b) => (a.minute === b.minute ? 0 : richtung * (a.minute - b.minute)));
}

function zeitpunktAus(datum: unknown, zeit: unknown): string {
  return `${datum}T${zeit || '00:00'}`;
}

function datumVon(tag: Tag): string {
  return String(tag.aktuell.werte['datum']);
}
