/** The cash of a trip in its currencies, and what the trip has cost. */
export { runde } from '../geld.ts';
export { type FixAnteil, fixAnteil, jahresTage, reiseTage } from './fixAnteil.ts';
export {
  BAR,
  BUCHUNGSARTEN,
  buchungsartLabel,
  buchungsFelder,
  kasseId,
  kassensturzDifferenz,
  type Rechnung,
  rechnen,
} from './kasse.ts';
export { type Reisegesamt, reiseGesamt } from './reiseGesamt.ts';
export {
  euroAus,
  type Kurs,
  kursText,
  WAEHRUNGEN,
  waehrungLabel,
  waehrungNormal,
  zahlText,
} from './waehrungen.ts';
