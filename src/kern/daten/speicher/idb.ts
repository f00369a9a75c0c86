import type { SatzVon } from '../../regeln/saetze.ts';
import { TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';
import { abgeschlossen, ergebnisVon } from './anfrage.ts';
import { DB_VERSION, fehlendeTabellen, indizesVon } from './schema.ts';
import {
  type Loescheintrag,
  nurBekannteTabellen,
  type Schreibeintrag,
  type Speicher,
  schreibeintrag,
  type Tabellenkarte,
  zaehlt,
} from './speicher.ts';

/** After so many records a long write lets the page draw and answer. */
const ATEMPAUSE = 500;

/** The store of the device, kept in its document database. */
export class IdbSpeicher implements Speicher {
  readonly name: string;
  db: IDBDatabase | null = null;
  aenderungen = 0;

  constructor(name = 'drovalin-v2') {
    this.name = name;
  }

  /** Opens the database and brings an older one up to date; its records stay untouched. */
  async oeffnen(): Promise<this> {
    if (!globalThis.indexedDB) {
      throw new Error('Dieses Gerät oder dieser Browser kann keine Daten speichern.');
    }
    this.db = await datenbankOeffnen(this.name);
    return this;
  }

  async alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]> {
    return ergebnisVon(this.ablage(tabelle).getAll());
  }

  async holen<T extends Tabelle>(tabelle: T, id: string): Promise<SatzVon<T> | null> {
    return (await ergebnisVon(this.ablage(tabelle).get(id))) ?? null;
  }

  async wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]> {
    if (indizesVon(tabelle).includes(feld) && istSchluessel(wert)) {
      return ergebnisVon(this.ablage(tabelle).index(feld).getAll(wert));
    }
    // The index leaves out records without a usable key, so only looking at all of them finds them.
    const alle = await this.alle(tabelle);
    return alle.filter((satz) => Reflect.get(satz, feld) === wert);
  }

  async woEines<T extends Tabelle>(
    tabelle: T,
    feld: string,
    werte: readonly string[],
  ): Promise<SatzVon<T>[]> {
    const quelle = this.schluesselquelle(tabelle, feld);
    return (await Promise.all(werte.map((wert) => ergebnisVon(quelle.getAll(wert))))).flat();
  }

  async woBeginnt<T extends Tabelle>(
    tabelle: T,
    feld: string,
    anfang: string,
  ): Promise<SatzVon<T>[]> {
    return ergebnisVon(this.schluesselquelle(tabelle, feld).getAll(bereichAb(anfang)));
  }

  async anzahl(tabelle: Tabelle, feld = 'id', anfang = ''): Promise<number> {
    return ergebnisVon(this.schluesselquelle(tabelle, feld).count(bereichAb(anfang)));
  }

  async mehrAls(grenze: number, tabelle: Tabelle, feld: string, anfang: string): Promise<boolean> {
    const anfrage = this.schluesselquelle(tabelle, feld).openKeyCursor(bereichAb(anfang));
    const erster = await ergebnisVon(anfrage);
    if (!erster || grenze === 0) return erster !== null;
    erster.advance(grenze);
    return (await ergebnisVon(anfrage)) !== null;
  }

  async speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void> {
    await this.mehrereSpeichern([schreibeintrag(tabelle, objekt)]);
  }

  async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    if (eintraege.length === 0) return;
    await this.schreiben(tabellenVon(eintraege), 'Speichern abgebrochen.', (vorgang) => {
      for (const { tabelle, objekt } of eintraege) vorgang.objectStore(tabelle).put(objekt);
    });
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void> {
    if (eintraege.length === 0) return;
    await this.schreiben(tabellenVon(eintraege), 'Löschen abgebrochen.', (vorgang) => {
      for (const { tabelle, id } of eintraege) vorgang.objectStore(tabelle).delete(id);
    });
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }> {
    const vorgang = this.offen().transaction(TABELLEN);
    const karte = new Map<string, unknown>();
    for (const tabelle of TABELLEN) {
      const anfrage = vorgang.objectStore(tabelle).getAll();
      // Unpacking all stores at the end, in one go, would freeze the page.
      anfrage.onsuccess = () => karte.set(tabelle, anfrage.result);
    }
    await abgeschlossen(vorgang, 'Lesen abgebrochen.');
    return Object.fromEntries(karte) as { [T in Tabelle]: SatzVon<T>[] };
  }

  async ersetzenAlles(karte: Tabellenkarte): Promise<void> {
    nurBekannteTabellen(karte);
    const meldung = 'Wiederherstellen abgebrochen. Es wurde nichts verändert.';
    await this.schreiben(TABELLEN, meldung, async (vorgang) => {
      for (const tabelle of TABELLEN) {
        const ablage = vorgang.objectStore(tabelle);
        ablage.clear();
        for (const [nr, satz] of (karte[tabelle] ?? []).entries()) {
          const anfrage = ablage.put(satz);
          // Years of data at once would freeze the page for seconds.
          if (nr % ATEMPAUSE === ATEMPAUSE - 1) await ergebnisVon(anfrage);
        }
      }
    });
  }

  async allesLoeschen(): Promise<void> {
    const meldung = 'Löschen abgebrochen. Es wurde nichts verändert.';
    await this.schreiben(TABELLEN, meldung, (vorgang) => {
      for (const tabelle of TABELLEN) vorgang.objectStore(tabelle).clear();
    });
  }

  /**
   * One transaction that succeeds or fails as a whole. It is complete only when the device has the
   * data on its disk: a logbook entry must outlive a battery that dies a second later.
   */
  private async schreiben(
    tabellen: readonly Tabelle[],
    abbruchMeldung: string,
    auftraege: (vorgang: IDBTransaction) => void | Promise<void>,
  ): Promise<void> {
    const vorgang = this.offen().transaction(tabellen, 'readwrite', { durability: 'strict' });
    const fertig = abgeschlossen(vorgang, abbruchMeldung);
    try {
      await auftraege(vorgang);
    } catch (fehler) {
      // What the database has rolled back by itself fails with the cause that it gives.
      if (!abbrechen(vorgang)) await fertig;
      await fertig.catch(() => {});
      throw fehler;
    }
    await fertig;
  }

  private schluesselquelle(tabelle: Tabelle, feld: string): IDBObjectStore | IDBIndex {
    const ablage = this.ablage(tabelle);
    return feld === 'id' ? ablage : ablage.index(feld);
  }

  private ablage(tabelle: Tabelle): IDBObjectStore {
    return this.offen().transaction(tabelle).objectStore(tabelle);
  }

  private offen(): IDBDatabase {
    if (!this.db) throw new Error('Der Speicher ist noch nicht geöffnet.');
    return this.db;
  }
}

function datenbankOeffnen(name: string): Promise<IDBDatabase> {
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

/** False when the transaction has already ended. */
function abbrechen(vorgang: IDBTransaction): boolean {
  try {
    vorgang.abort();
    return true;
  } catch {
    return false;
  }
}

function tabellenVon(eintraege: readonly { readonly tabelle: Tabelle }[]): Tabelle[] {
  return [...new Set(eintraege.map((eintrag) => eintrag.tabelle))];
}

function istSchluessel(wert: unknown): wert is string | number {
  return typeof wert === 'string' || (typeof wert === 'number' && !Number.isNaN(wert));
}

function bereichAb(anfang: string): IDBKeyRange {
  return IDBKeyRange.bound(anfang, `${anfang}\uffff`);
}
