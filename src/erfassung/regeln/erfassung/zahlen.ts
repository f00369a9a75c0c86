/** Numbers as papers print them. */

import { istPositiv, istZahl } from '../../../kern/regeln/zahl.ts';

/** The first number of a text, with a decimal point. */
export function zahlText(text: unknown): string {
  return /\d+(?:[.,]\d+)?/.exec(String(text ?? ''))?.[0].replace(',', '.') ?? '';
}

export function meterWert(text: unknown): number | null {
  const wert = Number(zahlText(text));
  return istPositiv(wert) ? wert : null;
}

/** All amounts with two decimals, such as 1.234,56 or 12.50 or, from Switzerland, 1'274.00. */
export function betragZahl(text: unknown): number[] | null {
  const treffer = String(text ?? '').match(
    /(?<![\d.,])\d{1,3}(?:[. '’]\d{3})*,\d{2}(?!\.?\d)|(?<![\d.,])\d{1,3}(?:[, '’]\d{3})*\.\d{2}(?!\.?\d)|\d+[.,]\d{2}(?!\.?\d)/g,
  );
  const betraege = (treffer ?? [])
    .map((betrag) => Number(`${betrag.slice(0, -3).replace(/\D/g, '')}.${betrag.slice(-2)}`))
    .filter(istZahl);
  return betraege.length ? betraege : null;
}
