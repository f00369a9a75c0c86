// A counter gathers thousands of readings and no index knows their order, so the store notes the
// newest one. Every write keeps that note right in its own transaction.
import type { SatzVon } from '../../regeln/saetze.ts';
import { neuester } from '../../regeln/verlauf.ts';
import { abgeschlossen, ergebnisVon } from './anfrage.ts';
import { LETZTER_STAND } from './marken.ts';
import type { Loescheintrag, Schreibeintrag } from './speicher.ts';

type Stand = SatzVon<'zaehlerstaende'>;
type Notiz = { readonly id: string; readonly stand: Stand };

export async function letztenStandLesen(db: IDBDatabase, zaehlerId: string): Promise<Stand | null> {
  const id = LETZTER_STAND + zaehlerId;
  const notiz = await notizLesen(db.transaction('einstellungen'), id);
  if (notiz) return notiz.stand;
  const vorgang = db.transaction(['zaehlerstaende', 'einstellungen'], 'readwrite', {
    durability: 'relaxed',
  });
  // A full device only means searching again the next time.
  abgeschlossen(vorgang, 'Speichern abgebrochen.').catch(() => {});
  const alle = vorgang.objectStore('zaehlerstaende').index('zaehlerId').getAll(zaehlerId);
  const stand = neuester<Stand>(await ergebnisVon(alle));
  if (stand) vorgang.objectStore('einstellungen').put({ id, stand } satisfies Notiz);
  return stand;
}

/** A new reading with a higher number takes the note over; any other change drops it. */
export async function letzteStaendeNachfuehren(
  vorgang: IDBTransaction,
  auftraege: readonly (Schreibeintrag | Loescheintrag)[],
): Promise<void> {
  const notizen = vorgang.objectStore('einstellungen');
  for (const auftrag of auftraege) {
    if (auftrag.tabelle !== 'zaehlerstaende') continue;
    const [id, stand] = 'objekt' in auftrag ? [auftrag.objekt.id, auftrag.objekt] : [auftrag.id];
    const bisher: Stand | undefined = await ergebnisVon(
      vorgang.objectStore('zaehlerstaende').get(id),
    );
    if (bisher) notizen.delete(LETZTER_STAND + bisher.zaehlerId);
    const notiz = stand && (await notizLesen(vorgang, LETZTER_STAND + stand.zaehlerId));
    if (!stand || !notiz) continue;
    if (stand.nr > notiz.stand.nr && id !== notiz.stand.id) notizen.put({ ...notiz, stand });
    else notizen.delete(notiz.id);
  }
}

function notizLesen(vorgang: IDBTransaction, id: string): Promise<Notiz | undefined> {
  return ergebnisVon(vorgang.objectStore('einstellungen').get(id));
}
