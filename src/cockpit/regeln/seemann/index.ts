/** Seamanship as computation: courses and drift, the rhythm of tacking, the modes of travel. */
export * from './fahrtarten.ts';
export { KN, kursText, meter, richtung, SM_M } from './geometrie.ts';
export * from './kreuzen.ts';
export * from './kreuzplan.ts';
export * from './steuerkurs.ts';
export * from './suchbereich.ts';
export { MOB_ANNAHME_KN, MOB_KREIS_MIN_M, MOB_STANDARD } from './treiben.ts';
export * from './wendeerkennung.ts';
export { gradEingabe, zahl } from './zahlen.ts';
