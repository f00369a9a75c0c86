import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Objekt, VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';

/** A deadline of a vehicle or of one of its components. Its values live in its history. */
export interface Frist extends Objekt {
  readonly fahrzeugId: string;
  readonly komponenteId: string | null;
  /** The share, on a borrower's copy of the owner's deadline. */
  readonly vomBesitzer?: string;
}

export type Fristwerte = {
  readonly bezeichnung: string;
  readonly kategorie: string;
  readonly kalenderWert: number | null;
  readonly kalenderEinheit: string | null;
  readonly zaehlerId: string | null;
  readonly zaehlerWert: number | null;
  readonly wirkung: string;
  readonly vorwarnTage: number;
  readonly vorwarnZaehler: number | null;
};

export interface Fristeintrag extends VerlaufEintrag {
  readonly werte: Fristwerte;
}

/** A completion: the deadline counts anew from its date and its reading. Never changed. */
export interface Durchfuehrung extends Satz {
  readonly fristId: string;
  readonly datum: string;
  readonly zaehlerstand: number | null;
  readonly notiz: string | null;
  readonly art: 'ausgangswert' | 'erledigt';
  readonly quelle: string;
  readonly erstelltAm: string;
  /** Entered on this device by the borrower, for the owner. */
  readonly leihEigen?: true;
  /** On the owner's side: the borrower who entered it. */
  readonly gast?: { readonly name: string };
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Saetze {
    fristen: Frist;
    durchfuehrungen: Durchfuehrung;
  }
}

export const FRIST_NICHT_GEFUNDEN = { allgemein: 'Diese Frist wurde nicht gefunden.' };
