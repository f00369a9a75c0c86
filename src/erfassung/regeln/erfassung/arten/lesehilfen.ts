/** What the readers of several kinds have in common. */

import type { Fundstelle } from '../beschriftung.ts';
import type { Zeile } from '../seite.ts';

/** The first row that matches, with what matched. */
export function ersterTreffer(
  zeilen: readonly Zeile[],
  muster: RegExp,
  nicht?: RegExp,
): { readonly zeile: Zeile; readonly teile: RegExpExecArray } | null {
  for (const zeile of zeilen) {
    const teile = nicht?.test(zeile.text) ? null : muster.exec(zeile.text);
    if (teile) return { zeile, teile };
  }
  return null;
}

/** The number of a boat licence: an M and 8 to 10 digits, in which an O is a misread 0. */
export function befaehigungsnummer(zeilen: readonly Zeile[]): Fundstelle | null {
  const treffer = ersterTreffer(zeilen, /\bM[\dO]{8,10}\b/);
  return treffer && { text: treffer.teile[0].replaceAll('O', '0'), konf: treffer.zeile.konf };
}

/** All numbers behind a „Nr.“: where a paper has several, none of them is sure. */
export function nummernMitSchild(zeilen: readonly Zeile[], nicht?: RegExp): Fundstelle[] {
  return zeilen
    .filter(({ text }) => !nicht?.test(text))
    .flatMap(({ text, konf }) =>
      Array.from(text.matchAll(NUMMER), ([, nummer = '']) => {
        return { text: nummer.replace(/\s*[-–—]\s*/g, '-'), konf };
      }),
    );
}

const NUMMER =
  /\bNr\.?\s*[:.]?\s*((?=[\p{Lu}/-]*\d)[\p{Lu}\d][\p{Lu}\d/-]{2,17}(?:\s*[-–—]\s*[A-Z])?)(?![\p{L}\d.]| \d)/gu;
