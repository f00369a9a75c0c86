/** What engine switches and operating hours compute without the store. */
export * from './anzeige.ts';
export * from './motorArt.ts';
export * from './schalter.ts';
export * from './stoppfrage.ts';
export * from './zeiten.ts';
