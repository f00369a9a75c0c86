import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Objekt, VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';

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
  /** Off which counter that was read. */
  readonly zaehlerId?: string;
  readonly notiz: string | null;
  readonly art: 'ausgangswert' | 'erledigt';
  /** Of a starting value: whether the user gave the date, or the deadline just counts from that day. */
  readonly datumAngegeben?: boolean;
  readonly quelle: string;
  readonly erstelltAm: string;
  /** Entered on this device by the borrower, for the owner. */
  readonly leihEigen?: true;
  /** The owner has not taken it, so it doesn't count here either. */
  readonly nichtAngenommen?: true;
  /** On the owner's side: the borrower who entered it. */
  readonly gast?: { readonly name: string };
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Saetze {
    fristen: Frist;
    durchfuehrungen: Durchfuehrung;
  }
}

/**
 * Whether something was done that day. Older starting values don't say it; one that is dated on the
 * day of its entry is none.
 */
export function istErledigung({ art, datumAngegeben, datum, erstelltAm }: Durchfuehrung): boolean {
  return art !== 'ausgangswert' || (datumAngegeben ?? datum !== lokalesDatum(erstelltAm));
}

export const FRIST_NICHT_GEFUNDEN = { allgemein: 'Diese Frist wurde nicht gefunden.' };
