/** Everything that is computed about routes, without storage, network or clock. */

export { KM_PRO_SM } from '../../../kern/regeln/ortung/erde.ts';
export { FORMATE, type Format, formatErkennen } from './datei/format.ts';
export { gpx } from './datei/gpx-schreiben.ts';
export { type GeleseneRoute, type Lesefehler, lesen, type Wegart } from './datei/lesen.ts';
export { entfernungKm, peilung } from './entfernung.ts';
export * from './fahrplan.ts';
export * from './planung.ts';
export type { Position, Routenpunkt, Wegpunkt } from './punkt.ts';
export * from './spur.ts';
export { MAX_PUNKTE, punktBeiKm, punkteAufbereiten } from './strecke.ts';
export * from './tempo.ts';
export { vereinfachen } from './vereinfachen.ts';
export * from './wechselpunkte/eingabe.ts';
export * from './wechselpunkte/unterwegs.ts';
export * from './wechselpunkte/wechselpunkte.ts';
export * from './wetter/auswertung.ts';
export * from './wetter/gezeiten.ts';
export * from './wetter/messpunkte.ts';
export { stundenVereint } from './wetter/stunden.ts';
export * from './wetter/vorhersage.ts';
export * from './wetter/wettercodes.ts';
export * from './wetter/wetterregel.ts';
export { zahl } from './zahl.ts';
export {
  MAX_ZWISCHENZIELE,
  MAX_ZWISCHENZIELE_TAG,
  maxZwischenziele,
  tageSpanne,
  zwischenzielGrenzeText,
} from './zwischenziele.ts';
