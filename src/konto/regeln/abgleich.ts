/** The form in which a record travels between the devices of an account. */

export {
  EINSTELLUNG_ANFAENGE,
  EINSTELLUNG_ID,
  NUMMERN_TABELLEN,
  zaehltAlsAenderung,
} from '../../kern/regeln/abgleich.ts';
export { abdruck, kanonisch } from './dienstform/kanonisch.ts';
export { nichtsZuEntscheiden } from './dienstform/laufzeiten.ts';
export {
  type Blockinhalt,
  blockLesen,
  eintragErgaenzt,
  enthaelt,
  geheimBlock,
  lokaleFelderEinsetzen,
  ohneBlock,
  vonDienst,
} from './dienstform/lesen.ts';
export { nummernNeu } from './dienstform/nummern.ts';
export {
  bereinigen,
  type Diensttext,
  fuerDienst,
  geheimTeil,
  hatPrivates,
  schluessel,
} from './dienstform/packen.ts';
export {
  type Abgleichstabelle,
  ARTEN,
  anzeigename,
  artVon,
  DATEI_TABELLEN,
  type Datenart,
  dazu,
  EINSTELLUNG_PRUEFUNG,
  EXTRA_LOKAL,
  istAbgleichstabelle,
  LOKALE_SCHLUESSEL,
  MAX_DATEI_BYTES,
  MAX_KONFLIKTE,
  MAX_NUTZLAST,
  MAX_PAKET_BYTES,
  MAX_SICHERUNG_BYTES,
  NACHWEIS_FELDER,
  NIE_SCHLUESSEL,
  nurVersiegelt,
  PRIVAT_SCHLUESSEL,
  SENDE_PAKET,
  tabellenListe,
  VERLAUF_TYPEN,
  VERSCHLUESSELTE_DATEIEN,
  zusammenfassung,
} from './dienstform/umfang.ts';
export {
  geschlossen,
  istGetippt,
  istUnversiegelt,
  istVollstaendig,
  LUECKE,
  lueckeVon,
  mitGetipptem,
  mitLuecke,
  mitUngesehenem,
  UNVERSIEGELT,
} from './dienstform/ungesehen.ts';
export { ausBase64, zuBase64 } from './geheim/base64.ts';
export { PRUEFTEXT } from './vertrag.ts';
