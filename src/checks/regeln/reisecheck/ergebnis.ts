import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import type { Kategorie, Recherche, Status, Subjektart, Vertrauen } from './vokabular.ts';

/** A source that the research names. Its address comes from outside: only `gespeicherterLink` draws it. */
export interface Quelle {
  readonly titel: string;
  readonly url: string;
  readonly herausgeber: string;
  readonly amtlich: boolean;
  readonly stand: string;
}

export interface Anforderung {
  readonly id: string;
  readonly bereich: string;
  readonly kategorie: Kategorie;
  /** The key of the request that it concerns, or one that nobody knows. */
  readonly subjekt: string;
  readonly subjektArt: Subjektart;
  readonly verkehr: string;
  readonly anforderung: string;
  readonly nachweisArt: string;
  readonly status: Status;
  readonly beleg: string;
  readonly erklaerung: string;
  readonly vertrauen: Vertrauen;
  /** The sources contradict each other. */
  readonly widerspruch: boolean;
  readonly quellen: readonly Quelle[];
}

/** The answer of the research service in the form that is stored. */
export interface Ergebnis {
  readonly zusammenfassung: string;
  readonly recherche: Recherche;
  readonly warnungen: readonly string[];
  readonly route: {
    readonly status: string;
    readonly zusammenfassung: string;
    readonly annahmen: readonly string[];
    readonly hinweise: readonly string[];
  };
  readonly anforderungen: readonly Anforderung[];
}

/** What the service says of itself. */
export interface Dienstangaben {
  readonly modell: string;
  readonly anfrageId: string;
  readonly recherchiertAm: string | null;
}

/** A stored answer may have come with a damaged file: what is no list counts as none. */
export function anforderungenVon(ergebnis: Partial<Ergebnis> | null | undefined): Anforderung[] {
  return tafeln<Anforderung>(ergebnis?.anforderungen).map((anforderung) => ({
    ...anforderung,
    quellen: tafeln<Quelle>(anforderung.quellen),
  }));
}

function tafeln<T>(liste: unknown): T[] {
  return alsListe(liste).filter(istTafel) as T[];
}
