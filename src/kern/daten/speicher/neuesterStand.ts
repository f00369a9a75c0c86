// A counter gathers thousands of readings and no index knows their order, so the store notes the
// newest one. Every write keeps that note right in its own transaction.
import type { SatzVon } from '../../regeln/saetze.ts';
import { neuester } from '../../regeln/verlauf.ts';
import { abgeschlossen, ergebnisVon } from './anfrage.ts';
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
  const alle = vorgang.objectStore('zaehlerstaende').index('zaehlerId').getAll(zaehlerId);
  const stand = neuesterVon(await ergebnisVon(alle));
  if (stand) vorgang.objectStore('einstellungen').put({ id, stand } satisfies Notiz);
  return stand;
}

/** What the owner of a borrowed counter has refused is none of its readings. */
export function neuesterVon(staende: readonly Stand[]): Stand | null {
  return neuester(staende.filter(({ nichtAngenommen }) => !nichtAngenommen));
}

/** One new reading with a higher number takes the note over; any other write drops it. */
export async function neuesteStaendeNachfuehren(
  vorgang: IDBTransaction,
  auftraege: readonly (Schreibeintrag | Loescheintrag)[],
): Promise<void> {
  const eigene = auftraege.filter((auftrag) => auftrag.tabelle === 'zaehlerstaende');
  const neue = eigene.flatMap((auftrag) =>
    auftrag.tabelle === 'zaehlerstaende' && 'objekt' in auftrag ? auftrag.objekt : [],
  );
  const gelesen = eigene.map((auftrag) =>
    ergebnisVon<Stand | undefined>(
      vorgang
        .objectStore('zaehlerstaende')
        .get('objekt' in auftrag ? auftrag.objekt.id : auftrag.id),
    ),
  );
  const ersetzte = (await Promise.all(gelesen)).filter((stand) => stand !== undefined);
  const notizen = vorgang.objectStore('einstellungen');
  const stand = eigene.length === 1 && ersetzte.length === 0 && neue[0];
  const notiz = stand && (await notizLesen(vorgang, NEUESTER_STAND + stand.zaehlerId));
  if (stand && notiz && neuesterVon([notiz.stand, stand]) === stand)
    notizen.put({ ...notiz, stand });
  else
    for (const { zaehlerId } of [...ersetzte, ...neue]) notizen.delete(NEUESTER_STAND + zaehlerId);
}

function notizLesen(vorgang: IDBTransaction, id: string): Promise<Notiz | undefined> {
  return ergebnisVon(vorgang.objectStore('einstellungen').get(id));
}
