import { istAusgeblendet } from './ausblenden.ts';
import type { Feld } from './feld.ts';
import { neueId } from './kennung.ts';
import { gruppiere } from './listen.ts';
import type { Satz } from './saetze.ts';
import { vergleicheNamen } from './sortierung.ts';
import type { Tabelle } from './tabellen.ts';
import { istTafel, type Wert, type Werte } from './werte.ts';

/** The kinds of object whose history is kept in `verlaeufe`, each with the store of its records. */
const ARTEN = {
  zaehler: 'zaehler',
  frist: 'fristen',
  vorgang: 'vorgaenge',
  adresse: 'adressen',
  kosten: 'kosten',
  kostenart: 'kostenarten',
  zahlungsmittel: 'zahlungsmittel',
  kassenbuchung: 'kassenbuchungen',
  kostenstamm: 'kostenstamm',
  besuch: 'besuche',
  ort: 'orte',
  standort: 'standorte',
  fahrzeugstandort: 'fahrzeuge',
  gebiet: 'gebiete',
  regel: 'regeln',
  dokument: 'dokumente',
  person: 'personen',
  tier: 'tiere',
  nachweisart: 'nachweisarten',
  nachweis: 'nachweise',
  aktivitaetsart: 'aktivitaetsarten',
  anforderung: 'anforderungen',
  aktivitaet: 'aktivitaeten',
  besatzung: 'besatzung',
  verantwortung: 'verantwortung',
  ereignisart: 'ereignisarten',
  tagesabschnitt: 'tagesabschnitte',
  ereignis: 'ereignisse',
  route: 'routen',
} as const;

export type Objekttyp = keyof typeof ARTEN;

export const OBJEKTTYPEN = Object.keys(ARTEN) as readonly Objekttyp[];

export function tabelleVon(typ: Objekttyp): Tabelle {
  return ARTEN[typ];
}

/**
 * One numbered state of an object. Entries are only ever appended: 1, 2, 3 … without gaps, each
 * holding the complete values and naming the entry it corrects.
 */
export interface Eintrag extends Satz {
  readonly nr: number;
  readonly werte: Werte;
  readonly quelle: string;
  readonly korrekturZu: string | null;
  /** What its user saw, where that stands in no earlier entry. */
  readonly davor?: Werte;
  readonly erstelltAm: string;
  /** The entries of several devices that it lays together. */
  readonly vereint?: readonly string[];
  /** The borrower who wrote the entry. */
  readonly gast?: { readonly name: string };
}

export interface VerlaufEintrag extends Eintrag {
  readonly objektTyp: Objekttyp;
  readonly objektId: string;
}

declare module './saetze.ts' {
  interface Saetze {
    verlaeufe: VerlaufEintrag;
  }
}

/** A base record: identity and references, never values. */
export interface Objekt extends Satz {
  readonly datenraumId?: string | null;
  readonly erstelltAm: string;
}

export interface Aenderung {
  readonly key: string;
  readonly label: string;
  readonly feld: Feld;
  readonly alt: Wert;
  readonly neu: Wert;
}

export interface Verlaufsschritt<E extends Eintrag = Eintrag> {
  readonly eintrag: E;
  readonly vorher: E | null;
  readonly aenderungen: readonly Aenderung[];
  /** The kind of step where it is more than a correction. */
  readonly art?: 'korrektur' | 'verschoben' | 'ausgeblendet' | 'eingeblendet';
}

export interface Geladen<O = Objekt, E extends Eintrag = Eintrag> {
  readonly objekt: O;
  readonly aktuell: E;
  readonly verlauf: readonly Verlaufsschritt<E>[];
}

export interface Stand<O> {
  readonly objekt: O;
  readonly aktuell: VerlaufEintrag;
}

/** Builds an entry without writing it, for writers that store it together with other records. */
export function neuerVerlaufEintrag(
  typ: Objekttyp,
  objektId: string,
  nr: number,
  werte: Werte,
  korrekturZu: string | null,
  jetzt: string,
): VerlaufEintrag {
  return {
    id: neueId('vl'),
    objektTyp: typ,
    objektId,
    nr,
    werte,
    quelle: 'hand',
    korrekturZu,
    erstelltAm: jetzt,
  };
}

/** The history of one object, newest entry first, each with what it changed. */
export function verlaufAus<E extends Eintrag>(
  eintraege: readonly E[],
  felder: readonly Feld[] = [],
): Verlaufsschritt<E>[] {
  return eintraege
    .filter(hatWerte)
    .sort(nachNr)
    .map((eintrag, i, alle) => {
      const vorher = alle[i - 1] ?? null;
      const aenderungen = vorher ? unterschiedeFelder(felder, vorher.werte, eintrag.werte) : [];
      return { eintrag, vorher, aenderungen };
    })
    .reverse();
}

/** The history with the changes of some fields in words, where they hold identifiers or codes. */
export function verlaufInWorten<E extends Eintrag>(
  verlauf: readonly Verlaufsschritt<E>[],
  worte: Readonly<Record<string, (wert: Wert) => string | null>>,
): Verlaufsschritt<E>[] {
  return verlauf.map((schritt) => ({
    ...schritt,
    aenderungen: schritt.aenderungen.map((aenderung) => {
      const text = worte[aenderung.key];
      if (!text) return aenderung;
      const feld: Feld = { ...aenderung.feld, typ: 'text' };
      return { ...aenderung, feld, alt: text(aenderung.alt), neu: text(aenderung.neu) };
    }),
  }));
}

const BEZEICHNUNG: Feld = { key: 'bezeichnung', label: 'Bezeichnung', typ: 'text' };

/** The differences in the name and in the given fields; keys outside the list are not compared. */
export function unterschiedeFelder(felder: readonly Feld[], alt: Werte, neu: Werte): Aenderung[] {
  const mitNamen = felder.some(({ key }) => key === BEZEICHNUNG.key);
  return (mitNamen ? felder : [BEZEICHNUNG, ...felder]).flatMap((feld) => {
    const vorher = alt[feld.key] ?? null;
    const nachher = neu[feld.key] ?? null;
    if (gleich(vorher, nachher)) return [];
    return [{ key: feld.key, label: feld.label, feld, alt: vorher, neu: nachher }];
  });
}

/** None equals an empty list but not an empty text; the order in a list counts. */
export function gleich(a: Wert | undefined, b: Wert | undefined): boolean {
  if (a === b) return true;
  if (istTafel(a) && istTafel(b)) return JSON.stringify(a) === JSON.stringify(b);
  const listeA = a ?? [];
  const listeB = b ?? [];
  if (!Array.isArray(listeA) || !Array.isArray(listeB)) return false;
  return JSON.stringify(listeA) === JSON.stringify(listeB);
}

export function gleicheWerte(a: Werte, b: Werte): boolean {
  return Object.keys({ ...a, ...b }).every((key) => gleich(a[key], b[key]));
}

/** The objects of the data room with their current entries, by name. */
export function sammle<O extends Objekt>(
  raum: { readonly datenraumId: string | null },
  objekte: readonly O[],
  verlaeufe: readonly VerlaufEintrag[],
  typ: Objekttyp,
): Stand<O>[] {
  const eigene = objekte.filter((objekt) => objekt.datenraumId === raum.datenraumId);
  return neuesteStaende(eigene, verlaeufe, typ)
    .map(({ objekt, aktuell }) => ({ objekt, aktuell }))
    .sort(nachName);
}

/** The current entry of each object, in the given order; objects without an entry drop out. */
export function neuesteStaende<O extends Satz>(
  objekte: readonly O[],
  verlaeufe: readonly VerlaufEintrag[],
  typ: Objekttyp,
): (Stand<O> & { readonly eintraege: readonly VerlaufEintrag[] })[] {
  const jeObjekt = gruppiere(
    verlaeufe.filter((eintrag) => eintrag.objektTyp === typ && hatWerte(eintrag)),
    (eintrag) => eintrag.objektId,
  );
  return objekte.flatMap((objekt) => {
    const eintraege = (jeObjekt.get(objekt.id) ?? []).sort(nachNr);
    const aktuell = eintraege.at(-1);
    return aktuell ? [{ objekt, aktuell, eintraege }] : [];
  });
}

/** An entry from a damaged file may lack them; it is skipped. */
export function hatWerte({ werte }: Eintrag): boolean {
  return istTafel(werte);
}

/** Of equal names the visible one comes first: whoever looks for a name gets what is on offer. */
export function nachName(
  a: { readonly aktuell: Eintrag },
  b: { readonly aktuell: Eintrag },
): number {
  return (
    vergleicheNamen(a.aktuell.werte?.['bezeichnung'], b.aktuell.werte?.['bezeichnung']) ||
    Number(istAusgeblendet(a)) - Number(istAusgeblendet(b))
  );
}

export function nachNr(a: { readonly nr: number }, b: { readonly nr: number }): number {
  return a.nr - b.nr;
}

export function neuester<E extends { readonly nr: number }>(eintraege: readonly E[]): E | null {
  return eintraege.reduce<E | null>(
    (bisher, e) => (bisher && bisher.nr >= e.nr ? bisher : e),
    null,
  );
}
