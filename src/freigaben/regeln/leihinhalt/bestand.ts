// The records that the owner's content consists of, and how they lie on the borrower's device.

import type { Satz } from '../datensaetze.ts';
import { type Ding, ding, traegerVon } from '../fremdes.ts';

/** What hangs on the vehicle itself. */
export const LEIH_HAUPT = ['komponenten', 'zaehler', 'fristen', 'dokumente'] as const;
/** What hangs on one of those, and by which field. */
export const LEIH_ANHANG = {
  komponenteneintraege: 'komponenteId',
  zaehlerstaende: 'zaehlerId',
  durchfuehrungen: 'fristId',
  verlaeufe: 'objektId',
} as const;

export type Haupttabelle = (typeof LEIH_HAUPT)[number];
export type Anhangtabelle = keyof typeof LEIH_ANHANG;
export type Leihtabelle = Haupttabelle | Anhangtabelle;
export const ANHANGTABELLEN = Object.keys(LEIH_ANHANG) as Anhangtabelle[];

/** By store. */
export type Bestand = ReadonlyMap<Leihtabelle, readonly Satz[]>;

export interface Leihziel {
  readonly fahrzeugId: string;
  readonly freigabeId: string;
  readonly datenraumId: string | null;
  /** Vehicles here that bear an identifier of the delivery. */
  readonly fahrzeugIds: readonly string[];
}

/** What is here, by store and identifier. */
export class Hiesiges {
  private readonly bestand: Bestand;
  private readonly saetze = new Map<Ding, Satz>();
  /** The stores in which an identifier stands for something that is not deleted. */
  private readonly genutzt = new Map<string, Set<string>>();

  constructor(bestand: Bestand) {
    this.bestand = bestand;
    for (const [tabelle, saetze] of bestand) {
      for (const satz of saetze) {
        this.saetze.set(ding(tabelle, satz.id), satz);
        this.nutzen(traegerVon(tabelle, satz) ?? ding(tabelle, satz.id));
      }
    }
  }

  alle(tabelle: Leihtabelle): readonly Satz[] {
    return this.bestand.get(tabelle) ?? [];
  }

  satz(tabelle: Leihtabelle, id: string): Satz | undefined {
    return this.saetze.get(ding(tabelle, id));
  }

  /** Whether the identifier stands for something else here. */
  istAnderes(tabelle: Haupttabelle, id: string): boolean {
    return [...(this.genutzt.get(id) ?? [])].some((andere) => andere !== tabelle);
  }

  private nutzen(eines: Ding): void {
    const grenze = eines.indexOf('/');
    const [tabelle, id] = [eines.slice(0, grenze), eines.slice(grenze + 1)];
    this.genutzt.set(id, (this.genutzt.get(id) ?? new Set()).add(tabelle));
  }
}

/** The borrower's own, and not a copy of the owner's. */
export function istEigener(satz: Satz | undefined): boolean {
  return satz !== undefined && !satz['vomBesitzer'];
}

export function traegerDing(tabelle: Anhangtabelle, satz: Satz): Ding {
  return traegerVon(tabelle, satz) ?? ding('', '');
}
