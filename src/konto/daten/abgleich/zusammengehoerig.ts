// A deletion takes an object with all that hangs on it.
import type { Daten } from '../../../kern/daten/daten.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Tabelle } from '../../../kern/regeln/tabellen.ts';
import { NUMMERN_TABELLEN, schluessel } from '../../regeln/abgleich.ts';
import type { Schluessel } from './stand.ts';

/** Which records hang on others: by which field, and on records of which store. */
const HAENGT_AN: readonly (readonly [tabelle: Tabelle, feld: string, an: Tabelle | null])[] = [
  ['verlaeufe', 'objektId', null],
  ['eintraege', 'fahrzeugId', 'fahrzeuge'],
  ['komponenteneintraege', 'komponenteId', 'komponenten'],
  ['komponenten', 'parentId', 'komponenten'],
  ['zaehlerstaende', 'zaehlerId', 'zaehler'],
  ['dokumente', 'kostenId', 'kosten'],
  ['dateien', 'dokumentId', 'dokumente'],
];

/** Puts together what belongs to one object, directly or through others. */
export function gruppen<S extends Schluessel & { readonly satz: Satz | null }>(
  saetze: readonly S[],
): S[][] {
  const gruppeVon = new Map<string, Set<S>>();
  for (const einer of saetze) {
    const gruppe = new Set([einer]);
    for (const id of [einer.id, ...objekteVon(einer)]) {
      for (const anderer of gruppeVon.get(id) ?? []) gruppe.add(anderer);
      gruppeVon.set(id, gruppe);
    }
    for (const glied of gruppe) {
      for (const id of [glied.id, ...objekteVon(glied)]) gruppeVon.set(id, gruppe);
    }
  }
  return [...new Set(gruppeVon.values())].map((gruppe) => [...gruppe]);
}

/** Whether something is there that belongs to these records and is not one of them. */
export async function etwasBleibt(
  { speicher }: Daten,
  geloeschte: readonly (Schluessel & { readonly satz: Satz | null })[],
): Promise<boolean> {
  const weg = new Set(geloeschte.map(({ tabelle, id }) => schluessel(tabelle, id)));
  const bleibt = (tabelle: Tabelle, saetze: readonly Satz[]) =>
    saetze.some((satz) => !weg.has(schluessel(tabelle, satz.id)));
  for (const [tabelle, feld, an] of HAENGT_AN) {
    // Entries go only with their object. A part or a receipt goes by itself, whatever is beside it.
    const nurZusammen = tabelle in NUMMERN_TABELLEN;
    const objekte = geloeschte.flatMap((einer) => [
      ...(!an || einer.tabelle === an ? [einer.id] : []),
      ...(nurZusammen && einer.tabelle === tabelle ? idsAus(einer.satz, feld) : []),
    ]);
    for (const id of new Set(objekte)) {
      if (bleibt(tabelle, await speicher.wo(tabelle, feld, id))) return true;
    }
  }
  return false;
}

function objekteVon({ tabelle, satz }: { tabelle: string; satz: Satz | null }): string[] {
  return HAENGT_AN.flatMap(([hier, feld]) => (hier === tabelle ? idsAus(satz, feld) : []));
}

function idsAus(satz: Satz | null, feld: string): string[] {
  const id: unknown = satz && Reflect.get(satz, feld);
  return typeof id === 'string' ? [id] : [];
}
