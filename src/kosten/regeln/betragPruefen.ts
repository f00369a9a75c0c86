import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { geldRoh, runde } from './geld.ts';

interface Betragsregel {
  /** The message for an amount that is left out; without one it is optional. */
  readonly fehlt?: string;
  readonly zuKlein: string;
  readonly max?: number;
  readonly zuGross?: string;
}

/** A copy of the input in which the named values are read as money. */
export function mitGeld(roh: Rohwerte | null | undefined, ...keys: string[]): Rohwerte {
  return { ...roh, ...Object.fromEntries(keys.map((key) => [key, geldRoh(roh?.[key])])) };
}

/** Goes on where the general check took a number: at least a cent, not too large, rounded. */
export function betragPruefen({ werte, fehler }: Pruefung, key: string, regel: Betragsregel): void {
  if (fehler[key]) return;
  const betrag = werte[key];
  const meldung = typeof betrag === 'number' ? grenzmeldung(betrag, regel) : regel.fehlt;
  if (meldung) fehler[key] = meldung;
  else if (typeof betrag === 'number') werte[key] = runde(betrag);
}

function grenzmeldung(betrag: number, regel: Betragsregel): string | undefined {
  if (runde(betrag) <= 0) return regel.zuKlein;
  return betrag > (regel.max ?? Infinity) ? regel.zuGross : undefined;
}
