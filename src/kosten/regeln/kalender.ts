/** Days and months as whole numbers, taken from the text of a date: no time zone shifts them. */
import { istDatum, TAG_MS } from '../../kern/regeln/zeit.ts';

/** Days since 1970 of the date that a text begins with; without one NaN, which no comparison holds. */
export function tagNr(text: unknown): number {
  const datum = String(text ?? '').slice(0, 10);
  return istDatum(datum) ? Date.parse(datum) / TAG_MS : Number.NaN;
}

export function monatNr(text: unknown): number {
  const [, jahr, monat] = /^(\d{4})-(\d{2})/.exec(String(text ?? '')) ?? [];
  return Number(jahr) * 12 + Number(monat) - 1;
}

export function jahrAus(text: unknown): number {
  return Math.floor(monatNr(text) / 12);
}

/** The first and the last day of a period that lie in a year; without any the last comes first. */
export function imJahrBeschnitten(von: number, bis: number, jahr: number): [number, number] {
  return [
    Math.max(von, Date.UTC(jahr, 0, 1) / TAG_MS),
    Math.min(bis, Date.UTC(jahr, 11, 31) / TAG_MS),
  ];
}

export function jahrGueltig(jahr: unknown): jahr is number {
  return typeof jahr === 'number' && Number.isInteger(jahr) && jahr >= 1900 && jahr <= 2200;
}
