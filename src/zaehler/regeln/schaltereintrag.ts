import type { Nachtanken } from '../../komponenten/regeln/versorgung/index.ts';
import type { Fragestufe } from './lauf.ts';
import type { Kurzstand } from './zaehler.ts';

/** All that a screen needs to draw the switch of one engine or consumer. */
export interface Schaltereintrag {
  readonly komponenteId: string;
  readonly name: string;
  readonly kurzname: string | null;
  /** The text on the switch. */
  readonly kurz: string;
  readonly istMotor: boolean;
  readonly laeuft: boolean;
  readonly seit: string | null;
  readonly laufId: string | null;
  /** Switching on has to ask what it runs on. */
  readonly versorgungWahl: boolean;
  readonly laeuftMit: string | null;
  readonly frageEreignisId: string | null;
  readonly frageStufe: Fragestufe | null;
  readonly zaehler: {
    readonly id: string;
    readonly stand: Kurzstand | null;
    readonly einheit: string;
  } | null;
  /** The last finished runs, newest first. */
  readonly laeufe: readonly LetzterLauf[];
}

/** The switch of a consumer that is no engine. Without a short name it bears the whole name. */
export interface Verbraucherschalter extends Schaltereintrag {
  readonly nachtanken: Nachtanken | null;
  readonly imCockpit: boolean;
}

export interface LetzterLauf {
  readonly id: string;
  readonly start: string;
  readonly stopp: string;
  readonly stunden: number | null;
  readonly standNachher: number | null;
  readonly korrigiert: boolean;
  readonly korrigierbar: boolean;
}
