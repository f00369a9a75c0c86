/** The rules of sharing and lending. They reach no network and keep nothing. */

export { belegtText } from './belegung.ts';
export {
  codeAnzeige,
  codeEinladung,
  codeKontrolle,
  EINLADUNG_CODE,
  KONTROLLE_CODE,
  KONTROLLE_STUNDEN,
  kontrollLink,
  kontrollLinkLesen,
  stunden,
} from './codes.ts';
export { einladung, MAX_MONATE } from './einladung.ts';
export {
  AUSWIRKUNG_TEXT,
  eintragText,
  erfassung,
  GAST_GRUPPEN,
  type Gasteintrag,
} from './erfassung.ts';
export { type Verleihhinweis, type Verleihlage, verleihHinweise } from './hinweise.ts';
export { papierHinweise } from './papiere.ts';
export type { Pruefergebnis } from './pruefung.ts';
export { type Sicht, sicht } from './sicht.ts';
export { plusMonate } from './tage.ts';
export * from './texte.ts';
