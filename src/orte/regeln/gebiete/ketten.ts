import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { type Gebietstand, standVon } from '../saetze.ts';
import { EBENEN, type Ebene, ebenenFuer } from './ebenen.ts';

/** Ends a path whose parent links form a loop. */
const MAX_PFAD = 10;

export interface Pfadglied {
  readonly id: string;
  readonly name: string;
  readonly ebene: Ebene | null;
}

/** An area as a hit of the place search names it; only a country has a code. */
export interface Kettenglied {
  readonly ebene: Ebene;
  readonly name: string;
  readonly code?: string | null;
}

export interface Reiseketten {
  readonly ketten: Pfadglied[][];
  /** Every area of the chains once. */
  readonly ids: string[];
  /** The names of the places whose area, or whose river area, is unclear. */
  readonly ohneGebiet: string[];
  readonly ohneRevier: string[];
}

export function gliedVon(gebiet: Gebietstand): Pfadglied {
  const ebene = EBENEN.find(({ wert }) => wert === gebiet.aktuell.werte['ebene'])?.wert ?? null;
  return { id: gebiet.objekt.id, name: nameVon(gebiet), ebene };
}

/** The areas from the top down to the given one, hidden ones included. */
export function pfad(liste: readonly Gebietstand[], id: unknown): Pfadglied[] {
  const glieder: Pfadglied[] = [];
  let gebiet = id ? standVon(liste, id) : null;
  while (gebiet && glieder.length < MAX_PFAD) {
    glieder.unshift(gliedVon(gebiet));
    const { elternId } = gebiet.aktuell.werte;
    gebiet = elternId ? standVon(liste, elternId) : null;
  }
  return glieder;
}

export function pfadText(kette: readonly { readonly name: string }[], trenner = ' › '): string {
  return kette.map(({ name }) => name).join(trenner);
}

/** The country at the top of a path; a place that is not checked has none. */
export function landVon(glieder: readonly Pfadglied[]): Pfadglied | null {
  return glieder[0]?.ebene === 'land' ? glieder[0] : null;
}

/** The area that carries a place's own rules. */
export function ortGebiet<G extends Gebietstand>(
  liste: readonly G[],
  ortId: string | null | undefined,
): G | null {
  if (!ortId) return null;
  const eigenes = ({ aktuell: { werte } }: G) =>
    werte['ebene'] === 'ort' && werte['ortId'] === ortId;
  return liste.find(eigenes) ?? null;
}

/** The river areas of a country, hidden ones included. */
export function reviere(liste: readonly Gebietstand[], landId: string): Gebietstand[] {
  return liste.filter(
    ({ aktuell: { werte } }) => werte['ebene'] === 'revier' && werte['elternId'] === landId,
  );
}

/** The areas whose rules hold on a trip to these places with a vehicle of this world. */
export function kettenAusOrten(p: {
  readonly gebiete: readonly Gebietstand[];
  readonly orte: readonly { readonly id: string; readonly name: string; readonly werte: Werte }[];
  readonly welt?: string | null;
}): Reiseketten {
  const ketten = new Map<string, Pfadglied[]>();
  const ohneGebiet = new Set<string>();
  const ohneRevier = new Set<string>();
  const ebenen = ebenenFuer(p.welt);
  for (const ort of p.orte) {
    if (!standVon(p.gebiete, ort.werte['gebietId'])) {
      ohneGebiet.add(ort.name);
      continue;
    }
    if (p.welt === 'wasser' && !standVon(p.gebiete, ort.werte['revierId']))
      ohneRevier.add(ort.name);
    const kette = ketteVon(p.gebiete, ort, ebenen);
    if (kette.length > 0) ketten.set(kette.map(({ id }) => id).join('>'), kette);
  }
  return {
    ketten: [...ketten.values()],
    ids: [...new Set([...ketten.values()].flat().map(({ id }) => id))],
    ohneGebiet: [...ohneGebiet],
    ohneRevier: [...ohneRevier],
  };
}

function ketteVon(
  gebiete: readonly Gebietstand[],
  ort: { readonly id: string; readonly werte: Werte },
  ebenen: readonly Ebene[],
): Pfadglied[] {
  const weg = pfad(gebiete, ort.werte['gebietId']);
  const kette = [
    ...weg.filter(({ ebene }) => ebene !== 'revier'),
    ...pfad(gebiete, ort.werte['revierId']).filter(({ ebene }) => ebene === 'revier'),
  ].filter(({ ebene }) => ebene && ebenen.includes(ebene));
  const unterstes = weg.at(-1);
  if (kette.length === 0 && unterstes?.ebene === null) kette.push(unterstes);
  const eigenes = kette.length > 0 && ebenen.includes('ort') ? ortGebiet(gebiete, ort.id) : null;
  return eigenes && !istAusgeblendet(eigenes) ? [...kette, gliedVon(eigenes)] : kette;
}
