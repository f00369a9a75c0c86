/**
 * The lines that are printed for machines (ICAO Doc 9303): on the back of an identity card three of 30
 * characters, on the page of a passport two of 44. They are filled up with "<" and have check digits
 * over the number and the dates.
 */

import { type Datumsart, isoDatum, jahrVon2 } from './datum.ts';

/** What belongs to a line that was not found is missing. */
export type Maschinenzeile = {
  readonly nummer?: string;
  readonly geburt?: string | null;
  readonly ablauf?: string | null;
  readonly nachname?: string;
  readonly vorname?: string;
  /** The line is full to its end, so the given names may go on. */
  readonly abgeschnitten?: boolean;
  readonly pass?: true;
  /** Whether the check digit agrees. */
  readonly pruefziffern: {
    readonly nummer?: boolean;
    readonly geburt?: boolean;
    readonly ablauf?: boolean;
  };
};

/** Of a card, whose names fill it more often than those of a passport. */
const ZEILENLAENGE = 30;
const ZEICHEN = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const GEWICHTE = [7, 3, 1];
const ALS_ZIFFER: Readonly<Record<string, string>> = {
  O: '0',
  I: '1',
  L: '1',
  S: '5',
  B: '8',
  Z: '2',
  G: '6',
};

const LAND = '(?:D<<|[A-Z]{3})';
const AUSWEISNUMMER = new RegExp(`^[IT1][A-Z<]${LAND}([A-Z\\d<]{9})([\\dO])`);
const PASSNUMMER = new RegExp(`([A-Z\\d<]{9})([\\dO])${LAND}[\\dOILSBZG]{6}`);
/** The state and the names follow it in one line. */
const PASSANFANG = new RegExp(`^.{0,2}<${LAND}(?=[A-Z])`);

export function mrzLesen(texte: readonly string[], heute?: string): Maschinenzeile | null {
  const zeilen = texte.flatMap((text) => mrzZeile(text) ?? []);
  const nummer = nummerAus(zeilen);
  const daten = datenAus(zeilen, heute);
  // Without a number the dates must prove that this is a zone.
  if (!nummer && !(daten?.pruefziffern.geburt && daten.pruefziffern.ablauf)) return null;
  return {
    ...nummer,
    ...daten,
    ...namenAus(zeilen),
    pruefziffern: { ...nummer?.pruefziffern, ...daten?.pruefziffern },
  };
}

/** −1 for a text that holds any other character. */
export function mrzPruefziffer(text: string): number {
  const werte = [...text].map((zeichen) => (zeichen === '<' ? 0 : ZEICHEN.indexOf(zeichen)));
  if (werte.includes(-1)) return -1;
  return werte.reduce((summe, wert, i) => summe + wert * (GEWICHTE[i % 3] ?? 0), 0) % 10;
}

/** A line in its own characters, or nothing for one that can't belong to the zone. */
function mrzZeile(text: string): string | null {
  const zeile = text
    .toUpperCase()
    .replace(/^[\s|[\](){}«‹'‘’"“”.,;:!-]+/, '')
    .replace(/\s/g, '')
    .replace(/[^A-Z0-9<]/g, '<');
  return zeile.length >= 12 && text.split('<').length > 3 ? zeile : null;
}

function nummerAus(zeilen: readonly string[]) {
  const ausweis = ersterFund(zeilen, AUSWEISNUMMER);
  const [, gelesen = '', ziffer = ''] = ausweis ?? ersterFund(zeilen, PASSNUMMER) ?? [];
  if (!gelesen) return null;
  const stimmt = (nummer: string) => mrzPruefziffer(nummer) === Number(mrzZiffern(ziffer));
  // Numbers have no vowels, so that nobody takes an O for a zero; the check digit has the last word.
  const ohneVokale = gelesen.replace(/[OI]/g, (vokal) => ALS_ZIFFER[vokal] ?? vokal);
  const feld = !stimmt(gelesen) && stimmt(ohneVokale) ? ohneVokale : gelesen;
  return {
    nummer: feld.replaceAll('<', ''),
    pruefziffern: { nummer: stimmt(feld) },
    ...(!ausweis && { pass: true as const }),
  };
}

function datenAus(zeilen: readonly string[], heute?: string) {
  const treffer = ersterFund(zeilen.map(mrzZiffern), /(\d{6})(\d)[MFX<](\d{6})(\d)/);
  if (!treffer) return null;
  const [, geboren = '', pruefGeburt, bis = '', pruefAblauf] = treffer;
  const geburt = datumAus(geboren, 'geburt', heute);
  const ablauf = datumAus(bis, 'ablauf', heute);
  return {
    geburt,
    ablauf,
    pruefziffern: {
      geburt: Boolean(geburt) && String(mrzPruefziffer(geboren)) === pruefGeburt,
      ablauf: Boolean(ablauf) && String(mrzPruefziffer(bis)) === pruefAblauf,
    },
  };
}

function datumAus(jjmmtt: string, art: Datumsart, heute?: string): string | null {
  const [jahr = 0, monat = 0, tag = 0] = (jjmmtt.match(/\d\d/g) ?? []).map(Number);
  return isoDatum(jahrVon2(jahr, art, heute), monat, tag);
}

/** The one line without digits. What follows behind the given names is noise. */
function namenAus(zeilen: readonly string[]): Partial<Maschinenzeile> | null {
  const zeile = zeilen
    .map((eine) => eine.replace(PASSANFANG, ''))
    .find((eine) => /^[A-Z<]+<<[A-Z]{2,}(?:<|$)/.test(eine));
  if (!zeile) return null;
  const stuecke = zeile.split(/<{2,}/);
  const [nachname = '', vorname = ''] = stuecke.map((stueck) =>
    stueck.split('<').filter(istName).join(' '),
  );
  const abgeschnitten = stuecke.length === 2 && zeile.length >= ZEILENLAENGE;
  return { nachname, vorname, ...(abgeschnitten && { abgeschnitten }) };
}

/** Fillers are read as letters, many of them as the same one. */
function istName(wort: string): boolean {
  return wort !== '' && !/(.)\1\1/.test(wort);
}

/** Letters that were read where only digits can stand. */
function mrzZiffern(zeile: string): string {
  return zeile.replace(/[OILSBZG]/g, (buchstabe) => ALS_ZIFFER[buchstabe] ?? buchstabe);
}

function ersterFund(zeilen: readonly string[], muster: RegExp): RegExpExecArray | null {
  for (const zeile of zeilen) {
    const fund = muster.exec(zeile);
    if (fund) return fund;
  }
  return null;
}
