import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import { gemerkt } from '../../kern/regeln/gemerkt.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';

/** "jetzt" is asked at once after an arrival, "vorschlag" when the wait time has passed. */
export type Fragestufe = 'jetzt' | 'vorschlag';

/** The time from switching an engine or another consumer on to switching it off. Never deleted. */
export interface Lauf extends Laufversorgung {
  readonly id: string;
  readonly fahrzeugId: string;
  readonly komponenteId: string;
  readonly zaehlerId: string;
  readonly start: string;
  /** This and the next four are null while it runs. */
  readonly stopp: string | null;
  readonly standVorher: number | null;
  readonly standNachher: number | null;
  readonly standId: string | null;
  readonly stunden: number | null;
  readonly startEreignisId?: string;
  readonly stoppEreignisId?: string;
  /** The stop time came with the call: the event that gave it, or true without one. */
  readonly stoppVonEreignis?: string | true;
  /** The question after an arrival that was answered with "Läuft weiter". */
  readonly frage?: { readonly ereignisId: string; readonly stufe: Fragestufe };
  readonly korrekturen?: readonly Laufkorrektur[];
  /**
   * The same engine, switched on by a device that had not heard of this run. It is a run of its own if this
   * one turns out to have been over by then: the stop is that of a device which took both for one.
   */
  readonly wieder?: Lauf;
  readonly wiederStopp?: string | null;
}

/** What a run was switched on with. */
export interface Laufversorgung {
  readonly versorgungId?: string;
  readonly versorgungName?: string;
  readonly stromQuelle?: string;
  readonly erzeugerId?: string;
}

export interface Laufkorrektur {
  readonly stoppAlt: string;
  readonly standAlt: number | null;
  readonly korrigiertAm: string;
}

export type BeendeterLauf = Lauf & { readonly stopp: string };

export interface Gestartet {
  readonly id: string;
  readonly name: string;
  readonly start: string;
  /** The wished time was taken. */
  readonly vomEreignis: boolean;
  readonly versorgung: string | null;
  readonly stromQuelle: string | null;
}

export interface Stoppzeit {
  readonly stopp: string;
  readonly stunden: number;
  /** The clock was ahead at the start and has been set right since, so nobody knows the length. */
  readonly startInZukunft: boolean;
  /** The stop time was given outright. */
  readonly vomZiel: boolean;
  readonly vomEreignis: boolean;
}

export interface Gestoppt extends Stoppzeit {
  readonly id: string;
  readonly name: string;
  readonly stand: number;
  /** The counter had no reading, so it counts from 0. */
  readonly ohneStartstand: boolean;
}

/** The runs of all vehicles in the order of their starts. Its writers hold `ZAEHLERSCHLANGE`. */
export interface Laufdokument extends Dokument {
  readonly id: 'motorlaeufe';
  readonly laeufe: readonly Lauf[];
}

/** By vehicle, the consumers whose switch was taken out of the cockpit. */
export interface Cockpitverbraucher extends Dokument {
  readonly id: 'cockpit-verbraucher';
  readonly versteckt?: Readonly<Record<string, readonly string[]>>;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    motorlaeufe: Laufdokument;
    'cockpit-verbraucher': Cockpitverbraucher;
  }
}

/** How messages and notes speak of the one that runs. */
export interface Laufwort {
  readonly subjekt: string;
  readonly genitiv: string;
  readonly lauf: string;
  readonly gestoppt: string;
}

export const WORT_MOTOR: Laufwort = {
  subjekt: 'Dieser Motor',
  genitiv: 'dieses Motors',
  lauf: 'Motorlauf',
  gestoppt: 'Motor gestoppt',
};

export const WORT_VERBRAUCHER: Laufwort = {
  subjekt: 'Dieser Verbraucher',
  genitiv: 'dieses Verbrauchers',
  lauf: 'Lauf',
  gestoppt: 'Verbraucher gestoppt',
};

export function laufWort(istMotor: boolean): Laufwort {
  return istMotor ? WORT_MOTOR : WORT_VERBRAUCHER;
}

export function nichtGefunden({ subjekt }: Laufwort): Meldungen {
  return { allgemein: `${subjekt} wurde nicht gefunden.` };
}

export function laeufeVon(laeufe: readonly Lauf[], komponenteId: string): readonly Lauf[] {
  return Object.freeze(jeKomponente(laeufe).get(komponenteId) ?? []);
}

const jeKomponente = gemerkt((laeufe: readonly Lauf[]) =>
  gruppiere(laeufe, ({ komponenteId }) => komponenteId),
);

/** The same for its start. Who has such a line, or the event that switched, knows whose trip the run is. */
export function startzeileVon(laufId: string): string {
  return `ev-start-${laufId}`;
}

/** The identifier of the line that the stop of a run has written into a logbook, if it did. */
export function stoppzeileVon(laufId: string): string {
  return `ev-stopp-${laufId}`;
}

export function istBeendet(lauf: Lauf): lauf is BeendeterLauf {
  return !!lauf.stopp;
}

export function offenerLauf(laeufe: readonly Lauf[], komponenteId: string): Lauf | null {
  return laeufe.find((lauf) => lauf.komponenteId === komponenteId && !lauf.stopp) ?? null;
}

export function mitLauf(dokument: Laufdokument, geaendert: Lauf): Laufdokument {
  const laeufe = dokument.laeufe.map((lauf) => (lauf.id === geaendert.id ? geaendert : lauf));
  return { ...dokument, laeufe };
}
