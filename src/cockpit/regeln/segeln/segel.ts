/** Which sails stand, and for how many hours each has stood. Nothing of it is stored. */

import { runden } from '../../../kern/regeln/zahl.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import type { Platz } from '../../../komponenten/regeln/komponente.ts';
import { merkmalVon } from '../../../komponenten/regeln/komponenten/merkmale.ts';
import { type Auszug, liegtNach } from '../../../logbuch/regeln/auszug.ts';
import {
  entscheidet,
  type Segelereignis,
  type Segelstand,
  type Segelzustand,
  segelNach,
  UNGENANNTE,
} from './ereignis.ts';

export interface Segel {
  readonly id: string;
  readonly name: string;
  readonly stufen: readonly string[];
}

/** What each sail does now. */
export type Segellage = Readonly<
  Record<string, Pick<Segelzustand, 'reffstufe'> & { zustand: string }>
>;

/** Its last event may stand in a logbook that has not been read yet. */
const OFFEN = { zustand: '…', reffstufe: null };

export function istSegel({ art, parentId }: Platz): boolean {
  return art === 'segel' && !parentId;
}

export function reffstufen(merkmale?: unknown): string[] {
  const wertVon = (name: string) => merkmalVon({ merkmale }, name)?.wert ?? '';
  const gezaehlt = (length: number) => Array.from({ length }, (_, i) => `${i + 1}. Reff`);
  const stufen = wertVon('Reffstufen');
  if (/^\d$/.test(stufen)) return gezaehlt(Number(stufen));
  if (stufen) return stufen.split(/[,;]/).flatMap((stufe) => stufe.trim() || []);
  return /roll/i.test(wertVon('Reffart')) ? ['¾', '½', '¼'] : gezaehlt(3);
}

export function segelStand(eintraege: readonly Segelereignis[]): Segelstand {
  const stand = eintraege.toSorted((a, b) => a.ms - b.ms).reduce(segelNach, {});
  return Object.fromEntries(
    Object.entries(stand).map(([id, segel]) => [
      id,
      { ...segel, stunden: runden(segel.stunden, 2) },
    ]),
  );
}

/** From some digests alone: nothing in the others, if there are any, lies after the day `bis`. */
export function segelLage(
  segelIds: readonly string[],
  auszuege: readonly Auszug[],
  bis: string | null,
): Segellage {
  const eintraege = auszuege.flatMap(({ segel }) => segel);
  const sicher = (id: string) =>
    bis === null ||
    eintraege.some(
      (eines) => entscheidet(eines, id) && liegtNach(Math.floor(eines.ms / MINUTE_MS), bis),
    );
  const offene = segelIds.filter((id) => !sicher(id)).map((id) => [id, OFFEN]);
  return { ...segelStand(eintraege), ...Object.fromEntries(offene) };
}

export function istBekannt(lage: Segellage): boolean {
  return !Object.values(lage).includes(OFFEN);
}

/** Every sail of the boat as it is, and one that is up though nobody has said which. */
export function lageText(liste: readonly Segel[], lage: Segellage): string {
  const texte = liste.map(({ id, name }) => `${name} ${zustandText(lage[id])}`);
  const alleUnten = liste.every(({ id }) => zustandText(lage[id]) === 'geborgen');
  const ungenanntes = alleUnten && UNGENANNTE.some((id) => zustandText(lage[id]) !== 'geborgen');
  return [...texte, ...(ungenanntes ? ['ein nicht genanntes gesetzt'] : [])].join(', ');
}

export function zustandText(segel?: Segellage[string] | null): string {
  if (segel?.zustand === 'gerefft' && segel.reffstufe) return `gerefft (${segel.reffstufe})`;
  return segel?.zustand ?? 'geborgen';
}
