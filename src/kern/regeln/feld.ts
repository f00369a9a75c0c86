import type { Rohwerte } from './werte.ts';

export type Feldtyp =
  | 'text'
  | 'zahl'
  | 'ganzzahl'
  | 'datum'
  | 'zeit'
  | 'auswahl'
  | 'mehrfach'
  | 'reihenfolge'
  | 'fahrzeuge'
  | 'liste'
  | 'mehrzeilig'
  | 'baum'
  | 'zeilen'
  | 'kostenzeilen'
  | 'fotos'
  | 'datei';

export type Wahl = {
  readonly wert: string;
  readonly label: string;
  readonly tiefe?: number;
  /** Explains a choice whose box or button is in sight, quietly below its label. */
  readonly hilfe?: string;
};

/** A choice; a plain text is both its value and its label. */
export type Option = string | Wahl;

/** Describes one field for everything that checks, draws, compares or exports it. */
export interface Feld {
  readonly key: string;
  readonly label: string;
  readonly typ: Feldtyp;
  readonly optionen?: readonly Option[];
  readonly maxLaenge?: number;
  readonly min?: number;
  readonly max?: number;
  /** Dates: the last one that the calendar of the platform offers. */
  readonly spaetestens?: string;
  readonly einheit?: string;
  /** A quantity that can be typed with thousands points, as it is shown. */
  readonly tausender?: boolean;
  readonly hilfe?: string;
  /** What a screen reader calls a line of text or a list, in place of the label. */
  readonly ansage?: string;
  readonly gruppe?: string;
  readonly leerText?: string;
  readonly darstellung?: 'wahl';
  readonly accept?: string;
  readonly kamera?: boolean;
  readonly dateiText?: string;
  readonly koordinate?: 'breite' | 'laenge';
  /** Ordered lists: the greatest length for the values as they stand, and the message beyond it. */
  readonly maxFn?: (werte: Rohwerte) => number | null;
  readonly maxText?: (laenge: number, werte: Rohwerte) => string;
}

/** The most characters of the unit of a feature row, and of its reference quantity. */
export const MAX_EINHEIT = 20;
export const MAX_BEZUG = 40;

export type Zeilentyp = 'text' | 'datum' | 'zahl';

/** The value types of the rows that a user adds to a form of his own. */
export const FELDTYPEN: readonly (Wahl & { readonly wert: Zeilentyp })[] = [
  { wert: 'text', label: 'Text' },
  { wert: 'datum', label: 'Datum' },
  { wert: 'zahl', label: 'Zahl' },
];

export function optWert(option: Option): string {
  return typeof option === 'string' ? option : option.wert;
}

export function optLabel(option: Option): string {
  return typeof option === 'string' ? option : option.label;
}

export const JA_NEIN: readonly Wahl[] = [
  { wert: 'ja', label: 'Ja' },
  { wert: 'nein', label: 'Nein' },
];

export function textfeld(key: string, label: string, hilfe?: string): Feld {
  return { key, label, typ: 'text', ...(hilfe && { hilfe }) };
}

export function auswahl(
  key: string,
  label: string,
  optionen: readonly Wahl[],
  hilfe?: string,
): Feld {
  return { key, label, typ: 'auswahl', optionen, ...(hilfe && { hilfe }) };
}

/** One of a few choices, all in sight, from their labels by value. */
export function wahlknoepfe(key: string, label: string, texte: Record<string, string>): Feld {
  const optionen = Object.entries(texte).map(([wert, text]) => ({ wert, label: text }));
  return { key, label, typ: 'auswahl', darstellung: 'wahl', optionen };
}

/** The label of a value, or nothing where the list does not offer it. */
export function labelVon(liste: readonly Wahl[], wert: unknown): string | null {
  return liste.find((wahl) => wahl.wert === wert)?.label ?? null;
}
