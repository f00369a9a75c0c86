import type { Kandidaten } from '../kandidat.ts';
import type { Seite } from '../seite.ts';
import { type Form, name, tag } from './formen.ts';

/** Who gets what a document of this kind becomes: a proof, a proof with its vehicle, a cost post. */
export type Empfaenger = 'person' | 'fahrzeug' | 'kosten';

export type Angabentyp = 'text' | 'datum' | 'zahl';

export type Angabe = {
  readonly rolle: string;
  readonly label: string;
  readonly typ: Angabentyp;
  /** The number or caption of the field on the paper. */
  readonly papier: string;
  /** Belongs to the identity of a person. */
  readonly person?: boolean;
  /** What has another form or size was read wrongly. */
  readonly form?: Form;
};

/** The day from which a year of two digits gets its century. */
export type Kontext = { readonly heute: string };

/** Values by role, dates as in 2026-03-09. */
export type Angabenwerte = Readonly<Record<string, string | undefined>>;

export type Bedenken = {
  readonly rolle: string;
  readonly text: string;
  /** Only a hint; any other keeps the values from being saved. */
  readonly hell?: true;
};

export type Art = {
  readonly name: string;
  readonly gehoertZu: Empfaenger;
  readonly welt?: string;
  /** What tells the kind in the text of a page, as `kleinText` gives it, and what it counts. */
  readonly erkennung: readonly (readonly [muster: RegExp, punkte: number])[];
  /** What the paper calls itself, alone in its place. In a sentence another one may name it. */
  readonly titel?: readonly string[];
  /** Words that count even with so many wrong letters, while nothing else tells the kind. */
  readonly unscharf?: readonly (readonly [wort: string, fehler: number, punkte: number])[];
  readonly angaben: readonly Angabe[];
  lesen(seite: Seite, kontext: Kontext): Kandidaten;
  pruefen?(werte: Angabenwerte, kontext: Kontext): Bedenken[];
  readonly eigen?: true;
  /** An own kind is recognised by these lines. */
  readonly schluessel?: readonly string[];
};

export function angabe(
  rolle: string,
  label: string,
  typ: Angabentyp = 'text',
  papier = '',
  form?: Form,
): Angabe {
  return { rolle, label, typ, papier, ...(form && { form }) };
}

/** The identity of the holder, under the numbers that his fields have on the paper. */
export function person(papier: readonly string[] = []): Angabe[] {
  return [
    angabe('nachname', 'Name', 'text', '', name),
    angabe('vorname', 'Vorname', 'text', '', name),
    angabe('geburtsdatum', 'Geburtsdatum', 'datum', '', tag({ zurueck: 110 })),
    angabe('geburtsort', 'Geburtsort', 'text', '', name),
  ].map((eine, i) => ({ ...eine, papier: papier[i] ?? '', person: true }));
}
