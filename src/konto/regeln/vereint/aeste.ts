/**
 * The history of an object as a family: each entry names the one that it follows. Devices that go on with
 * an object apart from each other make branches, and an entry that follows several branches joins them.
 */
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';

/** Some branches since they parted. */
export interface Zweige {
  /** The newest entry that all of them go back to, with each entry that one of them has since. */
  readonly gabelung: Eintrag | null;
  /** In the order in which they were made. Whatever a clock said, none comes before one that it follows. */
  readonly danach: readonly Eintrag[];
}

/** The last entry of each branch: those that no other one follows. */
export function astenden(eintraege: readonly Eintrag[]): Eintrag[] {
  const gefolgte = new Set(eintraege.flatMap(vorgaenger));
  return eintraege.filter(({ id }) => !gefolgte.has(id)).sort(nachEntstehung);
}

/** The entries that this one has joined, as far as they are there. */
export function quellen(eintraege: readonly Eintrag[], { vereint }: Eintrag): Eintrag[] {
  return eintraege.filter(({ id }) => vereint?.includes(id)).sort(nachEntstehung);
}

export function seitGabelung(eintraege: readonly Eintrag[], enden: readonly Eintrag[]): Zweige {
  const nachId = new Map(eintraege.map((eintrag) => [eintrag.id, eintrag]));
  const staemme = enden.map((ende) => stammVon(nachId, ende));
  const alle = new Set(staemme.flatMap((stamm) => [...stamm]));
  const gemeinsame = [...alle].filter((eintrag) => staemme.every((stamm) => stamm.has(eintrag)));
  for (const gabelung of gemeinsame.sort((a, b) => b.nr - a.nr)) {
    const davor = stammVon(nachId, gabelung);
    const danach = inFolge([...alle].filter((eintrag) => !davor.has(eintrag)));
    if (folgenAlle(danach, gabelung)) return { gabelung, danach };
  }
  return { gabelung: null, danach: inFolge(alle) };
}

/**
 * What was joined before and goes on beside that has more than one way back. An older change of the other
 * branch would then come after the newer one that the fork already has.
 */
function folgenAlle(danach: readonly Eintrag[], gabelung: Eintrag): boolean {
  const folgende = new Set([gabelung.id]);
  return danach.every((eintrag) => {
    const folgt = vorgaenger(eintrag).some((id) => folgende.has(id));
    if (folgt) folgende.add(eintrag.id);
    return folgt;
  });
}

/** An entry with all that it goes back to. */
function stammVon(nachId: ReadonlyMap<string, Eintrag>, ende: Eintrag): Set<Eintrag> {
  const stamm = new Set([ende]);
  // A set goes on with what is added while it is walked through.
  for (const eintrag of stamm) {
    for (const id of vorgaenger(eintrag)) {
      const vorheriger = nachId.get(id);
      if (vorheriger) stamm.add(vorheriger);
    }
  }
  return stamm;
}

function inFolge(eintraege: Iterable<Eintrag>): Eintrag[] {
  const offene = new Map([...eintraege].sort(nachEntstehung).map((e) => [e.id, e]));
  const folge: Eintrag[] = [];
  while (offene.size > 0) {
    const freie = [...offene.values()].find((e) => !vorgaenger(e).some((id) => offene.has(id)));
    if (!freie) throw new Error('Diese Einträge folgen im Kreis aufeinander.');
    offene.delete(freie.id);
    folge.push(freie);
  }
  return folge;
}

function vorgaenger({ korrekturZu, vereint = [] }: Eintrag): string[] {
  return [korrekturZu, ...vereint].filter((id) => typeof id === 'string');
}

function nachEntstehung(a: Eintrag, b: Eintrag): number {
  return vergleicheTexte(a.erstelltAm, b.erstelltAm) || a.nr - b.nr || vergleicheTexte(a.id, b.id);
}
