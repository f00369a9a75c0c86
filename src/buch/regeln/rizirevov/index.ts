/** The travel book that is made of an activity: its switches, its figures, its content and its PDF. */
export { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
export { bauen, titelZeilen } from './bauen.ts';
export { fahrtAusText } from './fahrt.ts';
export { TEXT_NAECHTE } from './naechte.ts';
export { dateiName, MAX_BILDER_PDF, pdf } from './pdf.ts';
export { optionen, SCHALTER, STANDARD } from './schalter.ts';
export { TEXT_EINLEITUNG, TEXT_FOTOS, TEXT_KOSTEN } from './texte.ts';
export { VORLAGEN, vorlage } from './vorlagen.ts';
export { tageZwischen, zahlenAus } from './zahlen.ts';
export {
  MAX_ZUSAMMENSTELLUNGEN,
  zusammenstellungenListe,
  zusammenstellungNeu,
} from './zusammenstellungen.ts';
