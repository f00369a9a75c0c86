/** Values found by the caption that is printed beside, above or below them. */

import { hoeheVon, mittel, mitteY, nachOben, type Seite, type Zeile } from './seite.ts';
import { saeubern } from './texte.ts';

export type Fundstelle = { readonly text: string; readonly konf: number };

export type Rechts = {
  /** How many letters wide a gap must be for something else to begin behind it. */
  readonly lueckenFaktor?: number;
  readonly min?: number;
};

export type Nachbarzeile = {
  /** In heights of the caption's row. */
  readonly maxAbstand?: number;
  readonly nur?: RegExp;
  readonly nicht?: RegExp;
  readonly min?: number;
};

/** The words of a row from an offset in its text up to the first wide gap. */
export function woerterAb(
  { woerter, text, b }: Zeile,
  ab: number,
  lueckenFaktor = 3.2,
): Fundstelle {
  // The mean letter width sets the limit: a row 300 wide with 30 letters gives 10 a letter, so by
  // default a gap above 32 ends the value.
  const luecke = ((b.x1 - b.x0) / Math.max(1, text.length)) * lueckenFaktor;
  const genommen: string[] = [];
  const sicherheiten: number[] = [];
  let stelle = 0;
  // Infinity lets the first word pass however far it stands from the caption.
  let rechts = Number.POSITIVE_INFINITY;
  for (const wort of woerter) {
    const anfang = stelle;
    stelle += wort.t.length + 1;
    // Offsets assume words joined by single blanks. With `ab` 5, „Name:“ ends at 5 and is skipped,
    // while „Name:Muster“ is cut to „Muster“.
    if (stelle - 1 <= ab) continue;
    if (wort.b.x0 - rechts > luecke) break;
    genommen.push(wort.t.slice(Math.max(0, ab - anfang)));
    sicherheiten.push(wort.konf);
    rechts = wort.b.x1;
  }
  return { text: genommen.join(' '), konf: mittel(sicherheiten) };
}

/**
 * Patterns must not carry the g or y flag here or in the searches below, since `lastIndex` would
 * persist from row to row.
 */
export function wertRechts(
  { zeilen }: Seite,
  beschriftung: RegExp,
  { lueckenFaktor, min = 2 }: Rechts = {},
): Fundstelle | null {
  for (const zeile of zeilen) {
    const treffer = beschriftung.exec(zeile.text);
    if (!treffer) continue;
    const wert = woerterAb(zeile, treffer.index + treffer[0].length, lueckenFaktor);
    const text = saeubern(wert.text).replace(/^[:.,;\-– ]+/, '');
    // A rest that is too short doesn't end the search; a later row with the caption may still
    // supply the value.
    if (text.length >= min) return { text, konf: Math.min(zeile.konf, wert.konf) };
  }
  return null;
}

export function wertUnter(
  seite: Seite,
  beschriftung: RegExp,
  { maxAbstand = 3.2, ...wahl }: Nachbarzeile = {},
): Fundstelle | null {
  return neben(seite, beschriftung, (schild, i, zeilen) => {
    // A caption 20 high that ends at 120 reaches down to 184; a row counts by its middle.
    const grenze = schild.b.y1 + maxAbstand * hoeheVon(schild);
    const folgende = bisZur(zeilen.slice(i + 1), (zeile) => mitteY(zeile) > grenze);
    // Rows level with the caption can follow it in the order, so they are excluded here.
    return folgende.find(
      (zeile) =>
        mitteY(zeile) > mitteY(schild) && ueberdeckt(zeile, schild, 0) && passt(zeile, wahl),
    );
  });
}

export function wertUeber(
  seite: Seite,
  beschriftung: RegExp,
  { maxAbstand = 3.4, ...wahl }: Nachbarzeile = {},
): Fundstelle | null {
  return neben(seite, beschriftung, (schild, i, zeilen) => {
    const grenze = schild.b.y0 - maxAbstand * hoeheVon(schild);
    // Reversed, so that the nearest row above is tried first and the cut at the limit holds.
    const fruehere = bisZur(zeilen.slice(0, i).reverse(), (zeile) => mitteY(zeile) < grenze);
    // Above, a row may lie off to the side by the caption's own width: one from 100 to 180 accepts
    // rows reaching into 20 to 260. Below, the margin is 0.
    const rand = schild.b.x1 - schild.b.x0;
    return fruehere.find((zeile) => ueberdeckt(zeile, schild, rand) && passt(zeile, wahl));
  });
}

/** The first caption, from top to bottom, that has a row with a value beside it. */
function neben(
  seite: Seite,
  beschriftung: RegExp,
  suchen: (schild: Zeile, i: number, zeilen: readonly Zeile[]) => Zeile | undefined,
): Fundstelle | null {
  const zeilen = nachOben(seite);
  for (const [i, schild] of zeilen.entries()) {
    const zeile = beschriftung.test(schild.text) && suchen(schild, i, zeilen);
    if (zeile) return { text: saeubern(zeile.text), konf: zeile.konf };
  }
  return null;
}

function bisZur(zeilen: readonly Zeile[], zuWeit: (zeile: Zeile) => boolean): readonly Zeile[] {
  // -1 means that no row is too far, so all stay. The cut is right only for rows ordered by
  // growing distance.
  const ende = zeilen.findIndex(zuWeit);
  return ende < 0 ? zeilen : zeilen.slice(0, ende);
}

function ueberdeckt({ b }: Zeile, schild: Zeile, rand: number): boolean {
  return b.x0 <= schild.b.x1 + rand && b.x1 >= schild.b.x0 - rand;
}

function passt({ text }: Zeile, { nur, nicht, min = 2 }: Nachbarzeile): boolean {
  // `nur` and `nicht` see the text as read, while `min` counts what is left after cleaning.
  return (!nur || nur.test(text)) && !nicht?.test(text) && saeubern(text).length >= min;
}
