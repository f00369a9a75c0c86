import type { Daten } from '../../../kern/daten/daten.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import type { Buchtabelle } from '../../regeln/rueckgabe/eintraege.ts';

/** With a borrowed vehicle's identifier: the settings document about what its owner has got. */
export const RUECK_DOK = 'leihrueck-';

export interface Buchzeile {
  readonly t: Buchtabelle;
  readonly o: string;
}

/** What of the borrower's entries has reached the owner, and what the service has refused. */
export class Rueckbuch {
  /** In the order of arrival. */
  readonly gesendet: Map<string, Buchzeile>;
  readonly nein: Set<string>;
  private readonly id: string;
  private geschrieben: string;

  private constructor(id: string, gesendet: Map<string, Buchzeile>, nein: Set<string>) {
    this.id = id;
    this.gesendet = gesendet;
    this.nein = nein;
    this.geschrieben = this.inhalt();
  }

  static async oeffnen(tuer: Daten, fahrzeugId: string): Promise<Rueckbuch> {
    const id = `${RUECK_DOK}${fahrzeugId}` as const;
    const { gesendet, nein }: Partial<Dokument> = (await tuer.einstellungLesen(id)) ?? {};
    return new Rueckbuch(
      id,
      new Map(Object.entries(istTafel(gesendet) ? gesendet : {}) as [string, Buchzeile][]),
      new Set(Object.keys(istTafel(nein) ? nein : {})),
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
      nein: Object.fromEntries([...this.nein].map((schluessel) => [schluessel, true])),
    });
  }
}
