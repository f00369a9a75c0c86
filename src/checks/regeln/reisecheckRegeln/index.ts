/** What a check found stays as dated rules in the places and areas of the trip. */
export { type Regelbilanz, regelbilanz } from './bilanz.ts';
export { datumVon } from './datum.ts';
export { type Bestandsregel, fortschreiben, type Plan } from './fortschreiben.ts';
export { fuerAlle } from './fuerAlle.ts';
export { ART, ist, regelWerte, schluessel } from './regel.ts';
export { type Gruppe, STAND_HINWEIS, type Ueberblick, ueberblick } from './ueberblick.ts';
export { type Kettenort, passt, type Ziel, type Zuteilung, zuordnen } from './zuordnen.ts';
