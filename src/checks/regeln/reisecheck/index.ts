/** The question to the research service about a trip, and what its answer means. */
export {
  type Anfrage,
  anfrageBauen,
  type Checkeingabe,
  type Reiseanfrage,
  type Wegpunkt,
} from './anfrage.ts';
export { antwortPruefen } from './antwort.ts';
export { type Auswertung, auswerten, sortiert, subjektName } from './auswertung.ts';
export { dienstAdresse, tokenPruefen } from './direktverbindung.ts';
export type { Anforderung, Dienstangaben, Ergebnis, Quelle } from './ergebnis.ts';
export {
  type Fahrzeugangaben,
  type Fahrzeugblock,
  fahrzeugBlock,
  type Nachweisangaben,
  verkehrsarten,
} from './fahrzeugblock.ts';
export { fingerabdruck } from './fingerabdruck.ts';
export { GESAMT_TEXT, type Gesamt, KATEGORIEN, STATUS } from './vokabular.ts';
export { vorschau } from './vorschau.ts';
export { AUCH_DABEI, ZUSTIMMUNG_TEXT, ZUSTIMMUNG_VERSION } from './zustimmung.ts';
