import type { Meldungen } from '../../kern/regeln/ergebnis.ts';

/** The members of a list that are texts and not empty. */
export function nurTexte(wert: unknown): string[] {
  return Array.isArray(wert) ? wert.filter((glied) => typeof glied === 'string' && glied) : [];
}

/** What stands against the name of a new entry of a list; `leer` asks for a missing one. */
export function namensMeldung(key: string, name: string, max: number, leer: string): Meldungen {
  if (name === '') return { [key]: leer };
  return name.length > max ? { [key]: zuLang(max) } : {};
}

export function zuLang(hoechstens: number): string {
  return `Bitte höchstens ${hoechstens} Zeichen.`;
}
