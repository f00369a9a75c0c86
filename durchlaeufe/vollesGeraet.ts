// A device without any room: the browser refuses every write, as it does when the disk is full.
import type { Anwendung } from './bordmittel.ts';

/** Completes when nothing can be written any more. The function that it gives makes room again. */
export async function volllaufen({ seite, kontext, adresse }: Anwendung) {
  const sitzung = await kontext.newCDPSession(seite);
  const { origin } = new URL(adresse);
  const platz = (quotaSize?: number) =>
    sitzung.send('Storage.overrideQuotaForOrigin', {
      origin,
      ...(quotaSize !== undefined && { quotaSize }),
    });
  await platz(1);
  // For half a minute the browser goes by the room that it saw last.
  while (await seite.evaluate(passtNochEtwas)) await seite.waitForTimeout(1000);
  return () => platz();
}

async function passtNochEtwas(): Promise<boolean> {
  const db = await new Promise<IDBDatabase>((fertig, gescheitert) => {
    const anfrage = indexedDB.open('drovalin-v2');
    anfrage.onsuccess = () => fertig(anfrage.result);
    anfrage.onerror = () => gescheitert(anfrage.error);
  });
  const vorgang = db.transaction('einstellungen', 'readwrite');
  vorgang.objectStore('einstellungen').put({ id: '~merk:probe' });
  return new Promise((fertig) => {
    vorgang.oncomplete = () => fertig(true);
    vorgang.onabort = () => fertig(false);
    db.close();
  });
}
