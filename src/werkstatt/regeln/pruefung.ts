import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type PruefOptionen, type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';

export const TEXT_ZUKUNFT = 'Das Datum liegt in der Zukunft.';

/** The values have their type only where `ok` is true. */
export interface Geprueft<W> {
  readonly ok: boolean;
  readonly werte: W;
  readonly fehler: Meldungen;
}

export function pruefeGegenHeute(
  felder: readonly Feld[],
  roh: Rohwerte | null | undefined,
  heute: string,
  optionen?: PruefOptionen,
): Pruefung {
  return pruefeWerte(felder, roh, Number(heute.slice(0, 4)), optionen);
}

/** Settles the day on which something happened: today unless it is given, and never later. */
export function datumBisHeute({ werte, fehler }: Pruefung, key: string, heute: string): string {
  const datum = String(werte[key] ?? heute);
  if (datum > heute) fehler[key] = TEXT_ZUKUNFT;
  werte[key] = datum;
  return datum;
}
