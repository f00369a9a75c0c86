/** The interactive map of an activity or of a day, full screen or inside another page. */

export { aufbauen, type Kartenansicht } from './aufbauen.ts';
export { bausteinLaden } from './baustein.ts';
export { type MobKarte, mobKarte } from './mobKarte.ts';
export type { Kartenknopf, Kartenoptionen } from './zustand.ts';
