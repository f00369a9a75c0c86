/** The contents of one tank: level, consumption and range, and what can be done with it. */

export { TAG_MS } from '../../../kern/regeln/zeit.ts';
export { runde, text } from '../zahlen.ts';
export * from './berechnen.ts';
export { stoffHinweis } from './hinweise.ts';
export * from './kette.ts';
export * from './mengen.ts';
export * from './messung.ts';
export * from './reichweite.ts';
export * from './tankwerte.ts';
export * from './vorgaenge.ts';
export * from './zeilen.ts';
