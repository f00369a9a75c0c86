import { klon } from '../../regeln/klon.ts';
import type { Satz, SatzVon } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import type { Schreibeintrag } from './speicher.ts';

/** Records that wait for room on the device. Reads find them as if they had been written. */
export class Rueckstand {
  private eintraege: readonly Schreibeintrag[] = [];

  alle(): readonly Schreibeintrag[] {
    return this.eintraege;
  }

  dazu(neue: readonly Schreibeintrag[]): void {
    const ersetzt = (alter: Schreibeintrag) =>
      neue.some(
        ({ tabelle, objekt }) => tabelle === alter.tabelle && objekt.id === alter.objekt.id,
      );
    this.eintraege = [...this.eintraege.filter((alter) => !ersetzt(alter)), ...klon(neue)];
  }

  /** What has joined them during the write goes on waiting. */
  erledigt(geschriebene: readonly Schreibeintrag[]): void {
    this.eintraege = this.eintraege.filter((eintrag) => !geschriebene.includes(eintrag));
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
}
