// Quantity and price of a tank event as they are typed, in the kit and in the change form alike.
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { alsText, istTafel } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import { geldRoh } from '../../../kosten/regeln/geld.ts';

const MAX_LITER = 100_000;

export type Mengeneinheit = 'l' | 'kg';

/** A number as it was typed, kept beside the litres that it stands for. */
export type Getippt = { wert: number; einheit: Mengeneinheit };

export function mengeneinheit(wert: unknown): Mengeneinheit {
  return wert === 'kg' ? 'kg' : 'l';
}

export function alsGetippt(wert: unknown): Getippt | null {
  if (!istTafel(wert)) return null;
  const zahl = zahlOderNull(wert['wert']);
  return zahl === null ? null : { wert: zahl, einheit: mengeneinheit(wert['einheit']) };
}

/** As in an amount of money, 1.200 is twelve hundred. */
export function mengeLesen(
  roh: unknown,
  einheit: Mengeneinheit,
  dichte: number | null,
): Ergebnis<{ menge: number; mengeEingabe: Getippt }> {
  const gelesen = Tanken.mengeLiter(geldRoh(roh), einheit, dichte);
  if (!gelesen.ok) return absage({ menge: gelesen.fehler });
  if (gelesen.liter > MAX_LITER) return absage({ menge: 'Die Menge ist zu groß.' });
  const wert = einheit === 'kg' ? (gelesen.kg ?? 0) : gelesen.liter;
  return { ok: true, menge: gelesen.liter, mengeEingabe: { wert, einheit } };
}

/** A price has three decimals, so unlike in money a point in it is a decimal point: 1.799. */
export function preisLesen(
  roh: unknown,
  einheit: Mengeneinheit,
  dichte: number | null,
): Ergebnis<{ literpreis: number; preisEingabe: Getippt }> {
  const wert = Tanken.zahl(alsText(roh).replace(/[\s€]/g, ''));
  if (wert === null || wert <= 0) {
    return absage({ literpreis: 'Bitte den Preis eingeben, zum Beispiel 1,799.' });
  }
  const literpreis = Tanken.preisJeLiter(wert, einheit, dichte);
  if (literpreis === null) {
    return absage({ literpreis: 'Für den Preis je kg braucht der Stoff eine Dichte.' });
  }
  return { ok: true, literpreis, preisEingabe: { wert, einheit } };
}
