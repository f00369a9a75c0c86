/** The watch of an activity. The other devices of the account see it; where it goes stays here. */
export type Wachart = 'anker' | 'standort';

export interface Ort {
  readonly breite: number;
  readonly laenge: number;
}

export interface Wachfix extends Ort {
  readonly genauigkeit?: number | null;
  readonly zeitMs?: number | null;
}

export interface Wachalarm extends Partial<Ort> {
  /** The time of the fix that raised it; it names the alarm towards the account service. */
  readonly zeitMs: number;
  readonly abstand: number;
  readonly quittiert?: boolean;
}

/** Latitude, longitude and milliseconds. */
export type Spurpunkt = readonly [breite: number, laenge: number, ms: number];

export interface Stromstand {
  readonly warDran: boolean;
  readonly abSeit: number | null;
  readonly anSeit: number | null;
  readonly gemeldetStrom: boolean;
  readonly gemeldetAkku: boolean;
  /** A message waits to be sent. */
  readonly offenStrom: boolean;
  readonly offenAkku: boolean;
}

export interface Wachstand {
  readonly art: Wachart;
  readonly an: boolean;
  /** Where the vehicle lay at the start. It leaves the device only sealed, so others may lack it. */
  readonly wachepos?: Ort;
  readonly radius: number;
  /** The start; it also names this watch towards the account service and the shell. */
  readonly seit: number;
  readonly ton: boolean;
  /** Warn the other devices when this one falls silent or loses its power. */
  readonly ueberwachen: boolean;
  /** Fixes outside the radius, in a row. */
  readonly zaehler: number;
  readonly alarm: Wachalarm | null;
  readonly letzterPunktMs: number;
}

export interface Wachdokument extends Wachstand {
  readonly id: string;
  readonly waechter: string;
  readonly geraetName?: string;
  readonly strom?: Stromstand;
  readonly spur?: readonly Spurpunkt[];
}

/** A watch whose centre is known here: without one nothing can be guarded or shown. */
export type Bewacht<W extends Pick<Wachstand, 'wachepos'> = Wachdokument> = W & {
  readonly wachepos: Ort;
};

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `wache-${string}`]: Wachdokument;
  }
}
