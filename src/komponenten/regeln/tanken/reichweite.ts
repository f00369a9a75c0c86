import { istPositiv } from '../../../kern/regeln/zahl.ts';
import { runde } from '../zahlen.ts';
import type { Reichweite, Tankverbrauch } from './tankwerte.ts';

/** How far a level reaches, in every unit that the consumption is known in, unless it is that of several tanks. */
export function reichweite(
  stand: number | null | undefined,
  v: Tankverbrauch | null | undefined,
): Reichweite[] | null {
  if (!v || v.auchAus || !istPositiv(stand)) return null;
  const mit = (liter: number | undefined, name: string, einheit: string, stellen: number) =>
    istPositiv(liter) ? [{ name, wert: runde(stand / liter, stellen), einheit }] : [];
  const wer = v.summe ? 'alle Verbraucher zusammen' : v.einzeln[0]?.name || 'Verbraucher';
  const liste = [
    ...v.einzeln.flatMap(({ lProStunde, name }) => mit(lProStunde, name, 'Betriebsstunden', 1)),
    ...mit(v.lProKm, 'Entfernung', 'km', 0),
    ...mit(v.lProSm, 'Entfernung', 'sm', 0),
    ...mit(v.lProTag, wer, 'Tage', 1),
  ];
  return liste.length > 0 ? liste : null;
}
