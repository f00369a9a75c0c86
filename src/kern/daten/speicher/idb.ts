import { type IDBPDatabase, type IDBPTransaction, openDB } from 'idb';
import type { SatzVon } from '../../regeln/saetze.ts';
import { istTabelle, TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';
import { DB_VERSION, fehlendeTabellen, indizesVon } from './schema.ts';
import {
  type Loescheintrag,
  type Schreibeintrag,
  type Speicher,
  type Tabellenkarte,
  zaehlt,
} from './speicher.ts';

type Schreibvorgang = IDBPTransaction<unknown, Tabelle[], 'readwrite'>;

/** The store of the device, kept in its document database. */
export class IdbSpeicher implements Speicher {
  readonly name: string;
  db: IDBPDatabase | null = null;
  aenderungen = 0;

  constructor(name = 'drovalin-v2') {
    this.name = name;
  }

  /** Opens the database and brings an older one up to date; its records stay untouched. */
  async oeffnen(): Promise<this> {
    if (!globalThis.indexedDB) {
      throw new Error('Dieses Gerät oder dieser Browser kann keine Daten speichern.');
    }
    this.db = await oeffneDatenbank(this.name);
    return this;
  }

  async alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]> {
    return this.offen().getAll(tabelle);
  }

  async holen<T extends Tabelle>(tabelle: T, id: string): Promise<SatzVon<T> | null> {
    return (await this.offen().get(tabelle, id)) ?? null;
  }

  async wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]> {
    if (indizesVon(tabelle).includes(feld) && istSchluessel(wert)) {
      return this.offen().getAllFromIndex(tabelle, feld, wert);
    }
    // Records without a usable key have no entry in the index, so only looking at them finds them.
    const alle = await this.alle(tabelle);
    return alle.filter((satz) => (satz as Record<string, unknown>)[feld] === wert);
  }

  async woEines<T extends Tabelle>(
    tabelle: T,
    feld: string,
    werte: readonly string[],
  ): Promise<SatzVon<T>[]> {
    if (werte.length === 0) return [];
    const quelle = this.schluesselquelle(tabelle, feld);
    return (await Promise.all(werte.map((wert) => quelle.getAll(wert)))).flat();
  }

  async woBeginnt<T extends Tabelle>(
    tabelle: T,
    feld: string,
    anfang: string,
  ): Promise<SatzVon<T>[]> {
    return this.schluesselquelle(tabelle, feld).getAll(bereichAb(anfang));
  }

  async anzahl(tabelle: Tabelle, feld = 'id', anfang?: string): Promise<number> {
    const bereich = anfang === undefined ? undefined : bereichAb(anfang);
    return this.schluesselquelle(tabelle, feld).count(bereich);
  }

  async speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void> {
    await this.mehrereSpeichern([{ tabelle, objekt } as unknown as Schreibeintrag]);
  }

  async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    if (eintraege.length === 0) return;
    await this.schreiben(tabellenVon(eintraege), 'Speichern abgebrochen.', (vorgang) =>
      eintraege.map(({ tabelle, objekt }) => vorgang.objectStore(tabelle).put(objekt)),
    );
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void> {
    if (eintraege.length === 0) return;
    await this.schreiben(tabellenVon(eintraege), 'Löschen abgebrochen.', (vorgang) =>
      eintraege.map(({ tabelle, id }) => vorgang.objectStore(tabelle).delete(id)),
    );
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }> {
    const vorgang = this.offen().transaction([...TABELLEN]);
    const listen = TABELLEN.map(async (t) => [t, await vorgang.objectStore(t).getAll()] as const);
    const [karte] = await Promise.all([
      Promise.all(listen),
      vorgang.done.catch(mitMeldung('Lesen abgebrochen.')),
    ]);
    return Object.fromEntries(karte) as { [T in Tabelle]: SatzVon<T>[] };
  }

  async ersetzenAlles(karte: Tabellenkarte): Promise<void> {
    const fremd = Object.keys(karte).find((name) => !istTabelle(name));
    if (fremd !== undefined) throw new Error(`Unbekannte Tabelle: ${fremd}`);
    await this.schreiben(
      TABELLEN,
      'Wiederherstellen abgebrochen. Es wurde nichts verändert.',
      (vorgang) =>
        TABELLEN.flatMap((tabelle) => {
          const ziel = vorgang.objectStore(tabelle);
          return [ziel.clear(), ...(karte[tabelle] ?? []).map((satz) => ziel.put(satz))];
        }),
    );
  }

  async allesLoeschen(): Promise<void> {
    await this.schreiben(TABELLEN, 'Löschen abgebrochen. Es wurde nichts verändert.', (vorgang) =>
      TABELLEN.map((tabelle) => vorgang.objectStore(tabelle).clear()),
    );
  }

  /**
   * One transaction that succeeds or fails as a whole. It is complete only when the device has the
   * data on its disk: a logbook entry must outlive a battery that dies a second later.
   */
  private async schreiben(
    tabellen: readonly Tabelle[],
    abbruchMeldung: string,
    auftraege: (vorgang: Schreibvorgang) => Promise<unknown>[],
  ): Promise<void> {
    const vorgang = this.offen().transaction([...tabellen], 'readwrite', { durability: 'strict' });
    const fertig = vorgang.done.catch(mitMeldung(abbruchMeldung));
    try {
      for (const auftrag of auftraege(vorgang)) auftrag.catch(() => {});
    } catch (fehler) {
      vorgang.abort();
      await fertig.catch(() => {});
      throw fehler;
    }
    await fertig;
  }

  private schluesselquelle(tabelle: Tabelle, feld: string) {
    const ablage = this.offen().transaction(tabelle).store;
    return feld === 'id' ? ablage : ablage.index(feld);
  }

  private offen(): IDBPDatabase {
    if (!this.db) throw new Error('Der Speicher ist noch nicht geöffnet.');
    return this.db;
  }
}

function oeffneDatenbank(name: string): Promise<IDBPDatabase> {
  return new Promise((fertig, gescheitert) => {
    let blockiert = false;
    openDB(name, DB_VERSION, {
      upgrade(db, von) {
        for (const tabelle of fehlendeTabellen(von)) {
          const ablage = db.createObjectStore(tabelle, { keyPath: 'id' });
          for (const feld of indizesVon(tabelle)) ablage.createIndex(feld, feld);
        }
      },
      blocked() {
        blockiert = true;
        gescheitert(
          new Error(
            'Der Speicher ist durch ein anderes Fenster blockiert. Bitte andere Drovalin-Fenster schließen.',
          ),
        );
      },
    }).then(
      // An opening that comes through after its failure was reported must not hold the database.
      (db) => (blockiert ? db.close() : fertig(db)),
      (fehler) => gescheitert(fehler ?? new Error('Speicher konnte nicht geöffnet werden.')),
    );
  });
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

/** An abort without a cause of its own gets words that the user understands. */
function mitMeldung(meldung: string) {
  return (fehler: unknown): never => {
    const ohneUrsache = fehler instanceof DOMException && fehler.name === 'AbortError';
    throw ohneUrsache || !fehler ? new Error(meldung) : fehler;
  };
}
