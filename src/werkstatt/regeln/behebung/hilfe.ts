/*
 * Gathers help for a fault from what is already entered: similar earlier cases, fitting manuals
 * and workshops to call. `hilfe` joins the three searches, and each also works alone. Cases and
 * documents are compared through word stems, so only the wording counts. Missing lists and fields
 * are expected throughout and end in empty results or default texts.
 */
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { gemeinsame, staemme } from './staemme.ts';

const MAX_AEHNLICH = 3;
const MAX_DOKUMENTE = 8;
/**
 * Less than one shared word, so the same component decides between equal matches but never
 * outweighs a further word: 1.5 beats 1 and loses to 2.
 */
const GLEICHE_KOMPONENTE = 0.5;

/** The kinds of document that can help, the most likely first. */
export const ARTEN_HILFE: readonly string[] = [
  'bedienung',
  'reparaturbuch',
  'wartung',
  'ersatzteile',
];

/** The guest of a shared vehicle gets less than the owner has, so anything may be missing. */
type Angaben<K extends string> = { readonly id: string } & { readonly [key in K]?: string | null };

type Frueherer = Angaben<
  | 'art'
  | 'status'
  | 'bezeichnung'
  | 'beschreibung'
  | 'arbeit'
  | 'gemeldetAm'
  | 'erledigtAm'
  | 'erledigtNotiz'
  | 'komponenteId'
>;
type Dokument = Angaben<'bezeichnung' | 'art' | 'notiz'>;
type Adresse = Angaben<'bezeichnung' | 'art' | 'telefon' | 'ort' | 'ausgeblendet'>;
/**
 * Even the id may be missing, so a fault can be looked up before it is saved.
 */
type Stoerung = Partial<Angaben<'bezeichnung' | 'beschreibung' | 'komponenteId'>>;

/** A fault, and all that is known about its vehicle. */
export interface Lage extends Stoerung {
  /** Stands in for the name. */
  readonly text?: string;
  readonly vorgaenge?: readonly (Frueherer | null)[];
  readonly dokumente?: readonly Dokument[];
  readonly adressen?: readonly Adresse[];
}

export type Aehnlicher = ReturnType<typeof bewertet>;
export type Hilfsdokument = ReturnType<typeof dokumente>[number];

export function hilfe(lage: Lage) {
  // `||` lets an empty name fall back to the free text as well.
  const stoerung = { ...lage, bezeichnung: lage.bezeichnung || lage.text };
  return {
    aehnliche: aehnliche(stoerung, lage.vorgaenge),
    dokumente: dokumente(lage.dokumente, wortlaut(stoerung)),
    werkstaetten: werkstaetten(lage.adressen),
  };
}

/** The earlier cases that share most words with the fault; of equal ones, the later first. */
export function aehnliche(
  neu: Stoerung,
  alte: Lage['vorgaenge'] = [],
  max = MAX_AEHNLICH,
): Aehnlicher[] {
  const gesucht = staemme(wortlaut(neu));
  // The day of completion counts before the day of the report. `bewertet` has already turned empty
  // dates into null, so `??` is enough.
  const wann = (fall: Aehnlicher) => fall.erledigtAm ?? fall.gemeldetAm ?? '';
  return alte
    .flatMap((alt) => {
      if (!alt || alt.id === neu.id) return [];
      const treffer = gemeinsame(gesucht, [wortlaut(alt), alt.arbeit, alt.erledigtNotiz]);
      // Asks first whether the fault has a component at all; otherwise two cases without one would
      // count as the same.
      const gleich = neu.komponenteId && neu.komponenteId === alt.komponenteId;
      // The component alone does not make a case similar: without a shared word it is dropped.
      return treffer > 0 ? bewertet(alt, treffer + (gleich ? GLEICHE_KOMPONENTE : 0)) : [];
    })
    .sort((a, b) => b.punkte - a.punkte || vergleicheTexte(wann(b), wann(a)))
    .slice(0, max);
}

/** Manuals and repair books, those that share a word with the fault first. */
export function dokumente(liste: readonly Dokument[] = [], text = '') {
  // Without text there are no stems, so nothing fits and the order follows kind and then title.
  const gesucht = staemme(text);
  return liste
    .map(({ id, bezeichnung, art, notiz }) => ({
      id,
      bezeichnung: bezeichnung || 'Dokument',
      art: art ?? '',
      notiz: notiz ?? '',
      passt: gemeinsame(gesucht, [bezeichnung, notiz]) > 0,
      rang: ARTEN_HILFE.indexOf(art ?? ''),
    }))
    .filter(({ rang }) => rang >= 0)
    .sort(
      (a, b) =>
        Number(b.passt) - Number(a.passt) ||
        a.rang - b.rang ||
        vergleicheTexte(a.bezeichnung, b.bezeichnung),
    )
    .slice(0, MAX_DOKUMENTE);
}

/**
 * Only an explicit 'ja' hides a workshop; if the flag is missing, it is shown.
 */
export function werkstaetten(adressen: readonly Adresse[] = []) {
  return adressen
    .filter(({ art, ausgeblendet }) => art === 'werkstatt' && ausgeblendet !== 'ja')
    .map(({ id, bezeichnung, telefon, ort }) => ({
      id,
      name: bezeichnung || 'Werkstatt',
      telefon: telefon ?? '',
      ort: ort ?? '',
    }))
    .sort((a, b) => vergleicheTexte(a.name, b.name));
}

/**
 * Brings a case into a fixed shape: whatever is not 'arbeit' counts as a fault, whatever is not
 * 'erledigt' as open. `damals` holds what was done then, without empty texts, and the work only if
 * the case is one.
 */
function bewertet(alt: Frueherer, punkte: number) {
  const arbeit = alt.art === 'arbeit';
  return {
    id: alt.id,
    art: arbeit ? 'arbeit' : 'stoerung',
    status: alt.status === 'erledigt' ? 'erledigt' : 'offen',
    titel: alt.bezeichnung ?? '',
    gemeldetAm: alt.gemeldetAm || null,
    erledigtAm: alt.erledigtAm || null,
    damals: [arbeit ? alt.arbeit : null, alt.erledigtNotiz].flatMap((text) => text || []),
    punkte,
  };
}

/**
 * `join` writes null and undefined as empty text, so a missing description adds no word.
 */
function wortlaut({ bezeichnung, beschreibung }: Stoerung): string {
  return [bezeichnung, beschreibung].join(' ');
}
