import { klon } from '../../regeln/klon.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import type { Schreibeintrag } from './speicher.ts';

interface Gemerkt {
  readonly bestand: string;
  readonly eintraege: readonly Schreibeintrag[];
}

/**
 * Records that wait for room on the device. Reads find them as if they had been written. They outlive
 * a reload of their window: in a storm a thumb pulls the page down sooner than anybody thinks.
 */
export class Rueckstand {
  private eintraege: readonly Schreibeintrag[] = [];
  private readonly zettel: string;
  /** The mark of the data that they belong to. */
  private readonly bestand: () => string;

  constructor(name: string, bestand: () => string) {
    this.zettel = `${name}:rueckstand`;
    this.bestand = bestand;
  }

  /** What this window held before it was loaded anew. The first look takes a browser some time. */
  gemerkt(): Gemerkt | null {
    try {
      return JSON.parse(sessionStorage.getItem(this.zettel) ?? 'null');
    } catch {
      // A browser without that storage holds them as long as the window.
      return null;
    }
  }

  /** Takes it up, unless the data has been replaced. */
  aufnehmen(gemerkt: Gemerkt | null): void {
    if (gemerkt?.bestand === this.bestand()) this.eintraege = gemerkt.eintraege;
  }

  alle(): readonly Schreibeintrag[] {
    return this.eintraege;
  }

  dazu(neue: readonly Schreibeintrag[]): void {
    const ersetzt = (alter: Schreibeintrag) =>
      neue.some(
        ({ tabelle, objekt }) => tabelle === alter.tabelle && objekt.id === alter.objekt.id,
      );
    this.eintraege = [...this.eintraege.filter((alter) => !ersetzt(alter)), ...klon(neue)];
    this.merken();
  }

  /** What has joined them during the write goes on waiting. */
  erledigt(geschriebene: readonly Schreibeintrag[]): void {
    if (geschriebene.length === 0) return;
    this.eintraege = this.eintraege.filter((eintrag) => !geschriebene.includes(eintrag));
    this.merken();
  }

  /** What a read of the device has given, with those that wait and that it would have found. */
  mit<T extends Tabelle>(
    tabelle: T,
    gelesene: SatzVon<T>[],
    passt: (satz: Satz) => boolean = () => true,
  ): SatzVon<T>[] {
    const wartende = this.eintraege.filter((eintrag) => eintrag.tabelle === tabelle);
    if (wartende.length === 0) return gelesene;
    const ids = new Set(wartende.map(({ objekt }) => objekt.id));
    const saetze = wartende.map(({ objekt }) => objekt as unknown as SatzVon<T>);
    return [...gelesene.filter(({ id }) => !ids.has(id)), ...klon(saetze.filter(passt))];
  }

  /** Not a new data room: another window may make one meanwhile, and there is nothing to lose yet. */
  private merken(): void {
    const { eintraege, zettel } = this;
    const neuerRaum = eintraege.some(({ tabelle }) => tabelle === 'datenraeume');
    try {
      if (eintraege.length === 0 || neuerRaum) sessionStorage.removeItem(zettel);
      else sessionStorage.setItem(zettel, JSON.stringify({ bestand: this.bestand(), eintraege }));
    } catch {
      // As above.
    }
  }
}
