/** What each consumer consumes, and where it comes from. */

export { gleichText } from '../../../kern/regeln/sortierung.ts';
export { istTank } from '../komponenten/arten.ts';
export * from './einschalten.ts';
export * from './kette.ts';
export * from './laufzeiten.ts';
export * from './stoffe.ts';
export * from './strom.ts';
export * from './versorgungen.ts';
