// What can be done with a tank. These actions share only the word with the cases of the workshop.

import { klon } from '../../../kern/regeln/klon.ts';
import { gleichText } from '../../../kern/regeln/sortierung.ts';
import { nurText } from '../../../kern/regeln/werte.ts';
import {
  type Gespeichert,
  type Listendokument,
  type Listeneintrag,
  listenDok,
} from '../offeneListe.ts';
import { nurTexte } from '../texte.ts';
import { istStrom, istWasserStoff } from '../versorgung/stoffe.ts';

/**
 * The same key stands as a literal in `Dokumente` below; the two have to change together, or the
 * document's type no longer belongs to the id it is read with.
 */
export const VORGAENGE_DOK = 'vorgaenge';

/** The level rises, the level falls, or a new bottle comes. */
export const VORGANG_ARTEN = ['auf', 'leer', 'flasche'] as const;
/**
 * Derived from the list, so a kind added there widens this union at once.
 */
export type Vorgangsart = (typeof VORGANG_ARTEN)[number];

export type Versorgungsvorgang = {
  readonly id: string;
  readonly name: string;
  readonly art: Vorgangsart;
  /** `brennstoff` is everything but electricity and water. */
  readonly stoffe: 'brennstoff' | readonly string[];
  readonly kostenart: string;
};

export type VorgaengeDokument = Listendokument<Versorgungsvorgang>;

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    vorgaenge: VorgaengeDokument;
  }
}

/** A tank as a choice offers it. */
export interface Tankwahl {
  readonly id: string;
  readonly name: string;
  readonly stoff: string;
  readonly dichte: number | null;
}

// biome-ignore format: a table
export const VORGANG_VORLAGE: readonly Versorgungsvorgang[] = [
  { id: 'tanken', name: 'Treibstoff/Brennstoff tanken', art: 'auf', stoffe: 'brennstoff', kostenart: 'treibstoff' },
  { id: 'gasflasche', name: 'Gasflasche tauschen', art: 'flasche', stoffe: ['Gas (Flüssiggas)'], kostenart: 'treibstoff' },
  { id: 'frischwasser', name: 'Frischwasser auffüllen', art: 'auf', stoffe: ['Frischwasser'], kostenart: 'wasser' },
  { id: 'grauwasser', name: 'Grauwasser entleeren', art: 'leer', stoffe: ['Grauwasser'], kostenart: 'gebuehren' },
  { id: 'schwarzwasser', name: 'Schwarzwasser (Fäkalien) entleeren', art: 'leer', stoffe: ['Schwarzwasser (Fäkalien)'], kostenart: 'gebuehren' },
  { id: 'chemietoilette', name: 'Chemietoilette entleeren', art: 'leer', stoffe: ['Chemietoilette'], kostenart: 'gebuehren' },
];

/**
 * The fixed actions come first and the stored ones follow. Hidden actions stay in the result and
 * only carry the flag `ausgeblendet`, so a caller that offers choices has to filter them.
 */
export function vorgangListeBauen(
  dok: Gespeichert<VorgaengeDokument>,
): Listeneintrag<Versorgungsvorgang>[] {
  const { eigene, ausgeblendet } = listenDok(dok, VORGAENGE_DOK);
  // Entries without a usable name drop out before the positions are counted.
  const benannte = eigene.filter(({ name }) => nurText(name));
  // `eigen` comes from the position alone: with six fixed actions, indexes 0 to 5 give false and
  // the first stored one, at index 6, gives true. Putting stored entries in front would mark the
  // wrong ones.
  return [...klon(VORGANG_VORLAGE), ...benannte].map((vorgang, i) => ({
    ...vorgang,
    eigen: i >= VORGANG_VORLAGE.length,
    ausgeblendet: ausgeblendet.includes(vorgang.id),
  }));
}

/**
 * `brennstoff` works by exclusion, a list of substances by inclusion. The predicate matters only
 * for the first; with a list it is never called.
 */
export function vorgangStoffPasst(
  vorgang: Versorgungsvorgang | null | undefined,
  stoff: unknown,
  istWasserOderStrom = keinBrennstoff,
): boolean {
  const name = nurText(stoff);
  // A tank whose substance is not named counts as fuel, and the predicate is not asked about it.
  if (vorgang?.stoffe === 'brennstoff') return !name || !istWasserOderStrom(name);
  // A missing action has no substances, so `nurTexte` gives an empty list and the answer is false.
  return nurTexte(vorgang?.stoffe).some((passend) => gleichText(passend, name));
}

/**
 * The tanks keep their order and their full type `T`, so callers get back whatever else they hold.
 */
export function tanksFuerVorgang<T extends { readonly stoff: string | null }>(
  vorgang: Versorgungsvorgang | null | undefined,
  tanks: readonly T[],
  istWasserOderStrom = keinBrennstoff,
): T[] {
  return tanks.filter(({ stoff }) => vorgangStoffPasst(vorgang, stoff, istWasserOderStrom));
}

/** The actions that fit at least one of the tanks. */
export function vorgangAngebot<V extends Versorgungsvorgang>(
  vorgaenge: readonly V[],
  tanks: readonly { readonly stoff: string | null }[],
  istWasserOderStrom = keinBrennstoff,
): V[] {
  // With no tanks nothing is offered, not even refuelling. The type `V` keeps extra fields such as
  // `eigen` and `ausgeblendet`; a hidden action passes here like the others.
  return vorgaenge.filter((v) => tanksFuerVorgang(v, tanks, istWasserOderStrom).length > 0);
}

/**
 * The default for the three functions above; a caller that passes its own predicate replaces this
 * test entirely instead of adding to it.
 */
function keinBrennstoff(stoff: string): boolean {
  return istStrom(stoff) || istWasserStoff(stoff);
}
