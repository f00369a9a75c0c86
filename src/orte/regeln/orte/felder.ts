/*
 * Describes the forms for places, sites and areas as data: which fields there are, how they are
 * labelled and which choices they offer. The checks in `pruefung.ts` run raw input against these
 * lists, while the label functions turn stored choices back into text from the same choice lists.
 * The field lists are built anew on each call. The name is in none of them, because the checks
 * handle it apart, as `bezeichnung`.
 */
import { type Feld, labelVon, type Wahl } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';

/**
 * The `wert` is what `ortartLabel` looks up. Renaming one would leave places stored under the old
 * value without a label, while rewording a label changes only what is shown.
 */
export const ORTARTEN: readonly Wahl[] = [
  { wert: 'heimat', label: 'Heimatort (Zuhause, Dauerplatz)' },
  { wert: 'stellplatz', label: 'Stellplatz' },
  { wert: 'camping', label: 'Campingplatz' },
  { wert: 'hafen', label: 'Hafen oder Marina' },
  { wert: 'anker', label: 'Ankerplatz oder Boje' },
  { wert: 'parkplatz', label: 'Parkplatz oder Garage' },
  { wert: 'sonst', label: 'Sonstiger Ort' },
];

/**
 * Here `wc` is a toilet on site and `wcentsorgung` a place to empty one, so both can be chosen.
 */
export const AUSSTATTUNG: readonly Wahl[] = [
  { wert: 'strom', label: 'Strom' },
  { wert: 'wasser', label: 'Frischwasser' },
  { wert: 'abwasser', label: 'Entsorgung Grauwasser' },
  { wert: 'wcentsorgung', label: 'Entsorgung WC (Kassette, Fäkalien)' },
  { wert: 'wlan', label: 'WLAN' },
  { wert: 'dusche', label: 'Dusche' },
  { wert: 'wc', label: 'WC' },
  { wert: 'waschen', label: 'Waschmaschine' },
  { wert: 'treibstoff', label: 'Treibstoff oder Tankstelle' },
  { wert: 'gas', label: 'Gas' },
  { wert: 'slip', label: 'Slip oder Kran' },
  { wert: 'hunde', label: 'Hunde erlaubt' },
  { wert: 'restaurant', label: 'Restaurant oder Laden' },
];

export interface Ortfeld extends Feld {
  /** Whether the field could one day be shared with other users. Nothing is published. */
  readonly teilbar: boolean;
}

/** All fields of a place but its name. `revierName` is only typed: a link to the area is stored. */
export function ortFelder(): Ortfeld[] {
  // The choice lists are cloned because the label functions read the same constants: a caller that
  // changes the options of a returned field must not change them for everybody.
  return [
    {
      key: 'ortart',
      label: 'Art des Ortes',
      typ: 'auswahl',
      optionen: structuredClone(ORTARTEN),
      leerText: '– keine Angabe –',
      teilbar: true,
      hilfe: 'Zum Beispiel Stellplatz, Campingplatz oder Hafen.',
    },
    { key: 'land', label: 'Land', typ: 'text', teilbar: true, hilfe: 'Zum Beispiel „Kroatien“' },
    {
      key: 'revierName',
      label: 'Revier (Binnenwasserstraße)',
      typ: 'text',
      teilbar: false,
      hilfe:
        'Nur für Wasserfahrzeuge, zum Beispiel „Rhein“ oder „Neckar“. Das Revier gehört zum Land des Ortes, wird einmal gespeichert und danach wiederverwendet. Es lässt sich erst eintragen, wenn der Ort über die Ortssuche geprüft ist.',
    },
    {
      key: 'adresse',
      label: 'Adresse',
      typ: 'text',
      teilbar: false,
      hilfe: 'Straße, Postleitzahl und Ort, oder eine Beschreibung der Lage',
    },
    {
      key: 'positionBreite',
      label: 'Breite (Dezimalgrad)',
      typ: 'text',
      koordinate: 'breite',
      teilbar: true,
      hilfe:
        'Freiwillig, zum Beispiel 49,48000. Süd mit Minuszeichen. Bei einer Ankunft mit GPS übernimmt die App die Position von selbst.',
    },
    {
      key: 'positionLaenge',
      label: 'Länge (Dezimalgrad)',
      typ: 'text',
      koordinate: 'laenge',
      teilbar: true,
      hilfe: 'Freiwillig, zum Beispiel 9,77000. West mit Minuszeichen.',
    },
    {
      key: 'ausstattung',
      label: 'Ausstattung',
      typ: 'mehrfach',
      optionen: structuredClone(AUSSTATTUNG),
      teilbar: true,
    },
    {
      key: 'ausstattungSonst',
      label: 'Weitere Ausstattung',
      typ: 'text',
      teilbar: true,
      hilfe: 'Zum Beispiel „Brötchenservice“ oder „Bootskran bis 10 t“',
    },
    {
      key: 'ansprechpartner',
      label: 'Ansprechpartner',
      typ: 'text',
      teilbar: false,
      hilfe: 'Zum Beispiel Hafenmeister oder Platzwart',
    },
    { key: 'telefon', label: 'Telefon', typ: 'text', teilbar: false },
    { key: 'notiz', label: 'Notiz', typ: 'text', teilbar: false },
  ];
}

/**
 * Two pairs of keys sound alike: `positionBreite` and `positionLaenge` are coordinates in degrees,
 * `breite` and `laenge` the size of the pitch in metres. `pruefeKoordinaten` relies on the two
 * position keys.
 */
export function standortFelder(): Feld[] {
  return [
    {
      key: 'standortart',
      label: 'Art',
      typ: 'text',
      hilfe: 'Zum Beispiel „Liegeplatz“, „Stellplatz“ oder „Garage“',
    },
    {
      key: 'positionBreite',
      label: 'Position: Breite (Dezimalgrad)',
      typ: 'text',
      koordinate: 'breite',
      hilfe: 'Freiwillig, zum Beispiel 49,48000.',
    },
    {
      key: 'positionLaenge',
      label: 'Position: Länge (Dezimalgrad)',
      typ: 'text',
      koordinate: 'laenge',
      hilfe: 'Freiwillig, zum Beispiel 9,77000.',
    },
    { key: 'laenge', label: 'Länge des Platzes', typ: 'zahl', einheit: 'm' },
    { key: 'breite', label: 'Breite des Platzes', typ: 'zahl', einheit: 'm' },
    {
      key: 'tiefgang',
      label: 'Tiefe am Platz',
      typ: 'zahl',
      einheit: 'm',
      hilfe: 'Für Liegeplätze: wie viel Wasser unter dem Boot sein darf',
    },
    { key: 'hoehe', label: 'Höhe (Durchfahrt oder Halle)', typ: 'zahl', einheit: 'm' },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

/**
 * An area has no position, so `pruefeGebiet` gets by without the check of coordinates.
 */
export function gebietFelder(): Feld[] {
  return [{ key: 'notiz', label: 'Notiz', typ: 'text' }];
}

/**
 * `flatMap` filters and maps in one go: a key is kept, an empty array adds nothing. The result
 * keeps the order of the form, from `ortart` to `ausstattungSonst`.
 */
export function teilbareOrtFelder(): string[] {
  return ortFelder().flatMap(({ key, teilbar }) => (teilbar ? key : []));
}

export function ortartLabel(wert: unknown): string | null {
  return labelVon(ORTARTEN, wert);
}

/**
 * A value that is no longer or not yet in the list is shown as itself instead of vanishing.
 */
export function ausstattungLabel(wert: unknown): string {
  return labelVon(AUSSTATTUNG, wert) ?? String(wert);
}

/**
 * Only the exact value `ortssuche` counts as found by the search. The checks store `eigen`, and a
 * record without `herkunft`, or no record at all, reads as the user's own too.
 */
export function herkunftText(werte: Rohwerte | null | undefined): string {
  return werte?.['herkunft'] === 'ortssuche'
    ? 'aus der Ortssuche (OpenStreetMap)'
    : 'von dir eingetragen';
}
