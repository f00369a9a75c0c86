/*
 * Runs IdbSpeicher against the browser's own IndexedDB, covering upgrades, blocked openings,
 * rollbacks and the order of overlapping transactions. Tests that need a database in a certain
 * state build it with the helper datenbank, close that connection and open the same name through
 * the store. A connection left open would hold up the next change of version, which one test does
 * on purpose.
 */
import { expect, test } from 'vitest';
import { datenbankName, geoeffnet } from '../beispiele/umgebung.ts';
import { DB_VERSION, IdbSpeicher, TABELLEN } from './index.ts';

test('a new database has all stores and indexes', async () => {
  const { db } = await geoeffnet();
  expect(db?.version).toBe(DB_VERSION);
  // The browser lists store names sorted, hence the sorted copy. The 32 below is the sum of the
  // indexes over all stores, so it changes with the schema.
  expect([...(db?.objectStoreNames ?? [])]).toEqual([...TABELLEN].sort());
  const ablagen = TABELLEN.map((tabelle) => db?.transaction(tabelle).objectStore(tabelle));
  expect(ablagen.flatMap((ablage) => [...(ablage?.indexNames ?? [])])).toHaveLength(32);
});

test('a database of version 13 keeps its records and gains six stores', async () => {
  const name = datenbankName();
  const alteTabellen = TABELLEN.slice(0, TABELLEN.indexOf('besuche') + 1);
  // The upgrade creates indexes only along with the stores it adds, so kosten has to bring its own
  // for the query further down.
  const alt = await datenbank(name, 13, (db) => {
    for (const tabelle of alteTabellen) {
      const ablage = db.createObjectStore(tabelle, { keyPath: 'id' });
      ablage.put({ id: `alt-${tabelle}` });
      if (tabelle === 'kosten') ablage.createIndex('fahrzeugId', 'fahrzeugId');
    }
  });
  alt.close();

  const speicher = await geoeffnet(name);
  const neueTabellen = TABELLEN.filter((tabelle) => !alteTabellen.includes(tabelle));
  expect(neueTabellen).toEqual([
    'kostenarten',
    'zahlungsmittel',
    'kassen',
    'kassenbuchungen',
    'routen',
    'reisechecks',
  ]);
  const inhalt = Object.entries(await speicher.alleTabellen());
  expect(inhalt).toEqual([
    ...alteTabellen.map((tabelle) => [tabelle, [{ id: `alt-${tabelle}` }]]),
    ...neueTabellen.map((tabelle) => [tabelle, []]),
  ]);
  expect(await speicher.wo('kosten', 'fahrzeugId', 'fz-1')).toEqual([]);
  expect(await speicher.wo('routen', 'aktivitaetId', 'ak-1')).toEqual([]);
});

test('a database of a newer application is left alone', async () => {
  const name = datenbankName();
  // IndexedDB refuses to open a database at a lower version than it already has.
  (await datenbank(name, DB_VERSION + 1, () => {})).close();
  await expect(new IdbSpeicher(name).oeffnen()).rejects.toMatchObject({ name: 'VersionError' });
});

test('an older window that is open blocks the update, which then holds nothing itself', async () => {
  const name = datenbankName();
  const alt = await datenbank(name, 13, () => {});
  await expect(new IdbSpeicher(name).oeffnen()).rejects.toThrow(
    'Der Speicher ist durch ein anderes Fenster blockiert. Bitte andere Drovalin-Fenster schließen.',
  );
  alt.close();
  // The blocked opening is still pending and comes through once the old connection closes. It must
  // then close itself, or this opening at a higher version would wait for it without end.
  (await datenbank(name, DB_VERSION + 1, () => {})).close();
});

test('a write that the database refuses fails with its reason', async () => {
  const name = datenbankName();
  const alt = await datenbank(name, DB_VERSION, (db) => {
    // Built at DB_VERSION already, so opening it runs no upgrade and the unique index stays in
    // place.
    for (const tabelle of TABELLEN) {
      db.createObjectStore(tabelle, { keyPath: 'id' }).createIndex('nr', 'nr', { unique: true });
    }
  });
  alt.close();
  const speicher = await geoeffnet(name);
  await speicher.speichern('orte', { id: 'or-1', nr: 1 });
  const doppelt = speicher.speichern('orte', { id: 'or-2', nr: 1 });
  await expect(doppelt).rejects.toMatchObject({ name: 'ConstraintError' });

  // So many are written with pauses, and the refusal comes while the write waits for a later one.
  const orte = Array.from({ length: 2_000 }, (_, i) => ({ id: `or-neu-${i}`, nr: Math.max(1, i) }));
  // Entries 0 and 1 both get nr 1, so the second put breaks the unique index, while the loop runs
  // on to record 500 before it first waits. The rollback also undoes the clearing of the store,
  // which is why or-1 is still there.
  const ersetzen = speicher.ersetzenAlles({ orte });
  await expect(ersetzen).rejects.toMatchObject({ name: 'ConstraintError' });
  expect(await speicher.alle('orte')).toEqual([{ id: 'or-1', nr: 1 }]);
  expect(speicher.aenderungen).toBe(1);
});

test('a long write tells how far it is', async () => {
  const speicher = await geoeffnet();
  const orte = Array.from({ length: 2_000 }, (_, i) => ({ id: `or-${i}` }));
  const anteile: number[] = [];
  await speicher.ersetzenAlles({ orte }, (anteil) => anteile.push(anteil));
  // The write pauses after 500, 1000, 1500 and 2000 records. The last pause reports nothing,
  // because the share is passed on only while records remain.
  expect(anteile).toEqual([0.25, 0.5, 0.75]);
});

test('a transaction that is broken off says what did not happen', async () => {
  const speicher = await geoeffnet();
  const { db } = speicher;
  if (!db) throw new Error('not open');
  const transaction: IDBDatabase['transaction'] = (...wie) => {
    // Taken from the prototype, since db.transaction is replaced below and would call itself.
    const vorgang = IDBDatabase.prototype.transaction.apply(db, wie);
    // The microtask lets the caller place its first requests; the abort still comes before any of
    // them can succeed.
    queueMicrotask(() => vorgang.abort());
    return vorgang;
  };
  Object.defineProperty(db, 'transaction', { value: transaction });

  const ort = { id: 'or-1' };
  await expect(speicher.speichern('orte', ort)).rejects.toThrow('Speichern abgebrochen.');
  const loeschen = speicher.mehrereLoeschen([{ tabelle: 'orte', id: 'or-1' }]);
  await expect(loeschen).rejects.toThrow('Löschen abgebrochen.');
  await expect(speicher.alleTabellen()).rejects.toThrow('Lesen abgebrochen.');
  await expect(speicher.ersetzenAlles({ orte: [ort] })).rejects.toThrow(
    'Wiederherstellen abgebrochen. Es wurde nichts verändert.',
  );
  // Both requests share one transaction and fail together. No message is checked, because plain
  // reads have no text of their own for this.
  await expect(speicher.woEines('orte', 'id', ['or-1', 'or-2'])).rejects.toThrow();
  expect(speicher.aenderungen).toBe(0);
});

test('of reads that are asked for at once, those after a write see it', async () => {
  const speicher = await geoeffnet();
  const ort = { id: 'or-1' };
  // Each call opens its transaction before it first waits, so the order in this list is the order
  // in the database. The write also clears the shared stores; otherwise the last read would join
  // the transaction of the first and find null.
  const [vorher, , nachher] = await Promise.all([
    speicher.holen('orte', ort.id),
    speicher.speichern('orte', ort),
    speicher.holen('orte', ort.id),
  ]);
  expect([vorher, nachher]).toEqual([null, ort]);
});

function datenbank(
  name: string,
  version: number,
  aufbauen: (db: IDBDatabase) => void,
): Promise<IDBDatabase> {
  // Without a handler for blocking, the promise stays open until other connections have closed.
  // Whoever gets the connection has to close it.
  return new Promise((fertig, gescheitert) => {
    const anfrage = indexedDB.open(name, version);
    anfrage.onupgradeneeded = () => aufbauen(anfrage.result);
    anfrage.onsuccess = () => fertig(anfrage.result);
    anfrage.onerror = () => gescheitert(anfrage.error);
  });
}
