/*
 * Describes the input fields of a component as data, with their labels, types, options and help
 * texts. Each field names its group by id, and `gruppen` joins the two lists on that id, while
 * `felder` gives the same fields as one flat list. The field for the kind stands apart and is in
 * neither result. The tables are built once when the module loads; callers get new field objects
 * on each call.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { arten } from './arten.ts';
import { MAX_KURZNAME } from './kurzname.ts';

export interface Feldgruppe {
  readonly id: string;
  readonly titel: string;
  readonly felder: Feld[];
}

/**
 * The copies are shallow: a caller can replace a property of a field without changing the table,
 * but an `optionen` array is still shared with it.
 */
export function felder(): Feld[] {
  return FELDER.map((feld) => ({ ...feld }));
}

/**
 * Groups come in the order of `GRUPPEN` and fields within them in the order of `FELDER`. A field
 * whose `gruppe` matches no id would appear in no group, though `felder` would still list it.
 */
export function gruppen(): Feldgruppe[] {
  return GRUPPEN.map((gruppe) => ({
    ...gruppe,
    felder: felder().filter((feld) => feld.gruppe === gruppe.id),
  }));
}

/** The kind belongs to the place of a component, not to its values. */
export const ART_FELD: Feld = {
  key: 'art',
  label: 'Art der Hauptkomponente',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: arten().map(({ id, name }) => ({ wert: id, label: name })),
};

/**
 * It must stand above `FELDER`, which takes it in while loading. Its option values are the ones
 * that the checklist template gives as `stromRolle`, so a change here has to be made there too.
 */
export const STROM_ROLLE: Feld = {
  key: 'stromRolle',
  label: 'Liefert Strom als',
  typ: 'auswahl',
  gruppe: 'teil',
  optionen: [
    { wert: 'generator', label: 'Generator' },
    { wert: 'efoy', label: 'Brennstoffzelle (EFOY)' },
    { wert: 'wechselrichter', label: 'Wechselrichter' },
  ],
  leerText: 'Nein, liefert keinen Strom',
  hilfe:
    'Nur für Teile, die Strom erzeugen oder umwandeln. Dann kann ein Verbraucher beim Einschalten sagen, dass er an diesem Generator oder Wechselrichter hängt.',
};

const GRUPPEN = [
  { id: 'teil', titel: 'Teil' },
  { id: 'einbau', titel: 'Einbau' },
  { id: 'merkmale', titel: 'Technische Merkmale' },
];

/**
 * A `key` is the name under which other code reads the value, such as `kurzname`, `ausgebautAm` or
 * `merkmale`. Renaming one here alone would cut those readers off from what the user enters.
 */
const FELDER: readonly Feld[] = [
  { key: 'hersteller', label: 'Hersteller', typ: 'text', gruppe: 'teil' },
  { key: 'modell', label: 'Modell', typ: 'text', gruppe: 'teil' },
  { key: 'seriennummer', label: 'Seriennummer', typ: 'text', gruppe: 'teil' },
  {
    key: 'kurzname',
    label: 'Kurzname',
    typ: 'text',
    gruppe: 'teil',
    maxLaenge: MAX_KURZNAME,
    hilfe:
      'Höchstens 8 Zeichen. Steht auf kleinen Knöpfen, zum Beispiel auf dem Motorschalter im Cockpit. Die App macht aus der Bezeichnung einen Vorschlag, du kannst ihn ändern.',
  },
  { key: 'baujahr', label: 'Baujahr', typ: 'ganzzahl', gruppe: 'teil', min: 1800 },
  {
    key: 'anzahl',
    label: 'Anzahl',
    typ: 'ganzzahl',
    gruppe: 'teil',
    min: 1,
    hilfe:
      'Wie viele Stück dieser Art eingebaut sind, zum Beispiel 6 Rettungswesten. Leer zählt als 1.',
  },
  STROM_ROLLE,
  {
    key: 'eignungGeprueft',
    label: 'Eignung geprüft',
    typ: 'auswahl',
    gruppe: 'teil',
    optionen: [{ wert: 'ja', label: 'Ja, geprüft' }],
    leerText: 'Nein, noch nicht geprüft',
    hilfe:
      'Nur wichtig, wenn eine Regel eine bestimmte Eignung verlangt, zum Beispiel „Automatik, 150 N“.',
  },
  { key: 'eingebautAm', label: 'Eingebaut am', typ: 'datum', gruppe: 'einbau' },
  {
    key: 'einbauort',
    label: 'Einbauort',
    typ: 'text',
    gruppe: 'einbau',
    hilfe: 'Zum Beispiel Motorraum oder Heck',
  },
  {
    key: 'ausgebautAm',
    label: 'Ausgebaut am',
    typ: 'datum',
    gruppe: 'einbau',
    hilfe: 'Nur eintragen, wenn das Teil nicht mehr im Fahrzeug ist',
  },
  {
    key: 'merkmale',
    label: 'Technische Merkmale',
    typ: 'liste',
    gruppe: 'merkmale',
    hilfe:
      'Jedes Merkmal hat einen Namen, einen Wert und eine Einheit, zum Beispiel „Leistung“, „110“, „kW“. Bei Verbrauch und ähnlichem kommt eine Bezugsgröße dazu, zum Beispiel „100 km“.',
  },
];
