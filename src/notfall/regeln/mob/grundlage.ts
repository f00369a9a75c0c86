/** The record of a case without its documents: the data door needs it from the start on. */
export * from './akte.ts';
export { angaben, einarbeiten } from './angaben.ts';
export type { Aufzeichnung } from './dokumente.ts';
export * from './fall.ts';
export { fallzeit } from './fallzeit.ts';
export * from './felder.ts';
export * from './texte.ts';
export * from './ungesehen.ts';
export * from './weg.ts';
