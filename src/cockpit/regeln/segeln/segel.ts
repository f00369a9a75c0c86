/** Which sails stand, and for how many hours each has stood. Nothing of it is stored. */

import { gemerkt } from '../../../kern/regeln/gemerkt.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { MINUTE_MS, STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import type { Platz } from '../../../komponenten/regeln/komponente.ts';
import { merkmalVon } from '../../../komponenten/regeln/komponenten/merkmale.ts';
import { type Auszug, liegtNach } from '../../../logbuch/regeln/auszug.ts';

export interface Segel {
  readonly id: string;
  readonly name: string;
  readonly stufen: readonly string[];
}

export interface Segelereignis {
  readonly ms: number;
  readonly wirkung: string;
  readonly segelIds: readonly string[];
  readonly reffstufe?: string | null;
}

export interface Segelzustand {
  readonly zustand: 'gesetzt' | 'gerefft' | 'geborgen';
  /** Since when it is up, reefed or not. */
  readonly seitMs: number | null;
  readonly reffstufe: string | null;
  /** Without the time since `seitMs`. */
  readonly stunden: number;
}

/** By the identifier of the sail; one that no event names is absent. */
export type Segelstand = Readonly<Record<string, Segelzustand>>;

/** What each sail does now. */
export type Segellage = Readonly<
  Record<string, Pick<Segelzustand, 'reffstufe'> & { zustand: string }>
>;

/** Its last event may stand in a logbook that has not been read yet. */
const OFFEN = { zustand: '…', reffstufe: null };

export const GANZ_OFFEN = 'ganz offen';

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

export function segelereignisse(auszuege: readonly Auszug[]): Segelereignis[] {
  return auszuege.flatMap(einerReise);
}

/** A sail that is shaken out only in part stays reefed. */
const einerReise = gemerkt(({ segel }: Auszug): Segelereignis[] =>
  segel.map(({ ms, segelWirkung, segelIds, reffstufe }) => {
    const teilweise = segelWirkung === 'gesetzt' && reffstufe && reffstufe !== GANZ_OFFEN;
    const wirkung = teilweise ? 'gerefft' : segelWirkung;
    return { ms, wirkung, segelIds, reffstufe };
  }),
);

export function segelStand(eintraege: readonly Segelereignis[]): Segelstand {
  const stand = new Map<string, Segelzustand>();
  for (const ereignis of eintraege.toSorted((a, b) => a.ms - b.ms)) {
    for (const id of ereignis.segelIds) stand.set(id, zustandNach(stand.get(id), ereignis));
  }
  return Object.fromEntries(
    [...stand].map(([id, segel]) => [id, { ...segel, stunden: runden(segel.stunden, 2) }]),
  );
}

/** From some digests alone: nothing in the others, if there are any, lies after the day `bis`. */
export function segelLage(
  segelIds: readonly string[],
  auszuege: readonly Auszug[],
  bis: string | null,
): Segellage {
  const eintraege = segelereignisse(auszuege);
  const sicher = (id: string) =>
    bis === null ||
    eintraege.some(
      ({ ms, segelIds: genannte }) =>
        genannte.includes(id) && liegtNach(Math.floor(ms / MINUTE_MS), bis),
    );
  const offene = segelIds.filter((id) => !sicher(id)).map((id) => [id, OFFEN]);
  return { ...segelStand(eintraege), ...Object.fromEntries(offene) };
}

export function istBekannt(lage: Segellage): boolean {
  return !Object.values(lage).includes(OFFEN);
}

export function zustandText(segel?: Segellage[string] | null): string {
  if (segel?.zustand === 'gerefft' && segel.reffstufe) return `gerefft (${segel.reffstufe})`;
  return segel?.zustand ?? 'geborgen';
}

/** With the time that the sail has been up until then. */
export function stundenBis(segel: Segelzustand | null | undefined, ms: number): number {
  return (segel?.stunden ?? 0) + Math.max(0, ms - (segel?.seitMs ?? ms)) / STUNDE_MS;
}

function zustandNach(bisher: Segelzustand | undefined, ereignis: Segelereignis): Segelzustand {
  const { ms, wirkung, reffstufe = null } = ereignis;
  if (wirkung === 'geborgen') {
    return { zustand: wirkung, seitMs: null, reffstufe: null, stunden: stundenBis(bisher, ms) };
  }
  const gerefft = wirkung === 'gerefft';
  return {
    zustand: gerefft ? 'gerefft' : 'gesetzt',
    seitMs: bisher?.seitMs ?? ms,
    reffstufe: gerefft ? reffstufe : null,
    stunden: bisher?.stunden ?? 0,
  };
}
