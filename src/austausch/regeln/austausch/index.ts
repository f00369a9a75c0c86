export { kennungNorm } from '../../../fahrzeuge/regeln/kennungen.ts';
export { crc32 } from './crc32.ts';
export { csvLesen } from './csv-lesen.ts';
export { csvSchreiben } from './csv-schreiben.ts';
export { dateiLesen, type Gelesen } from './datei.ts';
export { iso2Datum } from './datum.ts';
export { AustauschFehler, type Fehlercode } from './fehler.ts';
export { norm } from './namensform.ts';
export { spalteName } from './spalten.ts';
export { ART_SPALTE, spaltenRaten } from './spalten-raten.ts';
export { ART_ZIEL, type Spaltenziel } from './spaltenziel.ts';
export {
  type Lesezelle,
  MAX_SPALTEN,
  MAX_ZEILEN,
  type Schreibzelle,
  type Tabelle,
} from './tabelle.ts';
export { textDekodieren } from './text.ts';
export { wertUmwandeln } from './umwandeln.ts';
export { xlsxLesen } from './xlsx-lesen.ts';
export { xlsxSchreiben } from './xlsx-schreiben.ts';
export { type Teilleser, zipOeffnen } from './zip-lesen.ts';
export { type Datei, zipSchreiben } from './zip-schreiben.ts';
