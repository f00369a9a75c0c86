/** What goes along with a vehicle to its next owner, and how it becomes his. */
export { oeffentlicheAdresse, ohneAndereFahrzeuge, ohneEigenes } from './eigenes.ts';
export { fahrzeugVon, uebergabeWerte } from './kopf.ts';
export { uebergabezahlen } from './tabellen.ts';
export { artFuerUebernahme, uebernommenes } from './uebernahme.ts';
export { zugehoerige } from './zugehoerig.ts';
