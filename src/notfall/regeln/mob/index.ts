/** A person over board: the record of the case, its texts, the way of the boat, report and GPX file. */
export * from './akte.ts';
export { angaben, einarbeiten } from './angaben.ts';
export * from './bericht.ts';
export * from './buchstabiert.ts';
export type { Aufzeichnung } from './dokumente.ts';
export * from './fall.ts';
export * from './felder.ts';
export * from './gpx.ts';
// TODO(notfall): notruf, the radio script of the case
export * from './suche.ts';
export * from './texte.ts';
export * from './weg.ts';
