/**
 * The history of a case as a family: each entry names the ones that it follows. Devices that go on with
 * a case apart from each other make branches, and an entry that follows several branches joins them.
 */
import { vergleicheTexte } from '../../../../kern/regeln/sortierung.ts';
import { neuester, type VerlaufEintrag } from '../../../../kern/regeln/verlauf.ts';

export interface Fallentrag extends VerlaufEintrag {
  /** The ends of the branches that it joins. */
  readonly vereint?: readonly string[];
}

/** The last entry of each branch: those that no other one follows. */
export function astenden(eintraege: readonly Fallentrag[]): Fallentrag[] {
  const gefolgte = new Set(eintraege.flatMap(vorgaenger));
  return eintraege.filter(({ id }) => !gefolgte.has(id)).sort(nachEntstehung);
}

/** The entries that this one has joined, as far as they are there. */
export function quellen(eintraege: readonly Fallentrag[], { vereint }: Fallentrag): Fallentrag[] {
  return eintraege.filter(({ id }) => vereint?.includes(id)).sort(nachEntstehung);
}

/** The newest entry that all of these go back to. */
export function gabelung(
  eintraege: readonly Fallentrag[],
  enden: readonly Fallentrag[],
): Fallentrag | null {
  const nachId = new Map(eintraege.map((eintrag) => [eintrag.id, eintrag]));
  const staemme = enden.map((ende) => {
    const stamm = new Set([ende]);
    // A set goes on with what is added while it is walked through.
    for (const eintrag of stamm) {
      for (const id of vorgaenger(eintrag)) {
        const vorheriger = nachId.get(id);
        if (vorheriger) stamm.add(vorheriger);
      }
    }
    return stamm;
  });
  return neuester(eintraege.filter((eintrag) => staemme.every((stamm) => stamm.has(eintrag))));
}

function vorgaenger({ korrekturZu, vereint = [] }: Fallentrag): string[] {
  return [korrekturZu, ...vereint].filter((id) => typeof id === 'string');
}

function nachEntstehung(a: Fallentrag, b: Fallentrag): number {
  return vergleicheTexte(a.erstelltAm, b.erstelltAm) || a.nr - b.nr;
}
