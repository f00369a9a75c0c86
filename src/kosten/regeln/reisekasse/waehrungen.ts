import { labelVon, type Wahl } from '../../../kern/regeln/feld.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { betragAus, runde } from '../geld.ts';

/** Those that are offered; every other code of three letters is accepted too. */
export const WAEHRUNGEN: readonly Wahl[] = Object.entries({
  EUR: 'Euro',
  NOK: 'Norwegische Krone',
  SEK: 'Schwedische Krone',
  DKK: 'Dänische Krone',
  ISK: 'Isländische Krone',
  CHF: 'Schweizer Franken',
  GBP: 'Britisches Pfund',
  PLN: 'Polnischer Zloty',
  CZK: 'Tschechische Krone',
  HUF: 'Ungarischer Forint',
  RON: 'Rumänischer Leu',
  TRY: 'Türkische Lira',
  USD: 'US-Dollar',
}).map(([wert, name]) => ({ wert, label: `${name} (${wert})` }));

export const KEINE_WAEHRUNG =
  'Bitte ein Währungskürzel mit drei Buchstaben eingeben, zum Beispiel NOK.';

export interface Kurs {
  readonly euroProEinheit: number;
  readonly einheitenProEuro: number;
}

export function waehrungNormal(text: unknown): string | null {
  const code = alsText(text).toUpperCase();
  return /^[A-Z]{3}$/.test(code) ? code : null;
}

/** The offered currencies, and after them those of the given codes that are not among them. */
export function waehrungenMit(codes: readonly unknown[]): Wahl[] {
  const alle = new Set([...WAEHRUNGEN.map(({ wert }) => wert), ...codes.map(waehrungNormal)]);
  return [...alle].flatMap((wert) => (wert ? [{ wert, label: waehrungLabel(wert) }] : []));
}

export function waehrungLabel(code: string | null | undefined): string {
  return labelVon(WAEHRUNGEN, code) ?? code ?? '';
}

/** Never less than a cent: an amount of 0 would drop out of every evaluation. */
export function euroAus(betrag: unknown, kurs: Kurs | null | undefined): number | null {
  if (!kurs || !(kurs.euroProEinheit > 0)) return null;
  return Math.max(0.01, runde(betragAus(betrag) * kurs.euroProEinheit));
}

export function kursText(code: string, kurs: Kurs | null | undefined): string | null {
  if (!kurs || code === 'EUR') return null;
  const { einheitenProEuro } = kurs;
  return `1 € = ${zahlText(einheitenProEuro, einheitenProEuro >= 100 ? 1 : 2)} ${code}`;
}

/** A number with a fixed count of decimals, such as 1.150,00. */
export function zahlText(zahl: number, stellen = 2): string {
  return zahl
    .toFixed(stellen)
    .replace('.', ',')
    .replace(/\d+/, (ganze) => ganze.replace(/\B(?=(\d{3})+$)/g, '.'));
}
