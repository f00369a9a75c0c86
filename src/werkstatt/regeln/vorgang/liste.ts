/*
 * Prepares cases and decisions for display: it pairs a case with the name of its component, puts
 * the entries in order, counts the open ones and picks the decision that counts. The functions
 * share no state and return new objects, so the lists passed in stay as they were. What counts as
 * open and how heavily a case weighs comes from einsatz.ts.
 */
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheNamen, vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { neuester } from '../../../kern/regeln/verlauf.ts';
import { type Komponentenstand, komponentenName } from '../../../komponenten/regeln/komponente.ts';
import { istOffen, rang } from './einsatz.ts';
import type { Entscheidung, Vorgang, Vorgangsstand, Vorgangswerte } from './vorgang.ts';

export interface VorgangEintrag {
  readonly vorgang: Vorgang;
  readonly aktuell: Vorgangsstand;
  readonly komponenteId: string | null;
  /** The name of the component; none for a case of the vehicle itself. */
  readonly besitzer: string | null;
}

/** The open cases of a vehicle, and how many of them restrict it in either way. */
export interface Vorgangszahlen {
  /**
   * Also counts open cases with the impact 'keine', so it can exceed the sum of the other two:
   * open cases with 'nicht', 'bedingt' and 'keine' give 3, 1 and 1.
   */
  readonly offen: number;
  readonly nicht: number;
  readonly bedingt: number;
}

/** The decisions of one case that count, by activity. */
export type Entscheidungen = Record<
  string,
  { entscheidung: Entscheidung['entscheidung']; am: string }
>;

export function vorgangEintrag(
  vorgang: Vorgang,
  aktuell: Vorgangsstand,
  komponenten: readonly Komponentenstand[],
): VorgangEintrag {
  const komponenteId = vorgang.komponenteId ?? null;
  // A null id short-circuits to a null owner, so the name is looked up only for a case of a
  // component.
  const besitzer = komponenteId && komponentenName(komponenten, komponenteId);
  return { vorgang, aktuell, komponenteId, besitzer };
}

/** What restricts most comes first, then the newest. */
export function vorgangSortieren(liste: readonly VorgangEintrag[]): VorgangEintrag[] {
  // `||` moves on to the next criterion when one ties at 0. Rank and date compare b with a and so
  // run downwards, names run upwards.
  return liste.toSorted(
    ({ aktuell: { werte: a } }, { aktuell: { werte: b } }) =>
      rang(b) - rang(a) ||
      vergleicheTexte(stichtag(b), stichtag(a)) ||
      vergleicheNamen(a.bezeichnung, b.bezeichnung),
  );
}

export function vorgaengeZaehlen(wertListe: readonly Vorgangswerte[]): Vorgangszahlen {
  const offene = wertListe.filter(istOffen);
  const mit = (auswirkung: string) => offene.filter((w) => w.auswirkung === auswirkung).length;
  return { offen: offene.length, nicht: mit('nicht'), bedingt: mit('bedingt') };
}

/** By case. */
export function neuesteEntscheidungen(
  entscheidungen: readonly Entscheidung[],
): Map<string, Entscheidungen> {
  const jeVorgang = gruppiere(entscheidungen, ({ vorgangId }) => vorgangId);
  return new Map([...jeVorgang].map(([vorgangId, liste]) => [vorgangId, jeAktivitaet(liste)]));
}

function jeAktivitaet(entscheidungen: readonly Entscheidung[]): Entscheidungen {
  // Groups by activity within one case; a group without a newest entry yields an empty array,
  // which `flatMap` drops.
  const geltende = [...gruppiere(entscheidungen, (e) => e.aktivitaetId).values()].flatMap(
    (liste) => neuester(liste) ?? [],
  );
  return Object.fromEntries(
    geltende.map((e) => [e.aktivitaetId, { entscheidung: e.entscheidung, am: e.erstelltAm }]),
  );
}

/**
 * An open case is dated by its report, a closed one by its completion. A missing date becomes an
 * empty text, so the comparison gets strings.
 */
function stichtag(werte: Vorgangswerte): string {
  return (istOffen(werte) ? werte.gemeldetAm : werte.erledigtAm) ?? '';
}
