/** What the readers of several kinds have in common. */

import type { Fundstelle } from '../beschriftung.ts';
import type { Datumsart } from '../datum.ts';
import {
  datumKandidat,
  einsKandidat,
  type Kandidat,
  type Kandidaten,
  kandidat,
  type Quelle,
} from '../kandidat.ts';
import { nameZeigen, nurName } from '../namen.ts';
import type { Zeile } from '../seite.ts';

const DATUM_IM_TEXT = /\d{1,2}\s*[.,]\s*\d{1,2}\s*[.,]\s*\d{2,4}/;

export function alsName(fund: Fundstelle | null | undefined, quelle: Quelle): Kandidat | null {
  return fund ? kandidat(nameZeigen(fund.text), fund.konf, quelle) : null;
}

export function alsDatum(
  fund: Fundstelle | null | undefined,
  quelle: Quelle,
  art: Datumsart,
  heute: string,
): Kandidat | null {
  return fund ? datumKandidat(fund.text, fund.konf, quelle, art, heute) : null;
}

/** Field 3 of the licences holds the date and the place of birth. */
export function geburtAusMarke(felder: Kandidaten, fund: Fundstelle | undefined, heute: string) {
  if (!fund) return;
  einsKandidat(felder, 'geburtsdatum', alsDatum(fund, 'marke', 'geburt', heute));
  const ort = nurName(fund.text.replace(DATUM_IM_TEXT, ' '));
  if (ort.length >= 3) {
    einsKandidat(felder, 'geburtsort', kandidat(nameZeigen(ort), fund.konf, 'marke'));
  }
}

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
