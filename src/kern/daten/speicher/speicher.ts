import { zaehltAlsAenderung } from '../../regeln/abgleich.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import { istTabelle, type Tabelle } from '../../regeln/tabellen.ts';
import type { Objekttyp, Stand } from '../../regeln/verlauf.ts';
import type { Ausgezogen, Auszug } from './auszuege.ts';
import type { Gehalten, Halteschluessel, Schluesselfeld } from './schema.ts';

export type Schreibeintrag = {
  [T in Tabelle]: { readonly tabelle: T; readonly objekt: SatzVon<T> };
}[Tabelle];

export type Loescheintrag = { readonly tabelle: Tabelle; readonly id: string };

/** The records of many stores by the store's name. */
export type Tabellenkarte = { readonly [T in Tabelle]?: readonly SatzVon<T>[] };

/**
 * Computes plain data, never nothing, for each activity: from itself with its days and events, and
 * from no more. It gets some at once, for after a restore hundreds are missing.
 */
export type Ableitung<D> = (aktivitaetIds: readonly string[]) => Promise<D[]>;

/** For who need not have all digests, or not at once: the missing ones are then made newest first. */
export interface Bauweise<D> {
  /**
   * Whether these answer the question by themselves. No event of the other activities lies after the day
   * `bis`, by whatever clock. Asked while some are missing, before the next ones are made.
   */
  readonly genug?: ((auszuege: readonly D[], bis: string) => boolean) | undefined;
  /** Lets others go first; between two and the next two. */
  readonly pause?: (() => Promise<void>) | undefined;
}

/** The data that a write was meant for has been cleared or replaced. */
export class DatenErsetzt extends Error {
  constructor() {
    super(
      'Die Daten auf diesem Gerät wurden inzwischen gelöscht oder ersetzt. Es wurde nichts gespeichert. Bitte lade Drovalin neu.',
    );
  }
}

/** The note that the last write of a record has left; without a mark there was none. */
export interface Notizstand {
  readonly id: string;
  readonly marke: string | null;
}

/**
 * A part of a batch that the synchronisation writes: all of it, or nothing when one of these records
 * has been written since its note was read.
 */
export interface Abgleichsschritt {
  readonly solange?: readonly Notizstand[];
  readonly auftraege: readonly (Schreibeintrag | Loescheintrag)[];
}

/** The only way to the records on the device. A batch is written as a whole or not at all. */
export interface Speicher {
  /**
   * Counts the batches that are news for the user's other devices. The synchronisation looks only
   * at this number, and sets it back after writing what it fetched.
   */
  aenderungen: number;

  /** Every record of a store. For history and other large stores use one of the reads below. */
  alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]>;
  holen<T extends Tabelle>(tabelle: T, id: string | null | undefined): Promise<SatzVon<T> | null>;
  /** The records whose field equals the value: through an index where there is one. */
  wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]>;
  /** As `wo` for many texts in one transaction, in their order; empty ones are skipped. */
  woEines<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    werte: readonly (string | null | undefined)[],
  ): Promise<SatzVon<T>[]>;
  /** The records whose `id` or indexed field begins with a text: one range of keys. */
  woBeginnt<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    anfang: string,
  ): Promise<SatzVon<T>[]>;
  /** So many records in the order of their `id`, from the first one after `nach` on. */
  danach<T extends Tabelle>(tabelle: T, nach: string, anzahl: number): Promise<SatzVon<T>[]>;
  /** The identifiers of the records that `danach` would give; loads none. */
  kennungen(tabelle: Tabelle, nach: string, anzahl: number): Promise<string[]>;
  /** Those of the records that `woEines` would give. */
  kennungenWo<T extends Tabelle>(
    tabelle: T,
    feld: Schluesselfeld<T>,
    werte: readonly string[],
  ): Promise<string[]>;
  /** How many records there are, or how many of them `woBeginnt` would give; loads none. */
  anzahl<T extends Tabelle>(tabelle: T, feld?: Schluesselfeld<T>, anfang?: string): Promise<number>;
  /** Whether `woBeginnt` would give more than so many; takes no longer when there are far more. */
  mehrAls<T extends Tabelle>(
    grenze: number,
    tabelle: T,
    feld: Schluesselfeld<T>,
    anfang: string,
  ): Promise<boolean>;

  /** The current states of a kind by name, frozen. */
  staende(typ: Exclude<Objekttyp, 'ereignis'>): Promise<readonly Stand<Satz>[]>;
  /** As `woEines` by the field that `GEHALTEN` names, but frozen, and from memory the next time. */
  gehalten<T extends Gehalten>(
    tabelle: T,
    schluessel: readonly (Halteschluessel<T> | null | undefined)[],
  ): Promise<SatzVon<T>[]>;
  /** The reading of a counter with the highest number, however many it has. */
  neuesterStand(zaehlerId: string): Promise<SatzVon<'zaehlerstaende'> | null>;
  /**
   * A digest of each activity, in their order and frozen. It is computed once and kept on the device
   * until the activity, one of its days or events, or the history of one of them is written. So it
   * must not depend on the clock or on other records. Another version makes its own.
   */
  abgeleitet<D>(
    name: string,
    aktivitaetIds: readonly string[],
    ableiten: Ableitung<D>,
    bauweise?: Bauweise<D>,
  ): Promise<Map<string, D>>;
  /**
   * What a list shows of each record of a store whose records are too large to be read for it,
   * frozen. It is made once for each record and kept on the device until that is written. So it
   * depends on the record alone. Another version makes its own.
   */
  auszuege<T extends Ausgezogen, D extends Satz>(
    tabelle: T,
    name: string,
    ausziehen: Auszug<T, D>,
  ): Promise<readonly D[]>;
  /**
   * For a page or a tap, whose reads come in a long row. While the work runs, what is held is checked
   * against other windows only at its start, on entering a queue, before a digest is made and after
   * a write of this window.
   */
  inEinemZug<E>(arbeit: () => Promise<E>): Promise<E>;
  /**
   * For work that nobody waits for: lets such a page or tap go first. Whoever holds a queue must not
   * call it, for the tap may need that queue.
   */
  vortritt(): Promise<void>;

  speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void>;
  mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void>;
  mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void>;
  /**
   * Holds records for which the device has no room, for this window alone: its reads find them, and
   * the first write that fits takes them along. Nobody may be told that they are saved.
   */
  nachholen(eintraege: readonly Schreibeintrag[]): void;
  /** Whether the last write has found no room. */
  readonly voll: boolean;
  /** Another version has written last, so this start has found nothing held ready. */
  readonly nachUpdate: boolean;

  /**
   * Writes what a synchronisation run has worked out from reads that may be old by now, in one
   * transaction. Tells for each step whether it was written. It is no news for other devices, and
   * leaves no notes.
   */
  abgleichSchreiben(schritte: readonly Abgleichsschritt[]): Promise<boolean[]>;
  /** Forgets how all records stand at the account service, and all notes. */
  abgleichVergessen(): Promise<void>;

  alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }>;
  /**
   * Replaces everything; a store that the map does not name ends empty. Years of data take minutes
   * on a slow phone, so it tells again and again which part of the records is written.
   */
  ersetzenAlles(karte: Tabellenkarte, geschrieben?: (anteil: number) => void): Promise<void>;
  allesLoeschen(): Promise<void>;
}

/** The entry for a store that is known only when the program runs. */
export function schreibeintrag<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Schreibeintrag {
  return { tabelle, objekt } as unknown as Schreibeintrag;
}

export function zaehlt(eintraege: readonly (Schreibeintrag | Loescheintrag)[]): boolean {
  return eintraege.some((eintrag) =>
    zaehltAlsAenderung(eintrag.tabelle, 'objekt' in eintrag ? eintrag.objekt.id : eintrag.id),
  );
}

export function nurBekannteTabellen(karte: Tabellenkarte): void {
  const fremd = Object.keys(karte).find((name) => !istTabelle(name));
  if (fremd !== undefined) throw new Error(`Unbekannte Tabelle: ${fremd}`);
}

export function ohneLeere(werte: readonly (string | null | undefined)[]): string[] {
  return werte.filter((wert) => typeof wert === 'string').filter(Boolean);
}
