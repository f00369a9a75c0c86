// What the data door needs to store a capture. It comes with the first one.
export {
  ARTEN,
  artVon,
  aufFelderAbbilden,
  eigeneArtRegistrieren,
  GEMEINSAME_ROLLEN,
  identitaetAus,
  meldungenJeAngabe,
} from './erfassung/index.ts';
export { fahrzeugwerte, motorwerte } from './fahrzeugwerte.ts';
export { dienstantwortAus, mitEintrag, zustimmungAus } from './lesedienst.ts';
export { alsEigeneArt, istEigeneArt, mitGelernter } from './vorlagen.ts';
