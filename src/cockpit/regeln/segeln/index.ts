/** Sailing manoeuvres and sails: what a manoeuvre is, when it has ended, and how it reads. */

export { peilung as richtungGrad } from '../../../routen/regeln/routen/entfernung.ts';
export { kursText } from '../seemann/geometrie.ts';
export { dauerText } from '../seemann/zahlen.ts';
export * from './einstellungen.ts';
export * from './ereignis.ts';
export * from './manoever.ts';
export * from './messung.ts';
export * from './rueckblick.ts';
export * from './segel.ts';
export * from './texte.ts';
export * from './wind.ts';
