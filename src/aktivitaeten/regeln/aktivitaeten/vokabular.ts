/*
 * Holds the fixed words for activities and for the people on them, and chooses the title of the
 * responsible person by the vehicle's world. The lists are the source for the types and lookups
 * built on them, so a new role or suggestion is entered once.
 */
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';

/** The suggested kinds of activity, each with the nodes of the vehicle tree that it suits. */
export const ZUORDNUNG_VORSCHLAEGE: Readonly<Record<string, readonly string[]>> = {
  Urlaub: ['alle'],
  Törn: ['wasser'],
  Ausfahrt: ['alle'],
  Wasserski: ['motorboot'],
  Segeln: ['segelboot'],
  Rallye: ['land'],
};

export const VORSCHLAEGE_ARTEN: readonly string[] = Object.keys(ZUORDNUNG_VORSCHLAEGE);

export const ROLLEN = [
  { wert: 'verantwortlich', label: 'Skipper oder Fahrer' },
  { wert: 'stellvertreter', label: 'Stellvertreter' },
  { wert: 'crew', label: 'Crew' },
] as const;

export type Rolle = (typeof ROLLEN)[number]['wert'];

export function zuordnungVorschlag(bezeichnung?: string | null): readonly string[] | null {
  const gesucht = (bezeichnung ?? '').toLowerCase();
  const vorschlaege = Object.entries(ZUORDNUNG_VORSCHLAEGE);
  // Upper and lower case don't matter, but surrounding spaces do; an unknown or missing name gives
  // null.
  return vorschlaege.find(([name]) => name.toLowerCase() === gesucht)?.[1] ?? null;
}

export function verantwortlichenName(welt?: Welt | null): string {
  if (welt === 'wasser') return 'Skipper';
  return welt === 'land' ? 'Fahrer' : 'Verantwortlicher';
}

const ENDUNGEN = { der: 'e', dem: 'en', an: 'en', von: 'em', 'einem neuen': 'en' } as const;

/** „Skipper“ and „Fahrer“ stay as they are in a sentence, „Verantwortlicher“ doesn't. */
export function verantwortlichenNameNach(davor: keyof typeof ENDUNGEN, welt?: Welt | null): string {
  const name = verantwortlichenName(welt);
  // Only the full word „Verantwortlicher“ matches the pattern: 'dem' gives „dem Verantwortlichen“,
  // while 'dem' with 'land' stays „dem Fahrer“.
  return `${davor} ${name.replace(/^(Verantwortlich)er$/, `$1${ENDUNGEN[davor]}`)}`;
}

export function rolleLabel(rolle: unknown, welt?: Welt | null): string {
  if (rolle === 'verantwortlich') return verantwortlichenName(welt);
  // Anything unknown also reads as 'Crew'.
  return rolle === 'stellvertreter' ? 'Stellvertreter' : 'Crew';
}
