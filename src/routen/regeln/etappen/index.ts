/** The days of a trip as stages. What is not known is said to be unclear, never guessed. */

export { wetterKurz } from '../wettertexte.ts';
export * from './eta.ts';
export * from './eta-kontext.ts';
export * from './orte.ts';
export * from './strecke.ts';
export * from './summen.ts';
export * from './tagesplan.ts';
