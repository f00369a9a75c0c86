import { DB_VERSION, fehlendeTabellen, indizesVon } from './schema.ts';

/** Opens the database and brings an older one up to date; its records stay untouched. */
export function datenbankOeffnen(name: string): Promise<IDBDatabase> {
  return new Promise((fertig, gescheitert) => {
    const anfrage = indexedDB.open(name, DB_VERSION);
    anfrage.onupgradeneeded = ({ oldVersion }) => {
      for (const tabelle of fehlendeTabellen(oldVersion)) {
        const ablage = anfrage.result.createObjectStore(tabelle, { keyPath: 'id' });
        for (const feld of indizesVon(tabelle)) ablage.createIndex(feld, feld);
      }
    };
    anfrage.onsuccess = () => fertig(anfrage.result);
    anfrage.onerror = () =>
      gescheitert(anfrage.error ?? new Error('Speicher konnte nicht geöffnet werden.'));
    anfrage.onblocked = () => {
      // Nobody waits for this opening any more: should it come through, it must not block others.
      anfrage.onsuccess = () => anfrage.result.close();
      gescheitert(
        new Error(
          'Der Speicher ist durch ein anderes Fenster blockiert. Bitte andere Drovalin-Fenster schließen.',
        ),
      );
    };
  });
}
