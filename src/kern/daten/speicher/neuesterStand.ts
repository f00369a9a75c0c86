// A counter gathers thousands of readings and no index knows their order, so the store notes the
// newest one. Every write keeps that note right in its own transaction.
import { gruppiere } from '../../regeln/listen.ts';
import type { SatzVon } from '../../regeln/saetze.ts';
import { vergleicheTexte } from '../../regeln/sortierung.ts';
import { neuester } from '../../regeln/verlauf.ts';
import { abgeschlossen, ergebnisVon } from './anfrage.ts';
import { giltAbgeleitetes } from './fassung.ts';
import { NEUESTER_STAND } from './marken.ts';
import type { Loescheintrag, Schreibeintrag } from './speicher.ts';

type Stand = SatzVon<'zaehlerstaende'>;
type Notiz = { readonly id: string; readonly stand: Stand };

export async function neuestenStandLesen(
  db: IDBDatabase,
  zaehlerId: string,
): Promise<Stand | null> {
  const id = NEUESTER_STAND + zaehlerId;
  const notiz = await notizLesen(db.transaction('einstellungen'), id);
  if (notiz) return notiz.stand;
  const vorgang = db.transaction(['zaehlerstaende', 'einstellungen'], 'readwrite', {
    durability: 'relaxed',
  });
  // A full device only means searching again the next time.
  abgeschlossen(vorgang, 'Speichern abgebrochen.').catch(() => {});
  // Who asked at the same moment has written it by now.
  const neue = await notizLesen(vorgang, id);
  if (neue) return neue.stand;
  const alle = vorgang.objectStore('zaehlerstaende').index('zaehlerId').getAll(zaehlerId);
  const stand = neuesterVon(await ergebnisVon(alle));
  if (stand && (await giltAbgeleitetes(vorgang))) {
    vorgang.objectStore('einstellungen').put({ id, stand } satisfies Notiz);
  }
  return stand;
}

/** What the owner of a borrowed counter has refused is none of its readings. */
export function neuesterVon(staende: readonly Stand[]): Stand | null {
  return neuester(staende.filter(({ nichtAngenommen }) => !nichtAngenommen));
}

/** New readings take the note over, also the first ones of a counter; any other write drops it. */
export async function neuesteStaendeNachfuehren(
  vorgang: IDBTransaction,
  auftraege: readonly (Schreibeintrag | Loescheintrag)[],
): Promise<void> {
  const eigene = auftraege.filter((auftrag) => auftrag.tabelle === 'zaehlerstaende');
  if (eigene.length === 0) return;
  const ablage = vorgang.objectStore('zaehlerstaende');
  const neue = eigene.flatMap((auftrag) => ('objekt' in auftrag ? (auftrag.objekt as Stand) : []));
  const ids = eigene.map((auftrag) => ('objekt' in auftrag ? auftrag.objekt.id : auftrag.id));
  const gelesen = ids.map((id) => ergebnisVon<Stand | undefined>(ablage.get(id)));
  const ersetzte = (await Promise.all(gelesen)).filter((stand) => stand !== undefined);
  // Written twice in one batch, only the last of them would count.
  const doppelte = neue.filter(({ id }) => ids.indexOf(id) !== ids.lastIndexOf(id));
  const unklar = new Set([...ersetzte, ...doppelte].map(({ zaehlerId }) => zaehlerId));
  const notizen = vorgang.objectStore('einstellungen');
  for (const zaehlerId of unklar) notizen.delete(NEUESTER_STAND + zaehlerId);
  const nachfuehren = async ([zaehlerId, staende]: [string, readonly Stand[]]) => {
    if (unklar.has(zaehlerId)) return;
    const notiz = await notizLesen(vorgang, NEUESTER_STAND + zaehlerId);
    if (notiz) notieren(vorgang, zaehlerId, [notiz.stand, ...staende]);
    else if ((await ergebnisVon(ablage.index('zaehlerId').count(zaehlerId))) === 0) {
      notieren(vorgang, zaehlerId, staende);
    }
  };
  await Promise.all([...gruppiere(neue, ({ zaehlerId }) => zaehlerId)].map(nachfuehren));
}

/** For data that has taken the place of all other. */
export function neuesteStaendeAnlegen(vorgang: IDBTransaction, staende: readonly Stand[]): void {
  for (const [zaehlerId, eigene] of gruppiere(staende, (stand) => stand.zaehlerId)) {
    notieren(vorgang, zaehlerId, eigene);
  }
}

/** Of two with one number the index gives the one with the lesser identifier first. */
function notieren(vorgang: IDBTransaction, zaehlerId: string, staende: readonly Stand[]): void {
  const stand = neuesterVon(staende.toSorted((a, b) => vergleicheTexte(a.id, b.id)));
  const notiz = stand && ({ id: NEUESTER_STAND + zaehlerId, stand } satisfies Notiz);
  if (notiz) vorgang.objectStore('einstellungen').put(notiz);
}

async function notizLesen(vorgang: IDBTransaction, id: string): Promise<Notiz | undefined> {
  const [gilt, notiz] = await Promise.all([
    giltAbgeleitetes(vorgang),
    ergebnisVon<Notiz | undefined>(vorgang.objectStore('einstellungen').get(id)),
  ]);
  return gilt ? notiz : undefined;
}
