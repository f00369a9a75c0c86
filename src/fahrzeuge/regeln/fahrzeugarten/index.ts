/** The tree of vehicle kinds, and what a vehicle's kind says about it. */
export type {
  Eignungspunkt,
  FahrzeugartenDokument,
} from './anpassungen.ts';
export { ARTEN, GRUPPEN_KNOTEN, type Kennungsfeld, type Welt, WURZEL } from './arten.ts';
export type { Fahrzeugart } from './artenbaum.ts';
export {
  type Artanzeige,
  alle,
  art,
  artSicher,
  type Baumeintrag,
  baum,
  gehoertZu,
  istAnhaenger,
  jeBekannte,
  kennungFeld,
  kinder,
  knoten,
  nachkommen,
  sichtbar,
  vorfahren,
} from './baum.ts';
export {
  EIGNUNG,
  EIGNUNG_VORSCHLAG,
  type Eignung,
  eignungAnlegen,
  eignungFuerAktivitaeten,
  eignungListe,
  eignungVorschlag,
  istFremderPunkt,
  MAX_PUNKTNAME,
  mitPunktnamen,
} from './eignung.ts';
export { type Feldgruppe, felder, gruppen, vorgabe } from './felder.ts';
export { GROESSENKLASSEN, type Groessenklasse, groessenklasse } from './groessenklassen.ts';
export { AUFBAU_PKW, AUFBAU_WOHNMOBIL, FELDER, GRUPPEN, KRAFTSTOFFE } from './katalog.ts';
export {
  aendern,
  anlegen,
  benutztIn,
  bereinigen,
  dokument,
  konfigurieren,
  loeschen,
  ungebraucht,
  type Verwaltungseintrag,
  verwaltung,
  wiederherstellbar,
  wiederherstellen,
  zurueckholen,
} from './verwaltung.ts';
