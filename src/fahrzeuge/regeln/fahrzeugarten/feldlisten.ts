/*
 * Composes the ordered field lists for the sorts of vehicle out of shared building blocks. An
 * entry is either a catalogue name or an object that overrides parts of the catalogue's
 * description, and feldname reads the key from both forms. When fields are shown in sections, a
 * list's order counts only among fields of the same section, because the sections have their own
 * order.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { AUFBAU_WOHNMOBIL, type Feldname } from './katalog.ts';

/** A field of a kind: as the catalogue describes it, or with some properties of its own. */
export type Feldangabe = Feldname | (Partial<Feld> & { readonly key: Feldname });

export type Feldliste = readonly Feldangabe[];

/**
 * The string test must come first: only the object form carries a key.
 */
export function feldname(angabe: Feldangabe): Feldname {
  return typeof angabe === 'string' ? angabe : angabe.key;
}

const EINORD: Feldliste = ['antrieb', 'zustand', 'auslegung', 'eignung'];
const ZIEHEN: Feldliste = ['zuglast', 'stuetzlast'];
const VERS: Feldliste = ['versicherung', 'versicherungsnummer', 'schadenTelefon'];

const HERSTELLUNG: Feldliste = ['marke', 'modell', 'typ', 'baujahr', 'erstzulassung'];
const LAND_GEMEINSAM: Feldliste = [
  ...HERSTELLUNG,
  'kennzeichen',
  'fin',
  'plaetze',
  'laenge',
  'breite',
  'hoehe',
  'leergewicht',
  'gesamtgewicht',
  'kraftstoff',
  'hoechstgeschwindigkeit',
  'reisegeschwindigkeit',
];

/**
 * Towing loads follow the classification block here, yet they appear after gesamtgewicht in the
 * weights section, since grouping filters by section.
 */
export const LAND: Feldliste = [
  ...LAND_GEMEINSAM,
  'achsen',
  'mautklasse',
  ...EINORD,
  ...ZIEHEN,
  ...VERS,
];

export const LAND_PKW: Feldliste = [...LAND, 'aufbau'];

/**
 * Extends LAND and not LAND_PKW, which would bring in aufbau a second time. Only the choices are
 * replaced; label and hint still come from the catalogue.
 */
export const LAND_WOHNMOBIL: Feldliste = [...LAND, { key: 'aufbau', optionen: AUFBAU_WOHNMOBIL }];

/**
 * Starts from LAND_GEMEINSAM, which leaves out axles, toll class and the towing loads.
 */
export const MOTORRAD: Feldliste = [...LAND_GEMEINSAM, ...EINORD, ...VERS];

/** Trailers have no seats, fuel, cruising speed or towing load. */
export const ANHAENGER: Feldliste = [
  ...HERSTELLUNG,
  'kennzeichen',
  'fin',
  'laenge',
  'breite',
  'hoehe',
  'leergewicht',
  'gesamtgewicht',
  'hoechstgeschwindigkeit',
  'achsen',
  'mautklasse',
  'stuetzlast',
  ...EINORD,
  'zugfahrzeuge',
  ...VERS,
];

export const BOOTSTRAILER: Feldliste = [...ANHAENGER, 'bootsliste'];

export const BOOT: Feldliste = [
  ...HERSTELLUNG,
  'registriernummer',
  'hin',
  'heimathafen',
  'rufzeichen',
  'mmsi',
  'atis',
  'baumaterial',
  'plaetze',
  'laenge',
  'breite',
  'tiefgang',
  'durchfahrtshoehe',
  'leergewicht',
  'gesamtgewicht',
  'verdraengung',
  'kraftstoff',
  'hoechstgeschwindigkeit',
  'reisegeschwindigkeit',
  ...EINORD,
  ...VERS,
];

/**
 * Takes antrieb alone from the classification fields. Without eignung, the starting values get no
 * suitability proposal either.
 */
export const FLUGZEUG: Feldliste = [
  ...HERSTELLUNG,
  'registriernummer',
  'plaetze',
  'laenge',
  { key: 'breite', label: 'Spannweite' },
  'hoehe',
  'leergewicht',
  { key: 'gesamtgewicht', label: 'Höchstzulässiges Abfluggewicht' },
  'kraftstoff',
  'hoechstgeschwindigkeit',
  'reisegeschwindigkeit',
  'antrieb',
  ...VERS,
];
