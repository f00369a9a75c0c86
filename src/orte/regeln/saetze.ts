import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';

/** One single spot of a place, which it never leaves. */
export interface Standort extends Objekt {
  readonly ortId: string;
}

/** A place's own rule is carried by the place's own area. */
export interface Regel extends Objekt {
  readonly gebietId: string;
}

export interface Besuch extends Objekt {
  readonly aktivitaetId: string;
  readonly fahrzeugId: string;
  /** The arrival that the visit answers; none for a visit entered by hand. */
  readonly ereignisId: string | null;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    standorte: Standort;
    regeln: Regel;
    besuche: Besuch;
  }
}

export type Ortstand = Stand<Objekt>;
export type Standortstand = Stand<Standort>;
export type Gebietstand = Stand<Objekt>;
export type Besuchstand = Stand<Besuch>;

/** A place has no area until it is checked through the place search. */
export const UNGEPRUEFT = { gebietId: null, revierId: null, ortGeprueft: 'nein' };

/** The queue of all who write a place. */
export const ORTSSCHLANGE = 'orte';

/** What stands for the name of a record that is referred to but not there. */
export const UNBEKANNT = 'unbekannt';

export function positionVon(werte: Werte): { breite: number; laenge: number } | null {
  const { positionBreite: breite, positionLaenge: laenge } = werte;
  return typeof breite === 'number' && typeof laenge === 'number' ? { breite, laenge } : null;
}

export function standVon<S extends Stand<Objekt>>(liste: readonly S[], id: unknown): S | null {
  return liste.find(({ objekt }) => objekt.id === id) ?? null;
}
