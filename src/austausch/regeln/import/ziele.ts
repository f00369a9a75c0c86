import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { ART_ZIEL, type Spaltenziel } from '../austausch/spaltenziel.ts';
import { feldLabel } from '../tabellen.ts';

/** What a column can become; the name and the kind are no fields of a kind. */
export interface Importziel extends Spaltenziel {
  readonly feld?: Feld;
}

const NAME: Importziel = { key: 'bezeichnung', label: 'Bezeichnung' };
const ART: Importziel = { key: ART_ZIEL, label: 'Fahrzeugart' };

/** Their values are lists, which no single cell holds. */
const LISTEN: readonly Feld['typ'][] = ['fahrzeuge', 'mehrfach'];

/** The targets for one kind or, where a column tells the kind, for all that can be chosen. */
export function importziele(artId: string | null | undefined): Importziel[] {
  const arten = artId ? [artId] : Fahrzeugarten.alle().map(({ id }) => id);
  const ziele = new Map<string, Importziel>();
  for (const feld of arten.flatMap(Fahrzeugarten.felder)) {
    if (ziele.has(feld.key) || LISTEN.includes(feld.typ)) continue;
    ziele.set(feld.key, { key: feld.key, label: feldLabel(feld), feld });
  }
  return [NAME, ...(artId ? [] : [ART]), ...ziele.values()];
}

export function zielnamen(keys: Iterable<string>): string[] {
  const ziele = importziele(null);
  return Array.from(keys, (key) => ziele.find((ziel) => ziel.key === key)?.label ?? key);
}
