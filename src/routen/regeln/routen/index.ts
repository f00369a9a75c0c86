/** Everything that is computed about routes, without storage, network or clock. */

export { entfernungKm } from './entfernung.ts';
export { FORMATE, type Format, formatErkennen } from './format.ts';
export { gpx } from './gpx-schreiben.ts';
export { type GeleseneRoute, type Lesefehler, lesen, type Wegart } from './lesen.ts';
export type { Position, Routenpunkt, Wegpunkt } from './punkt.ts';
export { MAX_PUNKTE, punktBeiKm, punkteAufbereiten } from './strecke.ts';
export { vereinfachen } from './vereinfachen.ts';
export { zahl } from './zahl.ts';
export {
  MAX_ZWISCHENZIELE,
  maxZwischenziele,
  tageSpanne,
  zwischenzielGrenzeText,
} from './zwischenziele.ts';

// TODO(routen): timetable, speed proposal, weather points, forecast, planning, waypoints of change
// TODO(cockpit): distance track of the GPS
