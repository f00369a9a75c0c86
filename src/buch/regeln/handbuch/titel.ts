/*
 * Fixes the chapters of the manual, their order and their titles in both languages, and turns them
 * into a numbered table of contents. The identifiers are the stable handle of a chapter, while its
 * number is worked out from its place in the list on each call. The language is settled by
 * `sprache`, so a caller may pass on a raw setting. The PDF draws its contents page and its
 * chapter headings from this one list, which keeps the two in step.
 */
import { sprache } from './sprache.ts';

// The help box of every page names a chapter by its number and title, so these come with the start;
// the chapters themselves come with the manual's own pages.
export const TITEL = [
  {
    id: 'schnellstart',
    de: 'Schnellstart: Person, Fahrzeug, erste Aktivität',
    en: 'Quick start: person, vehicle, first activity',
  },
  {
    id: 'einrichten',
    de: 'Auf dem Gerät einrichten: Browser, Android, iPad und iPhone',
    en: 'Setting up on the device: browser, Android, iPad and iPhone',
  },
  {
    id: 'stammdaten',
    de: 'Meine Stammdaten: was es gibt, wo es steht',
    en: 'My master data: what there is, where to find it',
  },
  {
    id: 'erfassen',
    de: 'Ich will Fahrzeuge und Personen erfassen: von Hand, Foto, Tabelle, Übergabe',
    en: 'I want to add vehicles and people: by hand, photo, spreadsheet, handover',
  },
  {
    id: 'fahrzeug',
    de: 'Ich baue mein Fahrzeug auf: Art, Hülle, Komponenten, Fristen',
    en: 'I set up my vehicle: type, shell, components, deadlines',
  },
  {
    id: 'personen',
    de: 'Ich trage Personen und Tiere ein: Nachweise und Ablauf',
    en: 'I add people and animals: certificates and expiry dates',
  },
  {
    id: 'orte',
    de: 'Ich lege Orte an: Standorte, Gebiete, Adressen',
    en: 'I add places: spots, areas, addresses',
  },
  {
    id: 'listen',
    de: 'Ich pflege meine Listen: Merkmale, Arten, Kosten',
    en: 'I look after my lists: features, types, costs',
  },
  {
    id: 'planen',
    de: 'Ich will eine Reise planen: Aktivität, Route, Tag, Ankunft',
    en: 'I want to plan a trip: activity, route, day, arrival',
  },
  {
    id: 'checks',
    de: 'Ich will wissen, was vorgeschrieben ist: Reisecheck und Grundcheck',
    en: 'I want to know what is required: travel check and basic check',
  },
  {
    id: 'wetter',
    de: 'Ich will das Wetter auf meiner Strecke sehen: Wind, Wellen, Tide',
    en: 'I want to see the weather on my route: wind, waves, tide',
  },
  {
    id: 'unterwegs',
    de: 'Ich bin unterwegs: Cockpit, Logbuch, Segeln, Notfall',
    en: 'I am under way: cockpit, logbook, sailing, emergency',
  },
  {
    id: 'karte',
    de: 'Ich will die Karte benutzen: auch ohne Netz',
    en: 'I want to use the map: even without a network',
  },
  {
    id: 'tanken',
    de: 'Ich tanke: Treibstoff, Gas, Wasser',
    en: 'I refuel: fuel, gas, water',
  },
  {
    id: 'wache',
    de: 'Ich lasse mein Fahrzeug bewachen: Anker, Stellplatz, Wiederfinden',
    en: 'I have my vehicle watched: at anchor, on a pitch, finding it again',
  },
  {
    id: 'wachgeraet',
    de: 'Ich richte ein Wachgerät im Fahrzeug ein',
    en: 'I set up a watch device in the vehicle',
  },
  {
    id: 'kasse',
    de: 'Ich behalte das Geld im Blick: Reisekasse und Kosten',
    en: 'I keep an eye on the money: travel kitty and costs',
  },
  {
    id: 'stoerung',
    de: 'Ich melde eine Störung: Werkstatt und Schadensbericht',
    en: 'I report a fault: workshop and damage report',
  },
  {
    id: 'rizirevov',
    de: 'Ich mache ein Buch aus meiner Reise: Rizirevov und PDF',
    en: 'I turn my trip into a book: Rizirevov and PDF',
  },
  {
    id: 'geraete',
    de: 'Ich nutze mehrere Geräte: Konto, Schlüsselwort, Sicherung',
    en: 'I use several devices: account, keyword, backup',
  },
  {
    id: 'verleih',
    de: 'Ich gebe mein Fahrzeug aus der Hand: verleihen, übergeben',
    en: 'I let others have my vehicle: lending, handing over',
  },
  { id: 'faq', de: 'Häufige Fragen', en: 'Frequently asked questions' },
] as const;

/**
 * The union of the identifiers in `TITEL`. It grows with the list, because `as const` keeps each
 * identifier as a literal; without that it would be plain `string`, and a misspelt chapter would
 * compile.
 */
export type KapitelId = (typeof TITEL)[number]['id'];

/**
 * One line of the contents, already in a single language.
 */
export interface Kapitelname {
  readonly id: KapitelId;
  /**
   * Counts from 1 and follows the order of `TITEL`: `karte` is 13 now and would be 14 if a chapter
   * were put in before it. A lasting reference should therefore keep the `id`.
   */
  readonly nr: number;
  readonly titel: string;
}

/**
 * Gives the contents in the order of the manual. Each call builds a new array with new objects, so
 * a caller can sort or filter its result without touching `TITEL`. An unknown or missing language
 * gives the German titles.
 */
export function inhaltsliste(s?: unknown): Kapitelname[] {
  // The first entry has index 0 and becomes number 1; with "en" its title is "Quick start: person,
  // vehicle, first activity". An entry that lacks one of the languages does not compile here.
  return TITEL.map((kapitel, i) => ({
    id: kapitel.id,
    nr: i + 1,
    titel: kapitel[sprache(s)],
  }));
}
