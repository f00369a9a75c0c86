// What the flow behind a button works with, and what it reports.
import { alsListe, alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import type * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import type { Gestartet, Gestoppt } from '../../../zaehler/regeln/lauf.ts';
import type { Ereigniskern } from '../geladen.ts';
import { type Zusammenstellung, zusammenstellung } from './zusammenstellung.ts';

/** An event, what its kind asks and does, and the answers as the form gave them. */
export interface Ablauf {
  readonly geladen: Ereigniskern;
  readonly z: Zusammenstellung;
  readonly antworten: Rohwerte;
  /** The chosen action of supply or disposal. */
  readonly vorgang: Tanken.Versorgungsvorgang | null;
  /** Of the substance in the chosen tank. */
  readonly dichte: number | null;
}

export interface Ablaufergebnis {
  readonly id: string;
  readonly zusammenstellung: Zusammenstellung;
  readonly kostenId: string | null;
  readonly kostenNeu: boolean;
  readonly kostenart: string | null;
  /** Without a name it is the place that the event had before. */
  readonly zielOrt: {
    readonly id: string;
    readonly name: string | null;
    readonly neu: boolean;
  } | null;
  readonly betrag: number | null;
  readonly ziel: string | null;
  readonly navi: boolean;
  readonly tank: Tankbericht | null;
  readonly tankSchonGebucht: boolean;
  readonly lauf: Laufbericht | null;
  readonly laufSchonGebucht: boolean;
  readonly vorgang: {
    readonly id: string;
    readonly einschraenkung: string;
    readonly frist: string | null;
  } | null;
  readonly vorgangSchonDa: boolean;
  readonly vorgangId: string | null;
}

export interface Tankbericht {
  readonly tankId: string;
  readonly name: string;
  readonly setzen: boolean;
  readonly fuellstand: number | null;
  readonly art: Tanken.Fuellstandart | null;
  readonly zeilen: readonly string[];
  readonly hinweise: readonly string[];
  /** These two only when the whole chain was computed again. */
  readonly kette?: true;
  readonly nachgetragen?: boolean;
}

export type Laufbericht = (Gestartet | Gestoppt) & {
  readonly verbraucherId: string;
  readonly art: 'ein' | 'aus';
};

type Fragend = Pick<Ablauf, 'z' | 'antworten'>;

/** A kind that no longer exists asks and does nothing. */
export function zusammenstellungVon({ art, arten }: Ereigniskern): Zusammenstellung {
  return zusammenstellung(arten.find(({ objekt }) => objekt.id === art?.id)?.aktuell.werte);
}

export function fragt({ z }: Pick<Ablauf, 'z'>, frage: string): boolean {
  return z.fragen.includes(frage);
}

/** Whether the kind has one of these effects. */
export function bewirkt({ z }: Pick<Ablauf, 'z'>, ...wirkungen: string[]): boolean {
  return wirkungen.some((wirkung) => z.wirkungen.includes(wirkung));
}

/** An answer to a question that the kind does not ask counts as empty. */
export function antwort(ablauf: Fragend, frage: string, key = frage): string {
  return fragt(ablauf, frage) ? alsText(ablauf.antworten[key]) : '';
}

export function bewirktTank(ablauf: Pick<Ablauf, 'z'>): boolean {
  return bewirkt(ablauf, 'fuellstand', 'verbrauch', 'reichweite');
}

/**
 * Whether a question that its kind can't do without has no value yet, whoever could have given one: an
 * effect waits for it, or it is the only one. A visit is no value of the event. Which sail was set or
 * reefed only matters, and can only be said, where the boat has some.
 */
export function istUnbeantwortet(geladen: Ereigniskern, hatSegel = false): boolean {
  const z = zusammenstellungVon(geladen);
  if (bewirktTank({ z })) return !schonGebucht({ geladen }).tank;
  const { werte } = geladen.aktuell;
  // An action of supply may cost nothing.
  const kosten = fragt({ z }, 'vorgang') ? [] : ['kosten', 'kostenTreibstoff'];
  const fragen: [frage: string, wert: unknown, ...wirkungen: string[]][] = [
    ['text', werte.text, 'vorgang'],
    ['foto', werte.dateiName],
    ['ziel', werte['ziel'], 'navi'],
    ['betrag', werte.betrag, ...kosten],
    ['verbraucher', werte['verbraucherId'], 'verbraucherEin', 'verbraucherAus'],
    ['ort', null, 'besuch'],
    ['segel', !hatSegel || alsListe(werte['segelIds']).length > 0, 'segelGesetzt', 'segelGerefft'],
  ];
  return fragen.some(
    ([frage, wert, ...wirkungen]) =>
      !wert && (bewirkt({ z }, ...wirkungen) || z.fragen.join() === frage),
  );
}

export function laufArtVon(ablauf: Ablauf): Laufbericht['art'] | null {
  if (bewirkt(ablauf, 'verbraucherEin')) return 'ein';
  return bewirkt(ablauf, 'verbraucherAus') ? 'aus' : null;
}

/** The marks on an event keep each effect from running twice, however often it is sent. */
export function schonGebucht({ geladen }: Pick<Ablauf, 'geladen'>) {
  const { tankGebucht, laufGebucht, kostenId } = geladen.aktuell.werte;
  return {
    tank: !!tankGebucht,
    lauf: !!laufGebucht,
    kostenId: alsText(kostenId) || null,
    vorgangId: geladen.ereignis.vorgangId || null,
  };
}
