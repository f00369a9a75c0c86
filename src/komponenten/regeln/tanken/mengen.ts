import { vergleichsform } from '../../../kern/regeln/sortierung.ts';
import { nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { istPositiv, istZahl, ohneTausenderpunkte } from '../../../kern/regeln/zahl.ts';
import { merkmalVon } from '../komponenten/merkmale.ts';
import { runde, text } from '../zahlen.ts';

/** Kilograms per litre. */
const MAX_DICHTE = 5;

export type Menge =
  | { ok: true; liter: number; kg: number | null; einheit: 'kg' | 'l' }
  | { ok: false; fehler: string };

/** A number, or a text such as 45,5 or 45.5. */
export function zahl(wert: unknown): number | null {
  if (istZahl(wert)) return wert;
  const ziffern = nurText(wert).replace(',', '.');
  return /^-?\d+(\.\d+)?$/.test(ziffern) ? Number(ziffern) : null;
}

/** A quantity as it was typed or stored, with or without thousands points. */
export function mengenzahl(wert: unknown): number | null {
  return zahl(ohneTausenderpunkte(wert));
}

/** What a tank holds, if its feature „Tankinhalt“ says so in litres. */
export function kapazitaet(werte: Rohwerte | null | undefined): number | null {
  const zeile = merkmalVon(werte, 'Tankinhalt');
  const liter = mengenzahl(zeile?.wert);
  const inLitern = ['', 'l', 'liter'].includes(vergleichsform(zeile?.einheit));
  return inLitern && istPositiv(liter) ? liter : null;
}

export function dichteGueltig(wert: unknown): number | null {
  const dichte = zahl(wert);
  return istPositiv(dichte) && dichte <= MAX_DICHTE ? dichte : null;
}

/** 0 is an amount here; whether it may be booked is the caller's matter. */
export function mengeLiter(wert: unknown, einheit: unknown, dichte: unknown): Menge {
  const menge = mengenzahl(wert);
  const kgJeLiter = dichteGueltig(dichte);
  if (menge === null || menge < 0) {
    return { ok: false, fehler: 'Bitte die Menge als Zahl eingeben, zum Beispiel 45,5.' };
  }
  if (einheit !== 'kg') {
    return { ok: true, liter: menge, kg: kgJeLiter && runde(menge * kgJeLiter, 3), einheit: 'l' };
  }
  if (kgJeLiter) return { ok: true, liter: runde(menge / kgJeLiter, 3), kg: menge, einheit };
  return {
    ok: false,
    fehler:
      'Für diesen Stoff ist keine Dichte eingetragen. Trage sie in der Stoffliste ein oder gib die Menge in Litern an.',
  };
}

export function preisJeLiter(wert: unknown, einheit: unknown, dichte: unknown): number | null {
  const preis = zahl(wert);
  if (preis === null || einheit !== 'kg') return preis;
  const kgJeLiter = dichteGueltig(dichte);
  return kgJeLiter && runde(preis * kgJeLiter, 6);
}

/** Such as „45 l (22,95 kg)“. */
export function mengeText(liter: number, dichte?: unknown): string {
  const kgJeLiter = dichteGueltig(dichte);
  return `${text(liter, 2)} l${kgJeLiter ? ` (${text(liter * kgJeLiter, 2)} kg)` : ''}`;
}
