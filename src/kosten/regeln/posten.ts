import type { Fahrzeug, Fahrzeugeintrag } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { vergleicheNamen, vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import {
  neuerVerlaufEintrag,
  type Objekt,
  type Stand,
  type Verlaufsschritt,
} from '../../kern/regeln/verlauf.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import type { Dokumentstand } from '../../papiere/regeln/dokument.ts';
import { auswahl, felderAlle } from './kosten/felder.ts';

/** An amount of one vehicle. What it is for and what it belongs to are values of its history. */
export interface Posten extends Objekt {
  readonly fahrzeugId: string;
  /** The borrower who entered it. */
  readonly gast?: { readonly name: string };
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    kosten: Posten;
  }
}

/**
 * The queue of all who write posts, kinds, payment means or bookings: names stay unique, and a
 * count sees the balance as it is. It is taken before the queue of a post's history.
 */
export const KOSTENSCHLANGE = 'kosten';

export type Postenstand = Stand<Posten>;

/** A post with the names of what it refers to. */
export type Kostenposten = Postenstand & { readonly [V in Verweis as `${V}Name`]: string | null };

export interface PostenGeladen extends Kostenposten {
  /** Newest first, with names in place of identifiers. */
  readonly verlauf: readonly Verlaufsschritt[];
  readonly fahrzeug: Fahrzeug;
  readonly fahrzeugAktuell: Fahrzeugeintrag;
  readonly dokumente: readonly Dokumentstand[];
}

/** The names by identifier, for each kind of reference. */
export type Kostennamen = { readonly [V in Verweis]: ReadonlyMap<string, string> };

type Verweis = keyof typeof VERWEISE;

/** The value that holds a reference, and the name that stands in when its target is gone. */
const VERWEISE = {
  komponente: { key: 'komponenteId', ersatz: 'Komponente' },
  aktivitaet: { key: 'aktivitaetId', ersatz: 'Aktivität' },
  vorgang: { key: 'vorgangId', ersatz: 'Vorgang' },
  ort: { key: 'ortId', ersatz: 'Ort' },
  art: { key: 'kostenart', ersatz: 'Art' },
  zahlung: { key: 'bezahltMit', ersatz: 'Zahlungsmittel' },
} as const;

/** The record of a new post and its first entry, to be written together. */
export function postenSaetze(angaben: Omit<Posten, 'id'>, werte: Werte) {
  const id = neueId('ko');
  const eintrag = neuerVerlaufEintrag('kosten', id, 1, werte, null, angaben.erstelltAm);
  return [
    { tabelle: 'kosten', objekt: { id, ...angaben } },
    { tabelle: 'verlaeufe', objekt: eintrag },
  ] as const;
}

export function mitNamen({ objekt, aktuell }: Postenstand, namen: Kostennamen): Kostenposten {
  const name = (verweis: Verweis) => {
    const id = alsText(aktuell.werte[VERWEISE[verweis].key]);
    return id ? (namen[verweis].get(id) ?? VERWEISE[verweis].ersatz) : null;
  };
  return {
    objekt,
    aktuell,
    komponenteName: name('komponente'),
    aktivitaetName: name('aktivitaet'),
    vorgangName: name('vorgang'),
    ortName: name('ort'),
    artName: name('art'),
    zahlungName: name('zahlung'),
  };
}

/** The fields of a post's history, in which every reference reads as a name. */
export function verlaufsfelder(namen: Kostennamen): Feld[] {
  const verweise = Object.keys(VERWEISE) as Verweis[];
  return felderAlle().map((feld) => {
    const verweis = verweise.find((name) => VERWEISE[name].key === feld.key);
    if (!verweis) return feld;
    const optionen = [...namen[verweis]].map(([wert, label]) => ({ wert, label }));
    return auswahl(feld.key, feld.label, optionen);
  });
}

/** The latest date first, on one day by name. */
export function kostenSortieren<P extends Postenstand>(posten: readonly P[]): P[] {
  const datum = (werte: Werte) => alsText(werte['datum']);
  return posten.toSorted(
    ({ aktuell: { werte: a } }, { aktuell: { werte: b } }) =>
      vergleicheTexte(datum(b), datum(a)) || vergleicheNamen(a['bezeichnung'], b['bezeichnung']),
  );
}
