/** The bridge between a photo and the rules that understand what it says. */

export { beenden, starten } from './arbeiter.ts';
export { bereitmachen, DATEIEN, type Fortschritt } from './dateien.ts';
export {
  type Dienstergebnis,
  type Dienstfehler,
  Lesedienstfehler,
  lesenLesedienst,
} from './lesedienst.ts';
export { type Lesung, lesen } from './lesen.ts';
export { mrzLesen, rechteckLesen } from './stellen.ts';
