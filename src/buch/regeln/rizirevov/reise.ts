/** A trip with all that a book can take from it, read and named, but not yet chosen. */
import type { Zeitspanne } from '../../../cockpit/regeln/fahrt/index.ts';
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Tankungsverbrauch } from '../../../komponenten/regeln/tanken/index.ts';
import type { PositionAenderung } from '../../../logbuch/regeln/logbuch/index.ts';

export interface Rohreise {
  readonly id: string;
  readonly titel: string;
  readonly vonDatum: string;
  readonly bisDatum: string;
  readonly welt: Welt;
  /** Of the planned distances. */
  readonly einheit: string;
  readonly fahrzeug: { readonly name: string; readonly artName: string };
  readonly art: string;
  readonly start: string;
  readonly ziel: string;
  readonly zwischenziele: readonly string[];
  readonly gebiet: string;
  readonly notiz: string;
  readonly besatzung: readonly { readonly name: string; readonly rolle: string }[];
  readonly tiere: readonly string[];
  /** The visible days in the order of the logbook. */
  readonly tage: readonly Rohtag[];
  readonly streckeSumme: number;
  /** The visible visits in the order of time. */
  readonly besuche: readonly Rohbesuch[];
  /** The kind of each place that has one. */
  readonly ortarten: ReadonlyMap<string, string>;
  /** Those of hidden days too. */
  readonly rohEreignisse: readonly Rohereignis[];
  /** The days and entries that are hidden; maps from before may still show them. */
  readonly verborgen: readonly string[];
  readonly ruderzeiten: readonly { name: string; minuten: number; abschnitte: number }[];
  readonly motorzeiten: readonly Motorzeit[];
  readonly kosten: Reisekosten | null;
}

export interface Rohtag {
  readonly id: string;
  readonly datum: string;
  readonly beginn: string;
  readonly ende: string;
  readonly start: string;
  readonly ziel: string;
  /** Older days name start and goal as free text. */
  readonly von: string;
  readonly nach: string;
  readonly strecke: number | null;
  readonly verantwortlicher: string;
  readonly wetter: string;
  readonly notiz: string;
  readonly abschlussZiel: string;
  readonly abschlussNotiz: string;
  readonly ereignisse: readonly Roheintrag[];
}

/** A line of the logbook; all but `ereignis` are written by the system. */
export interface Roheintrag {
  readonly id: string;
  readonly kind: 'ereignis' | 'wechsel' | 'ruder';
  readonly datum: string;
  readonly zeit: string;
  readonly art: string;
  readonly text: string;
  readonly ort: string;
  readonly hatFoto: boolean;
  readonly ausgeblendet: boolean;
  readonly nachgetragen: boolean;
  readonly nachgetragenAm: string | null;
  readonly geaendert: boolean;
  readonly positionAenderungen: readonly PositionAenderung[];
  readonly breite: number | null;
  readonly laenge: number | null;
  readonly positionQuelle: string | null;
  readonly quelle: string;
  readonly quelleName: string | null;
  readonly zeitHerkunft: string | null;
}

export interface Rohbesuch {
  readonly ort: string;
  readonly datum: string;
  readonly zeit: string;
  readonly notiz: string;
  /** None on a day that ended elsewhere. */
  readonly ortId: string | null;
}

/** An event as it is stored: its text is the user's alone. */
export interface Rohereignis {
  readonly id: string;
  readonly abschnittId: string;
  readonly artName: string;
  readonly datum: string;
  readonly zeit: string;
  readonly text: string;
  /** When the drive that it tells of began and ended, where it knows. */
  readonly fahrt: Zeitspanne | null;
  readonly ausgeblendet: boolean;
  readonly tankGebucht: boolean;
  readonly tankArt: string | null;
  readonly menge: number | null;
  readonly kraftstoff: string;
  readonly tankId: string;
  readonly tankName: string;
  readonly verbrauch: Tankungsverbrauch | null;
  /** In words. */
  readonly einschraenkung: string;
}

export interface Motorzeit {
  readonly name: string;
  readonly minuten: number;
  readonly laeufe: number;
}

export interface Reisekosten {
  readonly gesamt: number;
  readonly fahrzeug: number;
  readonly reisekasse: number;
  readonly proPerson: number | null;
  readonly proTag: number | null;
}

export const LEERE_REISE: Rohreise = {
  id: '',
  titel: '',
  vonDatum: '',
  bisDatum: '',
  welt: 'land',
  einheit: 'km',
  fahrzeug: { name: '', artName: '' },
  art: '',
  start: '',
  ziel: '',
  zwischenziele: [],
  gebiet: '',
  notiz: '',
  besatzung: [],
  tiere: [],
  tage: [],
  streckeSumme: 0,
  besuche: [],
  ortarten: new Map(),
  rohEreignisse: [],
  verborgen: [],
  ruderzeiten: [],
  motorzeiten: [],
  kosten: null,
};

/** A name and what stands beside it, in the page as in the PDF. */
export type Zeile = readonly [name: string, wert: string];

/** The rows that say something. */
export function gefuellt(...zeilen: Zeile[]): Zeile[] {
  return zeilen.filter(([, wert]) => wert !== '');
}
