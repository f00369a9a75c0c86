// The words of an answer. Their order is their rank.

/** What is missing comes first. */
export const STATUS = ['Fehlt', 'Prüfen', 'Erfüllt', 'Nicht relevant'] as const;
export const KATEGORIEN = ['Pflicht', 'Wichtig', 'Empfohlen', 'Hinweis'] as const;
export const VERTRAUEN = ['hoch', 'mittel', 'niedrig'] as const;
export const SUBJEKTE = ['Person', 'Fahrzeug', 'Tier', 'Reise'] as const;
export const RECHERCHE = ['vollständig', 'teilweise', 'fehlerhaft'] as const;

export type Status = (typeof STATUS)[number];
export type Kategorie = (typeof KATEGORIEN)[number];
export type Vertrauen = (typeof VERTRAUEN)[number];
export type Subjektart = (typeof SUBJEKTE)[number];
export type Recherche = (typeof RECHERCHE)[number];

export type Gesamt = 'ok' | 'pruefen' | 'fehlt';

export const GESAMT_TEXT: Readonly<Record<Gesamt, string>> = {
  ok: 'Keine offenen Punkte bei Pflicht und Wichtig',
  pruefen: 'Einiges ist noch zu prüfen',
  fehlt: 'Bei Pflicht oder Wichtig fehlt etwas',
};

/** A word from outside, or the default where the list does not know it. */
export function aus<W extends string>(liste: readonly W[], wert: unknown, standard: W): W {
  return liste.find((wort) => wort === wert) ?? standard;
}

/** The place in the list; what it does not know comes after all that it does. */
export function rang(liste: readonly unknown[], wert: unknown): number {
  const stelle = liste.indexOf(wert);
  return stelle < 0 ? liste.length : stelle;
}
