/** The rules of sharing and lending. */

export { belegtText } from './belegung.ts';
export { papierHinweise } from './papiere.ts';
