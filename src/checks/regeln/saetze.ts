import type { Satz } from '../../kern/regeln/saetze.ts';
import type { Grundanfrage } from './grundcheck/index.ts';
import type { Dienstangaben, Ergebnis, Reiseanfrage } from './reisecheck/index.ts';

/** One answer of the research service. It is written once and never changed. */
export interface Reisecheck extends Satz {
  readonly datenraumId: string | null;
  /** None for the basic check of a vehicle. */
  readonly aktivitaetId: string | null;
  readonly fahrzeugId: string;
  /** When it was asked for, minutes before the answer. */
  readonly erstelltAm: string;
  /** The fingerprint of the request. */
  readonly stand: string;
  /** What has left the device. */
  readonly anfrage: Reiseanfrage | Grundanfrage;
  /** The names behind the keys of the request; they never leave the device unlocked. */
  readonly namen: Readonly<Record<string, string>>;
  readonly ergebnis: Ergebnis;
  readonly dienst: Dienstangaben;
  /** The service had this answer already, from the time of `gespeichertStand` where it knows. */
  readonly gespeichert?: true;
  readonly gespeichertStand?: string | null;
  /** A check of one day, or of a vehicle at home; none of both is one of a whole trip. */
  readonly art?: 'etappe' | 'grund';
  readonly abschnittId?: string;
  /** The country of a basic check. */
  readonly land?: string;
}

/** An agreement to send details to the research service, or its withdrawal. */
export interface Zustimmung {
  readonly am: string;
  readonly aktion: 'zugestimmt' | 'widerrufen';
  readonly version: number;
  readonly text?: string;
  /** Where the details go. */
  readonly dienst?: string;
  /** Of a withdrawal that the user did not make himself. */
  readonly grund?: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    reisechecks: Reisecheck;
  }
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly reisecheckDienstUrl?: string | null;
    /** Checks go straight to a research service, once its address and password are stored. */
    readonly entwicklerModus?: boolean;
    readonly reisecheckZustimmungen?: readonly Zustimmung[] | null;
  }
}
