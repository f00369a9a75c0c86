/** The vocabulary of activities, and all that is computed about one without store or clock. */

export {
  type Befund,
  ERGEBNIS,
  type Grund,
  gesamtErgebnis,
  pruefeBefaehigung,
} from './befaehigung.ts';
export {
  type Fristbefund,
  type Fristenbilanz,
  type Friststand,
  fristenImZeitraum,
  fristenZusammenfassung,
  istBetroffen,
} from './fristen.ts';
export {
  ROLLEN,
  type Rolle,
  rolleLabel,
  VORSCHLAEGE_ARTEN,
  verantwortlichenName,
  verantwortlichenNameNach,
  ZUORDNUNG_VORSCHLAEGE,
  zuordnungVorschlag,
} from './vokabular.ts';
export {
  type Aktivitaetsstatus,
  bis,
  dauertAn,
  istUeberzogen,
  mitTag,
  status,
  ueberschneiden,
  verantwortlicher,
  von,
  zeitpunkt,
} from './zeitraum.ts';
