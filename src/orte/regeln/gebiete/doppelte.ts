// Devices that were used before they had one account made "Germany" each for itself. The older area
// stands for both: it becomes the parent of the other one, which no chain of areas knows otherwise.
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { type Gebietstand, standVon } from '../saetze.ts';
import { normal } from './ebenen.ts';

/** Which area stands for another one, by the identifier of that one. */
export function vertreter(liste: readonly Gebietstand[]): ReadonlyMap<unknown, string> {
  const aelteste = new Map<string, string>();
  for (const gebiet of liste.toSorted((a, b) => vergleicheTexte(alter(a), alter(b)))) {
    const merkmal = merkmalVon(gebiet);
    if (merkmal && !aelteste.has(merkmal)) aelteste.set(merkmal, gebiet.objekt.id);
  }
  const naechster = (gebiet: Gebietstand | null) =>
    gebiet && (aufgegangenIn(liste, gebiet) ?? aelteste.get(merkmalVon(gebiet) ?? ''));
  const paare = liste.flatMap((gebiet): [string, string][] => {
    const { id } = gebiet.objekt;
    let letzter = id;
    for (const besucht = new Set<string>(); !besucht.has(letzter); ) {
      besucht.add(letzter);
      letzter = naechster(standVon(liste, letzter)) ?? letzter;
    }
    return letzter === id ? [] : [[id, letzter]];
  });
  return new Map(paare);
}

/** Only such an area lies below one of its own level. */
export function aufgegangenIn(
  liste: readonly Gebietstand[],
  { objekt, aktuell: { werte } }: Gebietstand,
): string | null {
  const eltern = werte['elternId'] ? standVon(liste, werte['elternId']) : null;
  const gleiche = (eltern?.aktuell.werte['ebene'] ?? null) === (werte['ebene'] ?? null);
  return eltern && eltern.objekt.id !== objekt.id && gleiche ? eltern.objekt.id : null;
}

/** The key of a chain, or the name of an area made by hand, which no other such area may bear. */
function merkmalVon({ aktuell: { werte } }: Gebietstand): string | null {
  const { schluessel, ebene, elternId, bezeichnung } = werte;
  if (schluessel) return String(schluessel);
  return ebene || elternId ? null : `eigen:${normal(bezeichnung)}`;
}

function alter({ objekt }: Gebietstand): string {
  return `${objekt.erstelltAm} ${objekt.id}`;
}
