import type { Objekt } from '../../kern/regeln/verlauf.ts';

export type Zaehlerart = (typeof ZAEHLERARTEN)[number];

/** `standard` is the name that a new counter of the kind is offered. */
export const ZAEHLERARTEN = [
  { wert: 'strecke', label: 'Strecke (km)', einheit: 'km', standard: 'Kilometerstand' },
  { wert: 'stunden', label: 'Betriebsstunden (h)', einheit: 'h', standard: 'Betriebsstunden' },
] as const;

/** Keeps its kind and its owner for good; only its name, which lives in its history, changes. */
export interface Zaehler extends Objekt {
  readonly fahrzeugId: string;
  readonly komponenteId: string | null;
  readonly art: Zaehlerart['wert'];
  /** What the user has said: it takes the place of the distance counters that were there, or counts beside them. */
  readonly loestAb?: boolean;
  /** Said with it: the one before bore a mistyped reading, or else was exchanged. */
  readonly berichtigt?: boolean;
  /** The sharing through which the counter came from the owner of a borrowed vehicle. */
  readonly vomBesitzer?: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    zaehler: Zaehler;
  }
}

/** What lists show of the newest reading. */
export interface Kurzstand {
  readonly wert: number;
  readonly datum: string;
  readonly quelle: string;
}

export interface Zaehlereintrag {
  readonly zaehler: Zaehler;
  readonly bezeichnung: string;
  readonly einheit: string;
  readonly art: Zaehler['art'];
  readonly stand: Kurzstand | null;
  readonly standId: string | null;
  /** The run that has added the newest reading. */
  readonly standLaufId?: string;
  /** The instant up to which the newest reading tells. */
  readonly gelesenMs?: number;
  readonly komponenteId: string | null;
  /** "Fahrzeug", or the name of the component. */
  readonly besitzer: string;
  readonly label: string;
}

export interface Streckenzaehler {
  readonly id: string;
  readonly bezeichnung: string;
  readonly einheit: string;
  readonly stand: Kurzstand | null;
}

export function zaehlerArt(wert: unknown): Zaehlerart | null {
  return ZAEHLERARTEN.find((art) => art.wert === wert) ?? null;
}

export function artVon({ art }: Zaehler): Zaehlerart {
  return zaehlerArt(art) ?? ZAEHLERARTEN[0];
}
