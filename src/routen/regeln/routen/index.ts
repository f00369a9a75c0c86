/** Everything that is computed about routes, without storage, network or clock. */

export { KM_PRO_SM } from '../../../kern/regeln/erde.ts';
export * from './auswertung.ts';
export { entfernungKm, peilung } from './entfernung.ts';
export * from './fahrplan.ts';
export { FORMATE, type Format, formatErkennen } from './format.ts';
export * from './gezeiten.ts';
export { gpx } from './gpx-schreiben.ts';
export { type GeleseneRoute, type Lesefehler, lesen, type Wegart } from './lesen.ts';
export * from './messpunkte.ts';
export * from './planung.ts';
export type { Position, Routenpunkt, Wegpunkt } from './punkt.ts';
export * from './spur.ts';
export { MAX_PUNKTE, punktBeiKm, punkteAufbereiten } from './strecke.ts';
export * from './tempo.ts';
export { vereinfachen } from './vereinfachen.ts';
export * from './vorhersage.ts';
export * from './wechselpunkte.ts';
export * from './wettercodes.ts';
export * from './wetterregel.ts';
export * from './wp-eingabe.ts';
export * from './wp-unterwegs.ts';
export { zahl } from './zahl.ts';
export {
  MAX_ZWISCHENZIELE,
  MAX_ZWISCHENZIELE_TAG,
  maxZwischenziele,
  tageSpanne,
  zwischenzielGrenzeText,
} from './zwischenziele.ts';
