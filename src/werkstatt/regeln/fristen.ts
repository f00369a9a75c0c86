/** Deadlines fall due by calendar, by counter, or by whichever of the two comes first. */
export { labelVon } from '../../kern/regeln/feld.ts';
export { addMonate, tageZwischen } from '../../kern/regeln/zeit.ts';
export { ZAEHLERARTEN, zaehlerArt } from '../../zaehler/regeln/zaehler.ts';
export { EINHEITEN, felder, gruppen, KATEGORIEN, WIRKUNGEN } from './frist/felder.ts';
export {
  type Berechnung,
  berechne,
  type Faelligkeit,
  type Kalenderteil,
  rang,
  STATUS_TEXT,
  type Zaehlerteil,
} from './frist/rechnen.ts';
