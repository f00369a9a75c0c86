/** Turns stored values into the German texts that people read. */
export { type Kachelfrage, type Kachelraster, kachelRaster } from './kachelRaster.ts';
export { nameSchonDrin } from './nameSchonDrin.ts';
export { wert } from './wert.ts';
export { euro, groesse, pluralisiert, zahl, zahlMit } from './zahlen.ts';
export { datum, dauer, zeitpunkt } from './zeiten.ts';
