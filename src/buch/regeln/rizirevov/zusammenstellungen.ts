/** The selections that a user has saved under a name. They belong to no trip and apply to all. */
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { gleichText, vergleicheNamen } from '../../../kern/regeln/sortierung.ts';
import { alsListe, alsText, einzeilig, istTafel } from '../../../kern/regeln/werte.ts';
import { type Optionen, optionen } from './schalter.ts';

export interface Zusammenstellung {
  readonly id: string;
  readonly name: string;
  readonly optionen: Optionen;
}

interface Gespeicherte extends Zusammenstellung {
  readonly erstelltAm: string;
  readonly geaendertAm?: string;
}

export interface Vorlagendokument extends Dokument {
  readonly id: typeof VORLAGEN_DOK;
  readonly vorlagen?: readonly Gespeicherte[];
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    reisebuchvorlagen: Vorlagendokument;
  }
}

const VORLAGEN_DOK = 'reisebuchvorlagen';
export const MAX_ZUSAMMENSTELLUNGEN = 30;
export const MAX_NAME = 60;

/** Saves a selection; one of the same name is replaced and keeps its spelling. */
export function zusammenstellungNeu(
  dok: Vorlagendokument | null,
  name: string,
  opt: unknown,
  jetzt: string,
  neueId: () => string,
): { ok: true; id: string; dokument: Vorlagendokument } | { ok: false; fehler: string } {
  const neuerName = einzeilig(name);
  if (!neuerName) return absage('Bitte gib der Zusammenstellung einen Namen.');
  if (neuerName.length > MAX_NAME) {
    return absage(`Der Name darf höchstens ${MAX_NAME} Zeichen haben.`);
  }
  const bisherige = gespeicherte(dok);
  const gleiche = bisherige.find((eine) => gleichText(eine.name, neuerName));
  if (!gleiche && bisherige.length >= MAX_ZUSAMMENSTELLUNGEN) {
    return absage(
      `Es sind schon ${MAX_ZUSAMMENSTELLUNGEN} Zusammenstellungen gespeichert. Lösche zuerst eine.`,
    );
  }
  const neue = gleiche
    ? { ...gleiche, optionen: optionen(opt), geaendertAm: jetzt }
    : { id: neueId(), name: neuerName, optionen: optionen(opt), erstelltAm: jetzt };
  const vorlagen = gleiche
    ? bisherige.map((eine) => (eine === gleiche ? neue : eine))
    : [...bisherige, neue];
  return { ok: true, id: neue.id, dokument: { id: VORLAGEN_DOK, vorlagen } };
}

/** Nothing when there is none with that identifier. */
export function ohneZusammenstellung(
  dok: Vorlagendokument | null,
  id: string,
): Vorlagendokument | null {
  const bisherige = gespeicherte(dok);
  const vorlagen = bisherige.filter((eine) => eine.id !== id);
  return vorlagen.length < bisherige.length ? { id: VORLAGEN_DOK, vorlagen } : null;
}

/** By name, each with all switches that there are by now. */
export function zusammenstellungenListe(dok: Vorlagendokument | null): Zusammenstellung[] {
  return gespeicherte(dok)
    .map(({ id, name, optionen: opt }) => ({ id, name: alsText(name), optionen: optionen(opt) }))
    .sort((a, b) => vergleicheNamen(a.name, b.name));
}

/** The document may come from a file. */
function gespeicherte(dok: Vorlagendokument | null): Gespeicherte[] {
  return alsListe(dok?.vorlagen).filter((eine): eine is Gespeicherte => istTafel(eine));
}

function absage(fehler: string) {
  return { ok: false as const, fehler };
}
