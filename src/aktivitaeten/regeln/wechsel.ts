import type { Satz } from '../../kern/regeln/saetze.ts';
import type { WechselPruefung } from '../../logbuch/regeln/logbuch/festgehalten.ts';
import type { PositionHerkunft, ZeitHerkunft } from '../../logbuch/regeln/logbuch/herkunft.ts';

export interface Wechselposition {
  readonly breite?: number;
  readonly laenge?: number;
  readonly positionQuelle?: PositionHerkunft;
  readonly positionGenauigkeit?: number;
}

/** A change of the one responsible or of the helm as stored: written once, never rewritten. */
export interface Wechselsatz extends Satz, Wechselposition {
  readonly personId: string;
  /** The local date and time from which the change holds. */
  readonly ab: string;
  readonly erstelltAm: string;
  /** There when the change was entered more than five minutes after its moment. */
  readonly nachgetragenAm?: string | null;
  readonly zeitHerkunft?: ZeitHerkunft;
  /** In which `ab` was typed, such as +02:00. */
  readonly zeitzone?: string | null;
}

/** The first record of an activity is its start; every later one is a change. */
export interface Verantwortung extends Wechselsatz {
  readonly aktivitaetId: string;
  readonly pruefung?: WechselPruefung;
}

/** A change as the loaded activity shows it. */
export interface Wechsel {
  readonly id: string;
  readonly personId: string;
  readonly name: string;
  readonly ab: string;
  /** What puts the changes in order: an instant, or a local time that is still to come. */
  readonly geschehen: string;
  readonly erstelltAm: string;
  readonly nachgetragenAm: string | null;
  readonly zeitHerkunft: ZeitHerkunft | null;
  readonly breite: number | null;
  readonly laenge: number | null;
  readonly positionQuelle: PositionHerkunft | null;
}

/** `ab` is the moment after the latest correction in the logbook. */
export interface Verantwortungswechsel extends Wechsel {
  readonly abUrspruenglich: string;
  readonly notiz: string | null;
  readonly ausgeblendet: 'ja' | 'nein';
  readonly geaendert: boolean;
  readonly pruefung: WechselPruefung | null;
}

/** Who is responsible at the start is the first at the helm; that is stored as no change. */
export interface Ruderstart {
  readonly personId: string;
  readonly name: string;
}

export interface AmRuder extends Ruderstart {
  /** None for the person of the start. */
  readonly ab: string | null;
}

/** The answer to a change that was recorded. */
export interface Gewechselt {
  readonly ok: true;
  /** The activity. */
  readonly id: string;
  readonly ab: string;
  readonly nachgetragen: boolean;
  readonly position: boolean;
}

export interface Skipperwechsel extends Gewechselt {
  readonly verantwortungId: string;
  readonly name: string;
  readonly pruefung: WechselPruefung | null;
}

export interface Ruderwechsel extends Gewechselt {
  readonly rudergaengerId: string;
  readonly name: string;
  readonly vorher: AmRuder | null;
}

export interface Doppelwechsel extends Gewechselt {
  readonly skipper: Skipperwechsel | null;
  readonly ruder: Ruderwechsel | null;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    verantwortung: Verantwortung;
  }
}
