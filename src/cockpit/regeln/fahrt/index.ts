/** The speed figures of a travel day, from its first movement to the day closing. */
export { LUECKE_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
export { lokalesDatum } from '../../../kern/regeln/zeit.ts';
export * from './anzeige.ts';
export * from './einheiten.ts';
export * from './eintrag.ts';
export type { Einzelfahrt, Stelle, Zeitspanne } from './einzelfahrt.ts';
export * from './mitfahrt.ts';
export * from './seit.ts';
export * from './stand.ts';
