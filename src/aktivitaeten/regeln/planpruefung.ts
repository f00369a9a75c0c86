import type { Ausruestungsbefund } from '../../orte/regeln/orte/auswertung.ts';
import type { Benannt } from './aktivitaet.ts';
import type { Befund, Grund } from './aktivitaeten/befaehigung.ts';
import type { Fristbefund, Fristenbilanz } from './aktivitaeten/fristen.ts';
import type { Rolle } from './aktivitaeten/vokabular.ts';

/** What the system knows for and against an activity. It advises and refuses nothing. */
export interface Planpruefung {
  readonly geprueftAm: string;
  /** How many requirements of the vehicle and the areas the persons were held against. */
  readonly anforderungen: number;
  readonly befaehigung: Befaehigung;
  /** Nothing when no area is tested. */
  readonly ausruestung: Ausruestung | null;
  readonly fristen: Fristenlage & { readonly gespann: readonly Gespannfristen[] };
  readonly belegung: { readonly konflikte: readonly Konflikt[] };
}

export interface Befaehigung {
  readonly ergebnis: Befund;
  readonly personen: readonly Personenbefund[];
  readonly gebiet: string | null;
  readonly gebietHinweis: string | null;
  readonly gebietInfo: GebietInfo | null;
}

export interface Personenbefund {
  readonly person: Benannt;
  readonly rolle: Rolle;
  readonly rolleText: string;
  readonly ergebnis: Befund;
  readonly gruende: readonly Grund[];
}

/** The rules of qualification in the tested areas; `id` is the first of these areas. */
export interface GebietInfo extends Benannt {
  readonly regelnGesamt: number;
  readonly greifen: readonly string[];
  readonly nichtGreifen: readonly { readonly bezeichnung: string; readonly grund: string }[];
}

export interface Ausruestung {
  readonly liste: readonly Ausruestungsposten[];
  readonly ergebnis: Befund | null;
}

export interface Ausruestungsposten extends Ausruestungsbefund {
  readonly bezeichnung: string;
  /** The name of the required item. */
  readonly pflicht: string;
}

export interface Fristenlage {
  readonly liste: readonly Fristbefund[];
  readonly zusammenfassung: Fristenbilanz;
}

/** The deadlines of a vehicle that travels along; they never lock. */
export interface Gespannfristen extends Fristenlage {
  readonly fahrzeugId: string;
  readonly name: string;
  readonly artName: string;
  readonly ueber: string;
  readonly tiefe: number;
}

export interface Konflikt extends Benannt {
  readonly vonDatum: string;
  readonly bisDatum: string;
}
