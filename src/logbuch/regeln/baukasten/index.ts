/** The questions and effects from which the user builds what an event button does. */
export { FRAGEN, type Frage } from './fragen.ts';
export {
  frage,
  fragen,
  fragenNormal,
  frageRegistrieren,
  wirkung,
  wirkungen,
  wirkungenNormal,
  wirkungRegistrieren,
} from './register.ts';
export * from './vorlagen.ts';
export { WIRKUNGEN, type Wirkung } from './wirkungen.ts';
export * from './zusammenstellung.ts';
