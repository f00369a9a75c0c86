import type { Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import type { FestgehaltenePruefung } from './logbuch/festgehalten.ts';
import type { Quelle, ZeitHerkunft } from './logbuch/herkunft.ts';
import type { Positionsnamen } from './logbuch/ortsnamen.ts';
import type { PositionAenderung, Positionswerte } from './logbuch/position.ts';
import type { SchnellDokument } from './logbuch/schnellknoepfe.ts';
import type { Zuordnung } from './logbuch/zuordnung.ts';

export type JaNein = 'ja' | 'nein';

/** A history entry whose values are known. */
export type EintragMit<W extends Werte> = Omit<VerlaufEintrag, 'werte'> & { readonly werte: W };

/** One day of an activity. */
export interface Tagesabschnitt extends Objekt {
  readonly aktivitaetId: string;
  readonly herkunft: 'vorbereitet' | 'hand';
}

export type AbschnittWerte = Werte & {
  datum: string;
  beginnZeit?: string | null;
  endeZeit?: string | null;
  /** Older days name start and destination as free text. */
  von?: string | null;
  nach?: string | null;
  notiz?: string | null;
  zielTatsaechlich?: string | null;
  abschlussNotiz?: string | null;
  startOrtId?: string | null;
  zielOrtId?: string | null;
  wetterHand?: string | null;
  ausgeblendet?: JaNein;
};

/** The check at the start of a day. It has no history: each new one is a record of its own. */
export interface Tagespruefung extends Objekt {
  readonly aktivitaetId: string;
  readonly abschnittId: string;
  readonly stand: FestgehaltenePruefung;
}

/** An event stays with its activity and its day for life, whatever date it is given. */
export interface Ereignis extends Objekt {
  readonly aktivitaetId: string;
  readonly abschnittId: string;
  readonly vorgangId?: string;
}

/** The kit, the tank chain and the manoeuvres keep further values in the same entries. */
export type EreignisWerte = Werte &
  Partial<Positionswerte> & {
    artId: string;
    datum: string;
    zeit: string;
    text?: string | null;
    quelle?: Quelle;
    quelleName?: string | null;
    zeitHerkunft?: ZeitHerkunft | null;
    /** In which a date and time were typed, such as +02:00. */
    zeitzone?: string | null;
    zielOrtId?: string | null;
    ausgeblendet?: JaNein;
    nachgetragen?: JaNein;
    nachgetragenAm?: string | null;
    dateiName?: string | null;
    dateiTyp?: string | null;
    dateiGroesse?: number | null;
    geraetId?: string | null;
  };

export type EreignisEintrag = EintragMit<EreignisWerte> & {
  readonly positionAenderung?: PositionAenderung;
};

/** A record with its current entry, and with all its entries from the first to that one. */
interface MitEintraegen<O, E> {
  readonly objekt: O;
  readonly aktuell: E;
  readonly eintraege: readonly E[];
}

export type Abschnittstand = MitEintraegen<Tagesabschnitt, EintragMit<AbschnittWerte>>;
export type Ereignisstand = MitEintraegen<Ereignis, EreignisEintrag>;

export type EreignisartWerte = Werte & {
  bezeichnung: string;
  ausgeblendet?: JaNein;
  /** Without one the kind applies to every vehicle. */
  zuordnung?: Zuordnung;
  giltImStatus?: string;
  danachStatus?: string;
  /** The older form of `fragen` and `wirkungen`; it counts only while both are absent. */
  aktion?: string;
  fragen?: string[];
  wirkungen?: string[];
  checkliste?: string;
};

/** An event kind with its current values. */
export interface Ereignisart {
  readonly objekt: Objekt;
  readonly aktuell: EintragMit<EreignisartWerte>;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    tagesabschnitte: Tagesabschnitt;
    tagespruefungen: Tagespruefung;
    ereignisse: Ereignis;
    ereignisarten: Objekt;
  }
  interface Dokumente {
    schnellknoepfe: SchnellDokument;
    positionsnamen: Positionsnamen;
  }
}
