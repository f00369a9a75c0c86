import { zeichen } from './schrift.ts';

/** What callers may hand over to be printed: missing values count as empty text. */
export type Druckwert = string | number | null | undefined;

/**
 * Composed, since file names from some systems hold ü as u and dots, which the fonts lack. They
 * also lack the letters that stand for two, as in „Ĳsselmeer“.
 */
export function alsText(wert: Druckwert): string {
  return String(wert ?? '')
    .normalize('NFC')
    .replace(/[Ĳĳŉ]/g, (paar) => paar.normalize('NFKC').replace('ʼ', '’'));
}

/** Measures a text in points. */
export function breite(text: Druckwert, groesse: number, fett = false): number {
  return inPunkten(tausendstel(alsText(text), fett), groesse);
}

/** Measures a text in thousandths of the font size: whole numbers, so sums of parts are exact. */
export function tausendstel(text: string, fett: boolean): number {
  let summe = 0;
  for (let i = 0; i < text.length; i++) summe += zeichen(text.charCodeAt(i), fett).breite;
  return summe;
}

export function inPunkten(laenge: number, groesse: number): number {
  return (laenge * groesse) / 1000;
}

/** Writes a text as it stands between the parentheses of a PDF string: Windows-1252 in plain ASCII. */
export function kodiert(text: Druckwert): string {
  return alsText(text)
    .replace(/[\r\n\t]+/g, ' ')
    .replace(/[()\\]|[^ -~]/g, (c) => maskiert(zeichen(c.charCodeAt(0), false).byte));
}

function maskiert(byte: number): string {
  if (byte > 126) return `\\${byte.toString(8)}`;
  const buchstabe = String.fromCharCode(byte);
  return '()\\'.includes(buchstabe) ? `\\${buchstabe}` : buchstabe;
}
