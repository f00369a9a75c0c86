/** What a cost post is, and what the posts of a vehicle come to in a year. */
export { labelVon } from '../../../kern/regeln/feld.ts';
export { geldRoh, runde } from '../geld.ts';
export { type Anteil, imJahr, keinAnteilGrund, summeEinmalig } from './anteil.ts';
export { type Auswertung, auswertung, type Vergleich } from './auswertung.ts';
export { felder, felderAlle, stammFelder } from './felder.ts';
export { kilometerImJahr, nutzungstage } from './nutzung.ts';
export {
  alleGruppen,
  type Fahrzeuggruppe,
  GRUNDLAGE_TEXT,
  GRUNDLAGEN,
  GRUPPEN,
  type Grundlage,
  type Gruppe,
  grundlageVon,
  istFahrzeuggruppe,
  istGruppe,
  istUnterwegs,
  KOSTENARTEN,
  type Kostenart,
  kostenartenFuer,
  monateVon,
  REISEKASSE,
  RHYTHMEN,
  WERTVERLUST,
} from './tabellen.ts';
export { wertFrage, wertverlust } from './wertverlust.ts';
