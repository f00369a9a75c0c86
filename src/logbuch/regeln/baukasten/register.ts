/*
 * Looks up, normalises and extends the two module-level lists of questions and effects. Readers
 * get clones, while registration pushes into the shared arrays themselves, so a new entry shows up
 * in lookups, normal forms and options from then on. Both lists go through the same helpers, which
 * works because an effect has all the fields of a question.
 */
import { alsListe, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { FRAGEN, type Frage } from './fragen.ts';
import { WIRKUNGEN, type Wirkung } from './wirkungen.ts';

type Register<E extends Frage = Frage> = readonly E[];

const BEDINGUNGEN = ['braucht', 'brauchtEine', 'brauchtWirkung', 'nichtMit'] as const;

export function fragen(): Frage[] {
  return structuredClone(FRAGEN);
}

export function wirkungen(): Wirkung[] {
  return structuredClone(WIRKUNGEN);
}

export function frage(id: unknown): Frage | null {
  return eintragIn(FRAGEN, id);
}

export function wirkung(id: unknown): Wirkung | null {
  return eintragIn(WIRKUNGEN, id);
}

export function frageRegistrieren(eintrag?: Rohwerte | null): boolean {
  return aufnehmen(FRAGEN, eintrag);
}

export function wirkungRegistrieren(eintrag?: Rohwerte | null): boolean {
  return aufnehmen(WIRKUNGEN, eintrag);
}

/** The known identifiers of a list, each once, in the order of the register. */
export function fragenNormal(liste: unknown): string[] {
  return normalform(FRAGEN, liste);
}

export function wirkungenNormal(liste: unknown): string[] {
  return normalform(WIRKUNGEN, liste);
}

/** A copy, so that no caller changes a register. */
export function eintragIn<E extends Frage>(register: Register<E>, id: unknown): E | null {
  // The identifier is compared as a string, with null and undefined read as an empty one, which
  // registration never accepts.
  return structuredClone(register.find((eintrag) => eintrag.id === String(id ?? '')) ?? null);
}

/** What every new entry needs; nothing when it lacks some of it or its identifier is taken. */
export function grundangaben(register: Register, eintrag?: Rohwerte | null): Frage | null {
  const text = (key: string) => String(eintrag?.[key] ?? '');
  const neu = { id: text('id'), name: text('name'), hilfe: text('hilfe') };
  // An empty help text is accepted; an empty identifier or name is not.
  return neu.id && neu.name && !eintragIn(register, neu.id) ? neu : null;
}

function aufnehmen(register: Frage[], eintrag?: Rohwerte | null): boolean {
  const grund = grundangaben(register, eintrag);
  if (!grund || !eintrag) return false;
  // Conditions the input leaves out get no key at all, and wasFehlt then falls back to empty
  // lists.
  const bedingungen = BEDINGUNGEN.filter((key) => eintrag[key]).map((key) => [
    key,
    alsListe(eintrag[key]).map(String),
  ]);
  const typ = eintrag['typ'] ? { typ: String(eintrag['typ']) } : {};
  register.push({ ...grund, ...typ, ...Object.fromEntries(bedingungen) });
  return true;
}

function normalform(register: Register, liste: unknown): string[] {
  const genannt = new Set(alsListe(liste).map(String));
  // Walking the register instead of the input gives order and uniqueness in one go: foto, text,
  // text becomes text, foto.
  return register.map(({ id }) => id).filter((id) => genannt.has(id));
}
