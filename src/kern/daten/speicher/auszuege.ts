import { eingefroren } from '../../regeln/klon.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import { Abbild, type Ablage } from './abbild.ts';
import { vorratsthema } from './marken.ts';
import type { Speicher } from './speicher.ts';

/** The stores whose records are too large to be read for a list. */
export type Ausgezogen = 'reisechecks';

/** What a list shows of each record of a store. */
export function auszugsAbbild<D extends Satz>(
  speicher: Speicher,
  ablage: Ablage,
  tabelle: Ausgezogen,
  name: string,
  ausziehen: (satz: SatzVon<Ausgezogen>) => D,
): Abbild<D, Ausgezogen> {
  return new Abbild(speicher, ablage, {
    tabelle,
    thema: vorratsthema(tabelle),
    name,
    abschriftAb: 1,
    idVon: ({ id }) => id,
    machen: async (saetze, uebrige) => eingefroren([...uebrige, ...saetze.map(ausziehen)]),
  });
}
