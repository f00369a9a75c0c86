import type { Daten } from '../../../kern/daten/daten.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { alsTafel } from '../../../kern/regeln/werte.ts';
import type { Buchtabelle } from '../../regeln/rueckgabe/eintraege.ts';

/** With a borrowed vehicle's identifier: the settings document about what its owner has got. */
export const RUECK_DOK = 'leihrueck-';

export interface Buchzeile {
  readonly t: Buchtabelle;
  readonly o: string;
}

/** An entry that the owner has not got, by its name, and why. */
export interface Absagezeile {
  readonly was: string;
  readonly grund: string;
}

/** What of the borrower's entries has reached the owner, and what the service has refused. */
export class Rueckbuch {
  /** In the order of arrival. */
  readonly gesendet: Map<string, Buchzeile>;
  readonly nein: Map<string, Absagezeile | null>;
  private readonly id: string;
  private geschrieben: string;

  private constructor(
    id: string,
    gesendet: Map<string, Buchzeile>,
    nein: Map<string, Absagezeile | null>,
  ) {
    this.id = id;
    this.gesendet = gesendet;
    this.nein = nein;
    this.geschrieben = this.inhalt();
  }

  static async oeffnen(tuer: Daten, fahrzeugId: string): Promise<Rueckbuch> {
    const id = `${RUECK_DOK}${fahrzeugId}` as const;
    const dokument: Partial<Dokument> = (await tuer.einstellungLesen(id)) ?? {};
    const { gesendet, nein, gruende } = dokument;
    const zeilen = alsTafel(gruende) as Record<string, Absagezeile>;
    return new Rueckbuch(
      id,
      new Map(Object.entries(alsTafel(gesendet)) as [string, Buchzeile][]),
      new Map(Object.keys(alsTafel(nein)).map((key) => [key, zeilen[key] ?? null])),
    );
  }

  kennt(schluessel: string): boolean {
    return this.gesendet.has(schluessel) || this.nein.has(schluessel);
  }

  /** After each answer, for the application can be closed at any moment. */
  async sichern(tuer: Daten, halt: AbortSignal): Promise<void> {
    const inhalt = this.inhalt();
    if (inhalt === this.geschrieben) return;
    halt.throwIfAborted();
    await tuer.einstellungSchreiben({ id: this.id, ...JSON.parse(inhalt) });
    this.geschrieben = inhalt;
  }

  private inhalt(): string {
    return JSON.stringify({
      gesendet: Object.fromEntries(this.gesendet),
      nein: Object.fromEntries([...this.nein.keys()].map((schluessel) => [schluessel, true])),
      gruende: Object.fromEntries([...this.nein].filter(([, zeile]) => zeile)),
    });
  }
}
