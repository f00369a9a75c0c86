// The last event of many years is found without reading them all: for each activity the store notes a
// day that none of its events lies after. The note stands with what was derived from the activity, but
// outlives the writes and the new versions that make all else there stale.
import type { Satz } from '../../regeln/saetze.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import { ABGELEITET } from './marken.ts';
import type { Loescheintrag, Schreibeintrag, Tabellenkarte } from './speicher.ts';

/** All that was derived from one activity, by the name of the derivation. */
export type Blatt = {
  readonly id: string;
  readonly spaetestens?: string;
  readonly [name: string]: unknown;
};

/** Of an activity that nothing is known about. */
export const UNBEGRENZT = '9999-12-31';

type Ereignis = Satz & { readonly aktivitaetId?: string; readonly erstelltAm?: unknown };
type Eintrag = { readonly objektId: string; readonly werte?: { readonly datum?: unknown } };

/** By the activity: the latest day that its events, as records or in any of these entries, name. */
function spaetesteTage(
  ereignisse: Iterable<Ereignis>,
  eintraege: Iterable<Eintrag>,
): Map<string, string> {
  const tage = new Map<string, string>();
  const aktivitaeten = new Map<string, string | undefined>();
  const nennen = (aktivitaetId: string | undefined, zeit: unknown) => {
    const tag = tagVon(zeit);
    if (aktivitaetId && tag > (tage.get(aktivitaetId) ?? '')) tage.set(aktivitaetId, tag);
  };
  for (const { id, aktivitaetId, erstelltAm } of ereignisse) {
    aktivitaeten.set(id, aktivitaetId);
    nennen(aktivitaetId, erstelltAm);
  }
  for (const { objektId, werte } of eintraege) nennen(aktivitaeten.get(objektId), werte?.datum);
  return tage;
}

/** For data that has taken the place of all other. */
export function blaetterAnlegen(vorgang: IDBTransaction, karte: Tabellenkarte): void {
  const { ereignisse = [], verlaeufe = [] } = karte;
  for (const [aktivitaetId, spaetestens] of spaetesteTage(ereignisse, verlaeufe)) {
    vorgang.objectStore('einstellungen').put({ id: ABGELEITET + aktivitaetId, spaetestens });
  }
}

/** Drops what was derived from activities that a write concerns, and keeps their days right. */
export async function blaetterErneuern(
  vorgang: IDBTransaction,
  auftraege: readonly (Schreibeintrag | Loescheintrag)[],
  aktivitaetIds: readonly string[],
): Promise<void> {
  if (aktivitaetIds.length === 0) return;
  const ablage = vorgang.objectStore('einstellungen');
  const tage = await genannteTage(vorgang, auftraege);
  const erneuern = async (aktivitaetId: string) => {
    const id = ABGELEITET + aktivitaetId;
    const blatt: Blatt | undefined = await ergebnisVon(ablage.get(id));
    const bisher = blatt?.spaetestens ?? (await ohneEreignisse(vorgang, aktivitaetId));
    if (bisher === null) return void ablage.delete(id);
    const [, spaetestens] = [bisher, tage.get(aktivitaetId) ?? ''].sort();
    ablage.put({ id, spaetestens });
  };
  await Promise.all(aktivitaetIds.map(erneuern));
}

/** The rest of what was derived counts no more. */
export async function nurTageBehalten(vorgang: IDBTransaction): Promise<void> {
  const ablage = vorgang.objectStore('einstellungen');
  for (const blatt of await ergebnisVon<Blatt[]>(ablage.getAll(bereichAb(ABGELEITET)))) {
    ablage.put(nurTag(blatt));
  }
}

export function nurTag({ id, spaetestens }: Blatt): Blatt {
  return { id, ...(spaetestens !== undefined && { spaetestens }) };
}

/** For an activity from before these notes. */
export async function tagNachtragen(db: IDBDatabase, aktivitaetId: string): Promise<void> {
  const vorgang = db.transaction(['ereignisse', 'verlaeufe', 'einstellungen'], 'readwrite', {
    durability: 'relaxed',
  });
  const ablage = vorgang.objectStore('einstellungen');
  const id = ABGELEITET + aktivitaetId;
  const blatt: Blatt | undefined = await ergebnisVon(ablage.get(id));
  if (blatt?.spaetestens !== undefined) return;
  const ereignisse = await ergebnisVon<Ereignis[]>(
    vorgang.objectStore('ereignisse').index('aktivitaetId').getAll(aktivitaetId),
  );
  // All data may have been cleared meanwhile, and nothing of it comes back.
  if (ereignisse.length === 0) return;
  const eintraege = await eintraegeVon(vorgang, ereignisse);
  const spaetestens = spaetesteTage(ereignisse, eintraege).get(aktivitaetId) ?? '';
  ablage.put({ ...blatt, id, spaetestens });
  await abgeschlossen(vorgang, 'Speichern abgebrochen.');
}

/** What this write says of events, and for those whose record it brings, also what is there already. */
async function genannteTage(
  vorgang: IDBTransaction,
  auftraege: readonly (Schreibeintrag | Loescheintrag)[],
): Promise<Map<string, string>> {
  const saetze = <T extends Schreibeintrag['tabelle']>(tabelle: T) =>
    auftraege.flatMap((auftrag) =>
      auftrag.tabelle === tabelle && 'objekt' in auftrag ? [auftrag.objekt] : [],
    );
  const ereignisse = saetze('ereignisse') as Ereignis[];
  const eintraege = (saetze('verlaeufe') as unknown as (Eintrag & { objektTyp: string })[]).filter(
    ({ objektTyp }) => objektTyp === 'ereignis',
  );
  const neue = new Set(ereignisse.map(({ id }) => id));
  const [fruehere, bisherige] = await Promise.all([
    eintraegeVon(vorgang, ereignisse),
    Promise.all(
      [...new Set(eintraege.map(({ objektId }) => objektId))]
        .filter((id) => !neue.has(id))
        .map((id) => ergebnisVon<Ereignis>(vorgang.objectStore('ereignisse').get(id))),
    ),
  ]);
  return spaetesteTage([...bisherige.filter(Boolean), ...ereignisse], [...fruehere, ...eintraege]);
}

async function eintraegeVon(
  vorgang: IDBTransaction,
  ereignisse: readonly Ereignis[],
): Promise<Eintrag[]> {
  if (ereignisse.length === 0) return [];
  const index = vorgang.objectStore('verlaeufe').index('objektId');
  const gelesen = ereignisse.map(({ id }) => ergebnisVon<Eintrag[]>(index.getAll(id)));
  return (await Promise.all(gelesen)).flat();
}

/** An activity whose first event is only being written is known from the beginning. */
async function ohneEreignisse(vorgang: IDBTransaction, aktivitaetId: string): Promise<'' | null> {
  const index = vorgang.objectStore('ereignisse').index('aktivitaetId');
  return (await ergebnisVon(index.count(aktivitaetId))) === 0 ? '' : null;
}

/** A strange value may be read as any day. */
function tagVon(zeit: unknown): string {
  if (zeit === null || zeit === undefined || zeit === '') return '';
  return /^\d{4}-\d{2}-\d{2}/.exec(String(zeit))?.[0] ?? UNBEGRENZT;
}
