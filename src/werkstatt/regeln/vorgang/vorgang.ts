import { neueId } from '../../../kern/regeln/kennung.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import {
  neuerVerlaufEintrag,
  type Objekt,
  type VerlaufEintrag,
} from '../../../kern/regeln/verlauf.ts';

/** A fault or a piece of work: open or done, never deleted. Its values live in its history. */
export interface Vorgang extends Objekt {
  readonly fahrzeugId: string;
  readonly komponenteId: string | null;
  /** The logbook event that opened the case. */
  readonly ereignisId?: string;
  /** The guest of a shared vehicle who reported it. */
  readonly gast?: { readonly name: string };
}

export type Vorgangsart = 'stoerung' | 'arbeit';

/** What the user enters; the last three belong to work and are null for a fault. */
export type Vorgangsangaben = {
  readonly bezeichnung: string;
  readonly beschreibung: string | null;
  readonly auswirkung: string;
  readonly gemeldetAm: string;
  readonly reparierenBis: string | null;
  readonly ausfuehrung: string | null;
  readonly arbeit: string | null;
  readonly adresseId: string | null;
};

export type Vorgangswerte = Vorgangsangaben & {
  readonly art: Vorgangsart;
  readonly status: 'offen' | 'erledigt';
  readonly erledigtAm: string | null;
  readonly erledigtNotiz: string | null;
};

export interface Vorgangsstand extends VerlaufEintrag {
  readonly werte: Vorgangswerte;
}

/** Whether the vehicle is used for an activity in spite of a case; only the newest one counts. */
export interface Entscheidung extends Satz {
  readonly vorgangId: string;
  readonly aktivitaetId: string;
  readonly nr: number;
  readonly entscheidung: 'trotzdem' | 'offen';
  readonly erstelltAm: string;
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Saetze {
    vorgaenge: Vorgang;
    vorgangsentscheidungen: Entscheidung;
  }
}

export const OFFEN = { status: 'offen', erledigtAm: null, erledigtNotiz: null } as const;

/** Builds an open case from checked values; the logbook writes it together with its event. */
export function neuerVorgang(
  bezug: Pick<Vorgang, 'fahrzeugId' | 'komponenteId' | 'ereignisId'>,
  art: Vorgangsart,
  angaben: Vorgangsangaben,
  jetzt: string,
): { vorgang: Vorgang; eintrag: VerlaufEintrag } {
  const vorgang = { id: neueId('vg'), ...bezug, erstelltAm: jetzt };
  const werte: Vorgangswerte = { ...angaben, art, ...OFFEN };
  return { vorgang, eintrag: neuerVerlaufEintrag('vorgang', vorgang.id, 1, werte, null, jetzt) };
}

export const VORGANG_NICHT_GEFUNDEN = { allgemein: 'Dieser Vorgang wurde nicht gefunden.' };
