/*
 * Turns lookups by id, indexed field, prefix or page into IndexedDB requests. Single-store reads
 * get their store from ablage, which keeps it in lesende until the next microtask so that
 * neighbouring calls share a transaction; a subclass that writes must clear that map first. Full
 * records are mostly merged with the waiting ones through rueckstand.mit once the database has
 * answered. Pages, ids and counts come from the database alone. All of it needs db to be set, or
 * offen throws.
 */
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import { TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';
import { abgeschlossen, bereichAb, ergebnisVon } from './anfrage.ts';
import { MERK } from './marken.ts';
import type { Rueckstand } from './rueckstand.ts';
import { indizesVon, type Schluesselfeld } from './schema.ts';
import { ohneLeere } from './speicher.ts';

/** Reads records straight from the database, together with those that still wait for room. */
export abstract class IdbLeser {
  db: IDBDatabase | null = null;
  protected readonly lesende = new Map<Tabelle, IDBObjectStore>();
  protected abstract readonly rueckstand: Rueckstand;

  async alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]> {
    return this.rueckstand.mit(tabelle, await alleAus(this.ablage(tabelle)));
  }

  async holen<T extends Tabelle>(
    tabelle: T,
    id: string | null | undefined,
  ): Promise<SatzVon<T> | null> {
    // A missing id gives null without a request, since IndexedDB throws on a key that is null or
    // undefined.
    if (!id || typeof id !== 'string') return null;
    const satz: SatzVon<T> | undefined = await ergebnisVon(this.ablage(tabelle).get(id));
    return this.rueckstand.mit(tabelle, satz ? [satz] : [], (einer) => einer.id === id)[0] ?? null;
  }

  /**
   * Strings and numbers on an indexed field go through the index. Other values, such as null, are
   * compared with === over the whole store, so NaN finds nothing.
   */
  async wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]> {
    const passt = (satz: Satz) => Reflect.get(satz, feld) === wert;
    if (indizesVon(tabelle).includes(feld) && istSchluessel(wert)) {
      const gelesene = await ergebnisVon(this.ablage(tabelle).index(feld).getAll(wert));
      return this.rueckstand.mit(tabelle, gelesene, passt);
    }
    // The index leaves out records without a usable key, so only looking at all of them finds them.
    return (await this.alle(tabelle)).filter(passt);
  }

  async woEines<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    werte: readonly (string | null | undefined)[],
  ): Promise<SatzVon<T>[]> {
    const quelle = this.schluesselquelle(tabelle, feld);
    // All requests are placed before the first wait, while the shared transaction is surely still
    // active.
    const gelesen = ohneLeere(werte).map((wert) => ergebnisVon(quelle.getAll(wert)));
    return this.rueckstand.mit(tabelle, (await Promise.all(gelesen)).flat(), (satz) =>
      werte.includes(Reflect.get(satz, feld)),
    );
  }

  async woBeginnt<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    anfang: string,
  ): Promise<SatzVon<T>[]> {
    const quelle = this.schluesselquelle(tabelle, feld);
    return this.rueckstand.mit(
      tabelle,
      await ergebnisVon(quelle.getAll(bereichAb(anfang))),
      (satz) => String(Reflect.get(satz, feld)).startsWith(anfang),
    );
  }

  /**
   * Pages through a store by id: the bound is open, so passing the last id of one page starts the
   * next right after it. IndexedDB takes a count of 0 as no limit, hence the minimum of 1.
   */
  async danach<T extends Tabelle>(tabelle: T, nach: string, anzahl: number): Promise<SatzVon<T>[]> {
    return ergebnisVon(
      this.ablage(tabelle).getAll(IDBKeyRange.lowerBound(nach, true), Math.max(1, anzahl)),
    );
  }

  async kennungen(tabelle: Tabelle, nach: string, anzahl: number): Promise<string[]> {
    const bereich = IDBKeyRange.lowerBound(nach, true);
    return (await ergebnisVon(this.ablage(tabelle).getAllKeys(bereich, anzahl))) as string[];
  }

  async kennungenWo<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    werte: readonly string[],
  ): Promise<string[]> {
    const quelle = this.schluesselquelle(tabelle, feld);
    // On an index, getAllKeys returns the ids of the records, not the indexed values, so both
    // kinds of source give the same result.
    const gelesen = ohneLeere(werte).map((wert) => ergebnisVon(quelle.getAllKeys(wert)));
    return (await Promise.all(gelesen)).flat() as string[];
  }

  /**
   * Counts in the database without unpacking records. Waiting records must stay out:
   * mehrereSpeichern uses this to see whether another window has already written a datenraeume
   * record while its own still waits.
   */
  async anzahl<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T> = 'id',
    anfang = '',
  ): Promise<number> {
    return ergebnisVon(this.schluesselquelle(tabelle, feld).count(bereichAb(anfang)));
  }

  /**
   * Looks at no more than two cursor positions instead of counting everything. With grenze 2, the
   * cursor starts on the first match and advances by 2 to the third: if there is one the answer is
   * true, with only two matches it is false.
   */
  async mehrAls<T extends Tabelle>(
    grenze: number,
    tabelle: T,
    feld: Schluesselfeld<T>,
    anfang: string,
  ): Promise<boolean> {
    const anfrage = this.schluesselquelle(tabelle, feld).openKeyCursor(bereichAb(anfang));
    const erster = await ergebnisVon(anfrage);
    // Zero has to be settled here, because advance(0) throws.
    if (!erster || grenze === 0) return erster !== null;
    erster.advance(grenze);
    // Advancing fires the same request again, so its result is awaited a second time.
    return (await ergebnisVon(anfrage)) !== null;
  }

  async alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }> {
    // One transaction over all stores, so the result is a single consistent state that no write
    // can split.
    const vorgang = this.offen().transaction(TABELLEN);
    const karte = new Map<Tabelle, Satz[]>();
    for (const tabelle of TABELLEN) {
      const ablage = vorgang.objectStore(tabelle);
      // Unpacking all stores at the end, in one go, would freeze the page.
      alleAus(ablage).then(
        (saetze) => karte.set(tabelle, saetze),
        () => {},
      );
    }
    // A failed read is ignored above because the abort it causes is reported here. When the
    // transaction completes, the results have already reached the map.
    await abgeschlossen(vorgang, 'Lesen abgebrochen.');
    const vollstaendig = TABELLEN.map((name) => [
      name,
      this.rueckstand.mit(name, (karte.get(name) ?? []) as SatzVon<typeof name>[]),
    ]);
    return Object.fromEntries(vollstaendig) as { [T in Tabelle]: SatzVon<T>[] };
  }

  private schluesselquelle(tabelle: Tabelle, feld: string): IDBObjectStore | IDBIndex {
    const ablage = this.ablage(tabelle);
    // The id is the key path of each store and has no index of its own.
    return feld === 'id' ? ablage : ablage.index(feld);
  }

  /** A transaction costs more than a read, so those who read side by side share one. */
  protected ablage(tabelle: Tabelle): IDBObjectStore {
    const db = this.offen();
    const ablage = this.lesende.get(tabelle) ?? db.transaction(tabelle).objectStore(tabelle);
    // Only the first read of a round finds the map empty and schedules the clearing. A store kept
    // for longer could belong to a transaction that has already ended, and requests on it would
    // throw.
    if (this.lesende.size === 0) queueMicrotask(() => this.lesende.clear());
    this.lesende.set(tabelle, ablage);
    return ablage;
  }

  protected offen(): IDBDatabase {
    if (!this.db) throw new Error('Der Speicher ist noch nicht geöffnet.');
    return this.db;
  }
}

/** Without the store's own notes, which outnumber the settings a thousand times. */
async function alleAus<S extends Satz>(ablage: IDBObjectStore): Promise<S[]> {
  if (ablage.name !== 'einstellungen') return ergebnisVon(ablage.getAll());
  // Two ranges leave out the keys that begin with MERK: one ends just before it, the other starts
  // after the prefix followed by the highest code unit. Joined in this order, the records stay
  // sorted by id.
  const teile = [IDBKeyRange.upperBound(MERK, true), IDBKeyRange.lowerBound(`${MERK}\uffff`, true)];
  return (await Promise.all(teile.map((teil) => ergebnisVon(ablage.getAll(teil))))).flat();
}

/**
 * NaN is a number but no valid key, and IndexedDB would throw on it.
 */
function istSchluessel(wert: unknown): wert is string | number {
  return typeof wert === 'string' || (typeof wert === 'number' && !Number.isNaN(wert));
}
