/*
 * Puts together the field lists for places, sites, areas and rules. The first three extend the
 * fields from orte/felder.ts with the name, the hidden mark and, for places and areas, values such
 * as ids; the rule list is written out in full. Each list is built once, when the module loads.
 */
import { AUSGEBLENDET } from '../../kern/regeln/ausblenden.ts';
import { type Feld, JA_NEIN } from '../../kern/regeln/feld.ts';
import { gebietFelder, ortFelder, standortFelder } from './orte/felder.ts';
import { BEZUGSGROESSEN, REGELARTEN } from './orte/regel.ts';

// The fields that are compared when a change is saved, with their labels in the history.

const NAME: Feld = { key: 'bezeichnung', label: 'Name', typ: 'text' };

/**
 * revierName is taken out of the place fields, and the id of the waters is listed in its place.
 */
export const ORT_FELDER: readonly Feld[] = [
  NAME,
  ...ortFelder().filter(({ key }) => key !== 'revierName'),
  { key: 'gebietId', label: 'Gebiet', typ: 'text' },
  { key: 'revierId', label: 'Revier', typ: 'text' },
  { key: 'ortGeprueft', label: 'Ort geprüft', typ: 'text' },
  AUSGEBLENDET,
];

export const STANDORT_FELDER: readonly Feld[] = [NAME, ...standortFelder(), AUSGEBLENDET];

/**
 * Besides the fields from gebietFelder, this covers an area's level, parent, key and place.
 */
export const GEBIET_FELDER: readonly Feld[] = [
  NAME,
  ...gebietFelder(),
  AUSGEBLENDET,
  { key: 'ebene', label: 'Ebene', typ: 'text' },
  { key: 'elternId', label: 'Gehört zu', typ: 'text' },
  { key: 'schluessel', label: 'Schlüssel', typ: 'text' },
  { key: 'ortId', label: 'Ort', typ: 'text' },
];

/**
 * Does not use NAME, because the same key is labelled 'Bezeichnung' for a rule.
 */
export const REGEL_FELDER: readonly Feld[] = [
  { key: 'bezeichnung', label: 'Bezeichnung', typ: 'text' },
  { key: 'art', label: 'Art der Regel', typ: 'auswahl', optionen: REGELARTEN },
  { key: 'pflichtAusruestung', label: 'Pflichtausrüstung', typ: 'text' },
  { key: 'menge', label: 'Menge', typ: 'ganzzahl' },
  { key: 'bezug', label: 'Bezugsgröße', typ: 'auswahl', optionen: BEZUGSGROESSEN },
  { key: 'eignung', label: 'Gefordert (Eignung)', typ: 'text' },
  { key: 'fahrzeugArten', label: 'Gilt für Fahrzeugarten', typ: 'mehrfach' },
  { key: 'ausruestung', label: 'Nur mit Ausrüstung', typ: 'text' },
  { key: 'artIds', label: 'Genügt einer dieser Nachweise', typ: 'mehrfach' },
  { key: 'gilt', label: 'Gilt', typ: 'auswahl', optionen: JA_NEIN },
];
