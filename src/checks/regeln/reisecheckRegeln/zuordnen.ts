import type { Ebene, Pfadglied } from '../../../orte/regeln/gebiete/index.ts';
import type { Anforderung } from '../reisecheck/index.ts';
import { normal } from './regel.ts';

/** A place that lies in a country, and so can carry rules. */
export interface Kettenort {
  readonly id: string;
  readonly name: string;
  readonly landId: string;
}

export interface Ziel {
  readonly typ: 'gebiet' | 'ort';
  readonly id: string;
  readonly name: string;
  readonly anforderungen: readonly Anforderung[];
}

export interface Zuteilung {
  readonly ziele: readonly Ziel[];
  /** How many requirements belong nowhere. */
  readonly ohneZiel: number;
  readonly grund: 'kein-gebiet' | null;
}

type Adresse = Omit<Ziel, 'anforderungen'>;

const EBENEN_TIEFE: Readonly<Record<Ebene, number>> = {
  land: 1,
  region: 2,
  revier: 2,
  kreis: 3,
  ort: 4,
};

/** Shorter names are in every text. */
const MIN_NAME = 3;
const MIN_BEREICH = 4;

/** Whether a requirement's area text means the place or area of this name. */
export function passt(bereich: unknown, name: unknown): boolean {
  const [gemeint, gesucht] = [normal(bereich), normal(name)];
  if (gemeint.length < MIN_NAME || gesucht.length < MIN_NAME) return false;
  return gemeint.includes(gesucht) || (gemeint.length >= MIN_BEREICH && gesucht.includes(gemeint));
}

/**
 * Gives each requirement to the place or the deepest area that it names. One that names none holds
 * on the whole trip and goes to every country of it.
 */
export function zuordnen(
  anforderungen: readonly Anforderung[],
  ketten: readonly (readonly Pfadglied[])[],
  orte: readonly Kettenort[],
): Zuteilung {
  const laender = einmalig(ketten.flatMap((kette) => kette[0] ?? []));
  const gebiete = einmalig(ketten.flat().filter(({ ebene }) => ebene !== 'ort'));
  const ziele = new Map<string, Adresse & { anforderungen: Anforderung[] }>();
  let ohneZiel = 0;
  for (const anforderung of anforderungen) {
    const genanntes = genannt(anforderung.bereich, orte, gebiete);
    const adressen = genanntes ? [genanntes] : laender.map(alsGebiet);
    for (const adresse of adressen) {
      const schluessel = `${adresse.typ}:${adresse.id}`;
      const ziel = ziele.get(schluessel) ?? { ...adresse, anforderungen: [] };
      ziel.anforderungen.push(anforderung);
      ziele.set(schluessel, ziel);
    }
    if (adressen.length === 0) ohneZiel++;
  }
  return {
    ziele: [...ziele.values()],
    ohneZiel,
    grund: ziele.size === 0 && ohneZiel > 0 ? 'kein-gebiet' : null,
  };
}

function genannt(
  bereich: string,
  orte: readonly Kettenort[],
  gebiete: readonly Pfadglied[],
): Adresse | null {
  const ort = orte.find(({ name }) => passt(bereich, name));
  if (ort) return { typ: 'ort', id: ort.id, name: ort.name };
  const gebiet = gebiete
    .filter(({ name }) => passt(bereich, name))
    .reduce<Pfadglied | null>((b, g) => (b && tiefe(b) >= tiefe(g) ? b : g), null);
  return gebiet && alsGebiet(gebiet);
}

function alsGebiet({ id, name }: Pfadglied): Adresse {
  return { typ: 'gebiet', id, name };
}

function tiefe({ ebene }: Pfadglied): number {
  return ebene ? EBENEN_TIEFE[ebene] : 0;
}

function einmalig(glieder: readonly Pfadglied[]): Pfadglied[] {
  return glieder.filter(({ id }, i) => glieder.findIndex((glied) => glied.id === id) === i);
}
