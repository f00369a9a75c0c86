import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheNamen } from '../../../kern/regeln/sortierung.ts';
import {
  ausgebautBis,
  istAusgebaut,
  type Komponente,
  type Komponentenstand,
} from '../komponente.ts';
import { artIndex } from './arten.ts';

/** Walks through the tree end here, whatever a damaged file has made of it. */
export const MAX_STUFEN = 50;
const MAX_UNTERKOMPONENTEN = 5000;

export function istAusgeblendet(komponente: Komponente | null | undefined): boolean {
  return Boolean(komponente?.ausgeblendet);
}

/** The hidden components and everything below them. */
export function verdecktIds(liste: readonly Komponentenstand[]): Set<string> {
  return mitAllemDarunter(liste, ({ komponente }) => istAusgeblendet(komponente));
}

/**
 * What the vehicle no longer has on that day: hidden or removed, with everything below. Whatever hangs
 * on it (a deadline, the consumer of a tank, a short name) counts no longer.
 */
export function ausserDienstIds(liste: readonly Komponentenstand[], heute: string): Set<string> {
  return mitAllemDarunter(
    liste,
    (stand) => istAusgeblendet(stand.komponente) || ausgebautBis(stand, heute),
  );
}

function mitAllemDarunter(
  liste: readonly Komponentenstand[],
  trifftZu: (stand: Komponentenstand) => boolean,
): Set<string> {
  const wegZu = wege(liste);
  const betroffen = (id: string) => wegZu(id).slice(-MAX_STUFEN).some(trifftZu);
  return new Set(liste.map(({ komponente }) => komponente.id).filter(betroffen));
}

/** Neither hidden nor covered. Removed components are still among them. */
export function aktive<K extends Komponentenstand>(liste: readonly K[]): K[] {
  const verdeckt = verdecktIds(liste);
  return liste.filter(({ komponente }) => !verdeckt.has(komponente.id));
}

/** Active and without a date of removal. */
export function eingebaute<K extends Komponentenstand>(liste: readonly K[]): K[] {
  return aktive(liste).filter((stand) => !istAusgebaut(stand));
}

/** The identifier, then those of everything below it, level by level. */
export function mitUnterkomponenten(liste: readonly Komponentenstand[], id: string): string[] {
  const kinder = kinderJeKomponente(liste);
  const ids = new Set([id]);
  for (const oben of ids) {
    if (ids.size >= MAX_UNTERKOMPONENTEN) break;
    for (const { komponente } of kinder.get(oben) ?? []) ids.add(komponente.id);
  }
  return [...ids];
}

/** The parts directly under each component; the main components stand under null. */
export function kinderJeKomponente<K extends Komponentenstand>(
  liste: readonly K[],
): Map<string | null, K[]> {
  return gruppiere(liste, ({ komponente }) => komponente.parentId || null);
}

/** Gives for any identifier the way from its main component down to the component itself. */
export function wege<K extends Komponentenstand>(liste: readonly K[]): (id: string) => K[] {
  const jeId = new Map(liste.map((stand) => [stand.komponente.id, stand]));
  return (id) => {
    const weg = new Set<K>();
    let stand = jeId.get(id);
    while (stand && !weg.has(stand)) {
      weg.add(stand);
      stand = jeId.get(stand.komponente.parentId ?? '');
    }
    return [...weg].reverse();
  };
}

/** Main components of different kinds by kind, everything else by name. */
export function sortiert<K extends Komponentenstand>(liste: readonly K[]): K[] {
  return liste.toSorted((a, b) => {
    const teile = a.komponente.parentId || b.komponente.parentId;
    const nachArt = teile ? 0 : artIndex(a.komponente.art) - artIndex(b.komponente.art);
    return nachArt || vergleicheNamen(nameVon(a), nameVon(b));
  });
}
