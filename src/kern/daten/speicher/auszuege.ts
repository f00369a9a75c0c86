import { eingefroren } from '../../regeln/klon.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import { Abbild, type Ablage } from './abbild.ts';
import { vorratsthema } from './marken.ts';
import { AUSGEZOGENE_DOKUMENTE } from './schema.ts';
import type { Speicher } from './speicher.ts';

/** The stores whose records are too large, or too many, to be read for a list. */
export type Ausgezogen = 'reisechecks' | 'einstellungen';

/** Nothing for a record that the list doesn't show. */
export type Auszug<T extends Ausgezogen, D> = (satz: SatzVon<T>) => D | null;

/** What a list shows of each record of a store. */
export function auszugsAbbild<T extends Ausgezogen, D extends Satz>(
  speicher: Speicher,
  ablage: Ablage,
  tabelle: T,
  name: string,
  ausziehen: Auszug<T, D>,
): Abbild<D, T> {
  return new Abbild(speicher, ablage, {
    tabelle,
    anfang: anfangVon(tabelle),
    thema: vorratsthema(tabelle),
    name,
    abschriftAb: 0,
    idVon: ({ id }) => id,
    machen: async (saetze, uebrige) => eingefroren([...uebrige, ...ausgezogen(saetze, ausziehen)]),
  });
}

/** With what the identifiers of the records begin that are looked at. */
export function anfangVon(tabelle: Ausgezogen): string {
  return tabelle === 'einstellungen' ? AUSGEZOGENE_DOKUMENTE : '';
}

export function ausgezogen<S, D>(saetze: readonly S[], ausziehen: (satz: S) => D | null): D[] {
  return saetze.map(ausziehen).filter((auszug) => auszug !== null);
}
