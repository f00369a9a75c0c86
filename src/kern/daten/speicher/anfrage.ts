/** The result of one request to the document database, or the database's own error. */
export function ergebnisVon<T>(anfrage: IDBRequest<T>): Promise<T> {
  return new Promise((fertig, gescheitert) => {
    anfrage.onsuccess = () => fertig(anfrage.result);
    anfrage.onerror = () => gescheitert(anfrage.error);
  });
}

/**
 * Completes when everything that the transaction did is kept. When it is rolled back, it fails with
 * the cause that the database gives, or else with the given words.
 */
export function abgeschlossen(vorgang: IDBTransaction, abbruchMeldung: string): Promise<void> {
  return new Promise((fertig, gescheitert) => {
    vorgang.oncomplete = () => fertig();
    vorgang.onabort = () => gescheitert(ursacheVon(vorgang) ?? new Error(abbruchMeldung));
  });
}

/** A full device is the one cause that users meet and can do something about. */
function ursacheVon({ error }: IDBTransaction): Error | null {
  if (error?.name !== 'QuotaExceededError') return error;
  const meldung = 'Auf diesem Gerät ist kein Platz mehr frei. Es wurde nichts gespeichert.';
  return new Error(meldung, { cause: error });
}
