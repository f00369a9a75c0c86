/** The units of consumption, their order, and the average over many refuellings. */
export { text } from '../zahlen.ts';
export * from './durchschnitt.ts';
export * from './einheiten.ts';
export * from './spanne.ts';
