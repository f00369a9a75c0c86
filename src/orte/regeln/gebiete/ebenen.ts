import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { labelVon } from '../../../kern/regeln/feld.ts';
import { einzeilig } from '../../../kern/regeln/werte.ts';

export type Ebene = 'land' | 'region' | 'kreis' | 'revier' | 'ort';

/** The levels from the top. An area that the user made by hand has none. */
export const EBENEN: readonly { readonly wert: Ebene; readonly label: string }[] = [
  { wert: 'land', label: 'Land' },
  { wert: 'region', label: 'Region (zum Beispiel Bundesland)' },
  { wert: 'kreis', label: 'Kreis oder Département' },
  { wert: 'revier', label: 'Revier (Binnenwasserstraße)' },
  { wert: 'ort', label: 'Ort (eigene Regeln)' },
];

export const EBENEN_JE_WELT: Readonly<Record<Welt, readonly Ebene[]>> = {
  land: ['land', 'region', 'kreis', 'ort'],
  wasser: ['land', 'revier', 'ort'],
  luft: ['land'],
};

export function ebeneLabel(wert: unknown): string | null {
  return labelVon(EBENEN, wert);
}

export function ebenenFuer(welt: string | null | undefined): Ebene[] {
  return [...EBENEN_JE_WELT[welt === 'wasser' || welt === 'luft' ? welt : 'land']];
}

/** The levels that vehicles of these worlds need; without a vehicle, all. */
export function ebenenFuerKonto(welten: readonly string[]): Ebene[] {
  const gebraucht = welten.flatMap(ebenenFuer);
  return EBENEN.map(({ wert }) => wert).filter(
    (ebene) => welten.length === 0 || gebraucht.includes(ebene),
  );
}

export function normal(text: unknown): string {
  return einzeilig(text).toLowerCase();
}

/** What finds an area again, also after the user gave it another name. */
export function schluessel(
  elternSchluessel: string | null | undefined,
  ebene: Ebene,
  name: string,
  code?: string | null,
): string {
  if (ebene === 'land') return `land:${normal(code || name)}`;
  return `${elternSchluessel ?? ''}/${ebene}:${normal(name)}`;
}
