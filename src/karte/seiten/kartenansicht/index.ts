/** The interactive map of an activity or of a day, full screen or inside another page. */

export { aufbauen, type Kartenansicht } from './aufbauen.ts';
export { bausteinLaden } from './baustein.ts';
export type { Kartenknopf, Kartenoptionen } from './zustand.ts';

// TODO(notfall): mobKarte, the search map of a person over board, from karteAnlegen, pin and kachelSchicht
