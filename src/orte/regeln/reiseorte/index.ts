/** Places on trips: recognising them, the question after an arrival, stays, and what they cost. */
export { labelVon } from '../../../kern/regeln/feld.ts';
export {
  type Aufenthalt,
  aufenthalt,
  besuchFrage,
  dauerText,
  istWeiter,
  istZiel,
  type Reiseereignis,
} from './aufenthalt.ts';
export {
  type Artsumme,
  letzterPreis,
  type Ortsbild,
  ortAuswertung,
  type Preis,
  type Reisebild,
  reiseAuswertung,
  summenNachArt,
} from './auswertung.ts';
export { ausstattungText, BESUCH_STATUS, besuchFelder, teilbarAuszug } from './besuch.ts';
export { kandidaten, naechster, ORT_RADIUS_M, type Vorschlag } from './erkennen.ts';
export { LANDSTROM_AUTOMAT, type Landstrom, landstromInfo } from './landstrom.ts';
export {
  GEPLANT,
  type Plan,
  type Planbezug,
  type Planrolle,
  planAus,
  planText,
  planVergleich,
  planVorhanden,
} from './plan.ts';
