import { zaehltAlsAenderung } from '../../../konto/regeln/abgleich.ts';
import type { SatzVon } from '../../regeln/saetze.ts';
import { istTabelle, type Tabelle } from '../../regeln/tabellen.ts';

export type Schreibeintrag = {
  [T in Tabelle]: { readonly tabelle: T; readonly objekt: SatzVon<T> };
}[Tabelle];

export type Loescheintrag = { readonly tabelle: Tabelle; readonly id: string };

/** The records of many stores by the store's name. */
export type Tabellenkarte = { readonly [T in Tabelle]?: readonly SatzVon<T>[] };

/** The only way to the records on the device. A batch is written as a whole or not at all. */
export interface Speicher {
  /**
   * Counts the batches that are news for the user's other devices. The synchronisation looks only
   * at this number, and sets it back after writing what it fetched.
   */
  aenderungen: number;

  /** Every record of a store. For history and other large stores use one of the reads below. */
  alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]>;
  holen<T extends Tabelle>(tabelle: T, id: string): Promise<SatzVon<T> | null>;
  /** The records whose field equals the value: through an index where there is one. */
  wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]>;
  /** As `wo` for many texts in one transaction, in their order. */
  woEines<T extends Tabelle>(
    tabelle: T,
    feld: string,
    werte: readonly string[],
  ): Promise<SatzVon<T>[]>;
  /** The records whose `id` or indexed field begins with a text: one range of keys. */
  woBeginnt<T extends Tabelle>(tabelle: T, feld: string, anfang: string): Promise<SatzVon<T>[]>;
  /** How many records there are, or how many of them `woBeginnt` would give; loads none. */
  anzahl(tabelle: Tabelle, feld?: string, anfang?: string): Promise<number>;
  /** Whether `woBeginnt` would give more than so many; takes no longer when there are far more. */
  mehrAls(grenze: number, tabelle: Tabelle, feld: string, anfang: string): Promise<boolean>;

  speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void>;
  mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void>;
  mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void>;

  alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }>;
  /** Replaces everything; a store that the map does not name ends empty. */
  ersetzenAlles(karte: Tabellenkarte): Promise<void>;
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
