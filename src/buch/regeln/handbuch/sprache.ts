export const SPRACHEN = [
  { id: 'de', name: 'Deutsch' },
  { id: 'en', name: 'English' },
] as const;

export type Sprache = (typeof SPRACHEN)[number]['id'];

/** The same in every language of the manual. */
export type JeSprache<Inhalt = string> = Readonly<Record<Sprache, Inhalt>>;

export const STANDARD_SPRACHE: Sprache = 'de';

/** The language with this identifier; German for every other value. */
export function sprache(s?: unknown): Sprache {
  return SPRACHEN.find(({ id }) => id === s)?.id ?? STANDARD_SPRACHE;
}
