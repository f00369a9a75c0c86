import type { IdbSpeicher } from '../src/kern/daten/speicher/index.ts';

/** Every measurement begins with an empty store, and leaves none behind. */
export function loeschen({ db, name }: IdbSpeicher): Promise<unknown> {
  db?.close();
  return new Promise((fertig) => {
    indexedDB.deleteDatabase(name).onsuccess = fertig;
  });
}
