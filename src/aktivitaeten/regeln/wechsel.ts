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

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    verantwortung: Verantwortung;
  }
}
