/** The result of one request to the document database, or the database's own error. */
export function ergebnisVon<T>(anfrage: IDBRequest<T>): Promise<T> {
  return new Promise((fertig, gescheitert) => {
    anfrage.onsuccess = () => fertig(anfrage.result);
    anfrage.onerror = () => gescheitert(verstaendlich(anfrage.error));
  });
}

/**
 * Completes when everything that the transaction did is kept. When it is rolled back, it fails with
 * the cause that the database gives, or else with the given words.
 */
export function abgeschlossen(vorgang: IDBTransaction, abbruchMeldung: string): Promise<void> {
  return new Promise((fertig, gescheitert) => {
    vorgang.oncomplete = () => fertig();
    vorgang.onabort = () => gescheitert(verstaendlich(vorgang.error) ?? new Error(abbruchMeldung));
  });
}

/** A full device is the one cause that users meet and can do something about. */
function verstaendlich(ursache: DOMException | null): Error | null {
  if (ursache?.name !== 'QuotaExceededError') return ursache;
  const meldung = 'Auf diesem Gerät ist kein Platz mehr frei. Es wurde nichts verändert.';
  return new Error(meldung, { cause: ursache });
}

/** All keys that begin with a text. */
export function bereichAb(anfang: string): IDBKeyRange {
  return IDBKeyRange.bound(anfang, `${anfang}\uffff`);
}
