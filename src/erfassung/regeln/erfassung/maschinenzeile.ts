/**
 * The three lines on the back of an identity card that are printed for machines (ICAO Doc 9303,
 * TD1): 30 characters each, filled up with "<", with check digits over the number and the dates.
 */

import { type Datumsart, isoDatum, jahrVon2 } from './datum.ts';

/** What belongs to a line that was not found is missing. */
export type Maschinenzeile = {
  readonly nummer: string;
  readonly geburt?: string | null;
  readonly ablauf?: string | null;
  readonly nachname?: string;
  readonly vorname?: string;
  /** The line is full to its end, so the given names may go on. */
  readonly abgeschnitten?: boolean;
  /** Whether the check digit agrees. */
  readonly pruefziffern: {
    readonly nummer: boolean;
    readonly geburt?: boolean;
    readonly ablauf?: boolean;
  };
};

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

export function mrzLesen(texte: readonly string[], heute?: string): Maschinenzeile | null {
  let erste = '';
  let zweite = '';
  let dritte = '';
  for (const zeile of texte.map(mrzZeile)) {
    if (!zeile) continue;
    if (!erste && istErste(zeile)) erste = zeile;
    else if (erste && !zweite && istZweite(zeile)) zweite = zeile;
    else if (zweite && !dritte && /^[A-Z<]+<<[A-Z<]/.test(zeile)) dritte = zeile;
  }
  if (!erste) return null;
  const feld = erste.slice(5, 14);
  const { pruefziffern, ...daten } = datenAus(zweite, heute);
  return {
    nummer: feld.replaceAll('<', ''),
    ...daten,
    ...namenAus(dritte),
    pruefziffern: { nummer: erste[14] === String(mrzPruefziffer(feld)), ...pruefziffern },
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
  return zeile.length >= 12 && zeile.split('<').length > 3 ? zeile : null;
}

function istErste(zeile: string): boolean {
  return /^I[A-Z<]/.test(zeile) && zeile.slice(2, 8).includes('<<');
}

function istZweite(zeile: string): boolean {
  const ziffern = mrzZiffern(zeile);
  const anfang = ziffern.slice(0, 7).replaceAll('<', '0');
  return /^\d{6}/.test(anfang) && /\d{6}\d?[MF<X]\d{6}/.test(ziffern);
}

function datenAus(zeile: string, heute?: string) {
  const treffer = /(\d{6})(\d)[MFX<](\d{6})(\d)/.exec(mrzZiffern(zeile));
  if (!treffer) return {};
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

/** What follows behind the given names is noise. */
function namenAus(zeile: string): Partial<Maschinenzeile> | null {
  if (!zeile) return null;
  const [nachname = '', vorname = ''] = zeile
    .split(/<{2,}/)
    .map((stueck) => stueck.replaceAll('<', ' ').trim());
  const abgeschnitten = zeile.length >= ZEILENLAENGE && /[^<]$/.test(zeile);
  return { nachname, vorname, ...(abgeschnitten && { abgeschnitten }) };
}

/** Letters that were read where only digits can stand. */
function mrzZiffern(zeile: string): string {
  return zeile.replace(/[OILSBZG]/g, (buchstabe) => ALS_ZIFFER[buchstabe] ?? buchstabe);
}
