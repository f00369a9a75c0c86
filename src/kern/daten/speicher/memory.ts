import { klon } from '../../regeln/klon.ts';
import type { SatzVon } from '../../regeln/saetze.ts';
import { istTabelle, TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';
import {
  type Loescheintrag,
  type Schreibeintrag,
  type Speicher,
  type Tabellenkarte,
  zaehlt,
} from './speicher.ts';

type OffeneAblage = Map<string, { readonly id: string }>;

/** Keeps everything in memory, so that the data door runs without a document database. */
export class MemorySpeicher implements Speicher {
  aenderungen = 0;
  private tabellen = leereTabellen();

  async alle<T extends Tabelle>(tabelle: T): Promise<SatzVon<T>[]> {
    return this.gefiltert(tabelle, () => true);
  }

  async holen<T extends Tabelle>(tabelle: T, id: string): Promise<SatzVon<T> | null> {
    return klon((this.ablage(tabelle).get(id) as SatzVon<T> | undefined) ?? null);
  }

  async wo<T extends Tabelle>(tabelle: T, feld: string, wert: unknown): Promise<SatzVon<T>[]> {
    return this.gefiltert(tabelle, (satz) => satz[feld] === wert);
  }

  async woEines<T extends Tabelle>(
    tabelle: T,
    feld: string,
    werte: readonly string[],
  ): Promise<SatzVon<T>[]> {
    return werte.flatMap((wert) => this.gefiltert(tabelle, (satz) => satz[feld] === wert));
  }

  async woBeginnt<T extends Tabelle>(
    tabelle: T,
    feld: string,
    anfang: string,
  ): Promise<SatzVon<T>[]> {
    return this.gefiltert(tabelle, (satz) => beginntMit(satz[feld], anfang));
  }

  async anzahl(tabelle: Tabelle, feld = 'id', anfang = ''): Promise<number> {
    return this.gefiltert(tabelle, (satz) => beginntMit(satz[feld], anfang)).length;
  }

  async speichern<T extends Tabelle>(tabelle: T, objekt: SatzVon<T>): Promise<void> {
    await this.mehrereSpeichern([{ tabelle, objekt } as unknown as Schreibeintrag]);
  }

  async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    // Everything is checked before anything is written: a batch is written as a whole or not at all.
    const ohneId = eintraege.some(({ objekt }) => typeof objekt.id !== 'string');
    if (ohneId) throw new Error('Ein Datensatz ohne Kennung lässt sich nicht speichern.');
    for (const { tabelle } of eintraege) this.ablage(tabelle);
    for (const { tabelle, objekt } of eintraege) this.ablage(tabelle).set(objekt.id, klon(objekt));
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async mehrereLoeschen(eintraege: readonly Loescheintrag[]): Promise<void> {
    for (const { tabelle } of eintraege) this.ablage(tabelle);
    for (const { tabelle, id } of eintraege) this.ablage(tabelle).delete(id);
    if (zaehlt(eintraege)) this.aenderungen++;
  }

  async alleTabellen(): Promise<{ [T in Tabelle]: SatzVon<T>[] }> {
    const karte = TABELLEN.map((tabelle) => [tabelle, this.gefiltert(tabelle, () => true)]);
    return Object.fromEntries(karte);
  }

  async ersetzenAlles(karte: Tabellenkarte): Promise<void> {
    const fremd = Object.keys(karte).find((name) => !istTabelle(name));
    if (fremd !== undefined) throw new Error(`Unbekannte Tabelle: ${fremd}`);
    const neu = leereTabellen();
    for (const tabelle of TABELLEN) {
      for (const satz of karte[tabelle] ?? []) neu.get(tabelle)?.set(satz.id, klon(satz));
    }
    this.tabellen = neu;
  }

  async allesLoeschen(): Promise<void> {
    this.tabellen = leereTabellen();
  }

  /** Copies, in the order of their identifiers, as the document database gives them. */
  private gefiltert<T extends Tabelle>(
    tabelle: T,
    passt: (satz: Record<string, unknown>) => boolean,
  ): SatzVon<T>[] {
    const saetze = [...this.ablage(tabelle).values()].filter((satz) => passt({ ...satz }));
    return saetze
      .sort((a, b) => (a.id < b.id ? -1 : 1))
      .map((satz) => klon(satz) as unknown as SatzVon<T>);
  }

  private ablage(tabelle: Tabelle): OffeneAblage {
    const ablage = this.tabellen.get(tabelle);
    if (!ablage) throw new Error(`Unbekannte Tabelle: ${tabelle}`);
    return ablage;
  }
}

function leereTabellen(): Map<Tabelle, OffeneAblage> {
  return new Map(TABELLEN.map((tabelle) => [tabelle, new Map()]));
}

function beginntMit(wert: unknown, anfang: string): boolean {
  return typeof wert === 'string' && wert.startsWith(anfang);
}
