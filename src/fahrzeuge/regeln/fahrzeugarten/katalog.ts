/*
 * Holds the single description of each vehicle field, with its label, type, unit, limits, hint and
 * section, along with the sections and the longer lists of choices. Field lists pick entries by
 * name and may override parts of them, so a change here reaches every kind that has the field
 * unless its list overrides that property. The types for section and field names are derived from
 * the data, which lets the compiler reject a misspelled name. Choices of eignung are absent
 * because they are added per kind when the fields are put together.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';

/** The sections in which a vehicle's fields are shown, in their order. */
export const GRUPPEN = [
  { id: 'fahrzeug', titel: 'Fahrzeug' },
  { id: 'einordnung', titel: 'Einordnung und Eignung' },
  { id: 'masse', titel: 'Maße' },
  { id: 'gewichte', titel: 'Gewichte' },
  { id: 'antrieb', titel: 'Kraftstoff und Geschwindigkeit' },
  { id: 'strasse', titel: 'Achsen und Maut' },
  { id: 'zuordnung', titel: 'Zugfahrzeuge und Ladung' },
  { id: 'versicherung', titel: 'Versicherung' },
] as const;

/**
 * Derived from GRUPPEN, which needs its "as const" for this: without it the type would widen to
 * string, and a field could name a section that does not exist. Such a field would then vanish
 * from the grouped form, as no section would match it.
 */
export type Gruppenname = (typeof GRUPPEN)[number]['id'];

/**
 * These choices are plain texts without a separate wert, unlike those of antrieb or zustand. No
 * value behind them stays the same when the wording changes. The list has to be defined before
 * FELDER, which reads it while the module loads.
 */
export const KRAFTSTOFFE = [
  'Benzin',
  'Diesel',
  'Autogas (LPG)',
  'Erdgas (CNG)',
  'Elektro',
  'Hybrid',
  'Wasserstoff',
  'Sonstiger',
] as const;

/**
 * The catalogue's default choices for aufbau. A field list that names aufbau as a plain string
 * gets these, as LAND_PKW does. Like KRAFTSTOFFE, the list must stand above FELDER, because a
 * const cannot be read before its definition has run.
 */
export const AUFBAU_PKW = [
  'Limousine',
  'Kombi',
  'SUV / Geländewagen',
  'Kleinwagen',
  'Cabrio / Coupé',
  'Van / Bus',
  'Sonstiger',
] as const;

/**
 * Not used by FELDER itself: LAND_WOHNMOBIL puts these choices in place of the car bodies while
 * keeping the same key. Both kinds of vehicle thus store their body under aufbau, though the
 * permitted texts differ; 'Alkoven' is a choice only here.
 */
export const AUFBAU_WOHNMOBIL = [
  'Alkoven',
  'Teilintegriert',
  'Vollintegriert',
  'Kastenwagen / Van',
  'Sonstiger',
] as const;

/**
 * Every field that a vehicle can have besides its name. Which of them a kind has, and in which
 * order, its field list says.
 */
export const FELDER = katalog({
  marke: { label: 'Marke', typ: 'text', gruppe: 'fahrzeug' },
  modell: { label: 'Modell', typ: 'text', gruppe: 'fahrzeug' },
  typ: { label: 'Typ', typ: 'text', gruppe: 'fahrzeug' },
  baujahr: { label: 'Baujahr', typ: 'ganzzahl', gruppe: 'fahrzeug', min: 1800 },
  erstzulassung: { label: 'Erstzulassung', typ: 'datum', gruppe: 'fahrzeug' },
  kennzeichen: { label: 'Kennzeichen', typ: 'text', gruppe: 'fahrzeug' },
  registriernummer: { label: 'Registriernummer', typ: 'text', gruppe: 'fahrzeug' },
  fin: { label: 'FIN (Fahrgestellnummer)', typ: 'text', gruppe: 'fahrzeug' },
  hin: { label: 'HIN (Rumpfnummer)', typ: 'text', gruppe: 'fahrzeug' },
  heimathafen: { label: 'Heimathafen', typ: 'text', gruppe: 'fahrzeug' },
  rufzeichen: { label: 'Funkrufzeichen', typ: 'text', gruppe: 'fahrzeug' },
  mmsi: { label: 'MMSI (Seefunk)', typ: 'text', gruppe: 'fahrzeug' },
  atis: { label: 'ATIS-Kennung (Binnenfunk)', typ: 'text', gruppe: 'fahrzeug' },
  baumaterial: {
    label: 'Baumaterial',
    typ: 'text',
    gruppe: 'fahrzeug',
    hilfe: 'Zum Beispiel GFK, Stahl, Holz oder Aluminium',
  },
  plaetze: {
    label: 'Personen / Plätze',
    typ: 'ganzzahl',
    gruppe: 'fahrzeug',
    min: 1,
    max: 999,
    hilfe:
      'Für wie viele Personen das Fahrzeug zugelassen ist. Der Grundcheck rechnet damit Ausrüstung „je Person“, zum Beispiel Warnwesten oder Rettungswesten.',
  },

  laenge: { label: 'Länge', typ: 'zahl', einheit: 'm', gruppe: 'masse' },
  breite: { label: 'Breite', typ: 'zahl', einheit: 'm', gruppe: 'masse' },
  hoehe: { label: 'Höhe', typ: 'zahl', einheit: 'm', gruppe: 'masse' },
  tiefgang: { label: 'Tiefgang', typ: 'zahl', einheit: 'm', gruppe: 'masse' },
  durchfahrtshoehe: {
    label: 'Durchfahrtshöhe',
    typ: 'zahl',
    einheit: 'm',
    gruppe: 'masse',
    hilfe: 'Höhe über dem Wasser, wichtig für Brücken',
  },

  leergewicht: {
    label: 'Leergewicht',
    typ: 'zahl',
    einheit: 'kg',
    tausender: true,
    gruppe: 'gewichte',
  },
  gesamtgewicht: {
    label: 'Zulässiges Gesamtgewicht',
    typ: 'zahl',
    einheit: 'kg',
    tausender: true,
    gruppe: 'gewichte',
  },
  verdraengung: {
    label: 'Verdrängung',
    typ: 'zahl',
    einheit: 't',
    gruppe: 'gewichte',
    hilfe: 'Das Gewicht des Wassers, das das Boot verdrängt (steht im Bootsschein)',
  },

  kraftstoff: { label: 'Kraftstoff', typ: 'auswahl', gruppe: 'antrieb', optionen: KRAFTSTOFFE },
  hoechstgeschwindigkeit: {
    label: 'Höchstgeschwindigkeit',
    typ: 'zahl',
    einheit: 'km/h',
    gruppe: 'antrieb',
  },
  reisegeschwindigkeit: {
    label: 'Reisegeschwindigkeit',
    typ: 'zahl',
    einheit: 'km/h',
    gruppe: 'antrieb',
    hilfe: 'Deine übliche Geschwindigkeit unterwegs',
  },

  achsen: { label: 'Achsen', typ: 'ganzzahl', gruppe: 'strasse', min: 1, max: 10 },
  mautklasse: { label: 'Mautklasse', typ: 'text', gruppe: 'strasse' },

  versicherung: {
    label: 'Versicherung',
    typ: 'text',
    gruppe: 'versicherung',
    hilfe: 'Name der Versicherung, zum Beispiel für den Schadensbericht. Freiwillig.',
  },
  versicherungsnummer: {
    label: 'Versicherungsnummer',
    typ: 'text',
    gruppe: 'versicherung',
    hilfe: 'Versicherungsschein- oder Vertragsnummer. Freiwillig.',
  },
  schadenTelefon: {
    label: 'Telefon für Schadenmeldungen',
    typ: 'text',
    gruppe: 'versicherung',
    hilfe: 'Notruf oder Schadenhotline der Versicherung. Freiwillig.',
  },

  antrieb: {
    label: 'Antrieb',
    typ: 'auswahl',
    gruppe: 'einordnung',
    optionen: [
      { wert: 'mit', label: 'Mit Antrieb' },
      { wert: 'ohne', label: 'Ohne Antrieb' },
    ],
    hilfe: 'Ein Anhänger oder Wohnwagen hat keinen eigenen Antrieb.',
  },
  zustand: {
    label: 'Zustand',
    typ: 'auswahl',
    gruppe: 'einordnung',
    optionen: [
      { wert: 'neu', label: 'Neufahrzeug' },
      { wert: 'gebraucht', label: 'Gebrauchtfahrzeug' },
      { wert: 'oldtimer', label: 'Oldtimer' },
    ],
  },
  aufbau: {
    label: 'Aufbau',
    typ: 'auswahl',
    gruppe: 'einordnung',
    optionen: AUFBAU_PKW,
    hilfe: 'Freiwillig.',
  },
  auslegung: {
    label: 'Auslegung',
    typ: 'auswahl',
    gruppe: 'einordnung',
    optionen: [
      { wert: 'personen', label: 'Personentransport' },
      { wert: 'lasten', label: 'Lastentransport' },
      { wert: 'beides', label: 'Personen und Lasten' },
    ],
  },
  /** Its choices depend on the kind and on the user's own points. */
  eignung: {
    label: 'Eignung und Ausstattung',
    typ: 'mehrfach',
    gruppe: 'einordnung',
    hilfe:
      'Hake an, wofür das Fahrzeug geeignet oder ausgestattet ist. Die Vorgaben sind nach der Art vorbelegt, du kannst sie ändern.',
  },

  zuglast: {
    label: 'Zulässige Anhängelast',
    typ: 'zahl',
    einheit: 'kg',
    tausender: true,
    gruppe: 'gewichte',
    hilfe: 'Wie viel das Fahrzeug ziehen darf (gebremst).',
  },
  stuetzlast: {
    label: 'Zulässige Stützlast',
    typ: 'zahl',
    einheit: 'kg',
    tausender: true,
    gruppe: 'gewichte',
    hilfe: 'Wie viel Last die Deichsel auf die Anhängerkupplung bringen darf.',
  },

  zugfahrzeuge: {
    label: 'Zugfahrzeuge',
    typ: 'fahrzeuge',
    gruppe: 'zuordnung',
    hilfe: 'Mit welchen deiner Fahrzeuge dieser Anhänger gezogen werden kann.',
  },
  bootsliste: {
    label: 'Boote auf diesem Trailer',
    typ: 'fahrzeuge',
    gruppe: 'zuordnung',
    hilfe:
      'Welche deiner Boote und Beiboote auf diesen Trailer passen. Beides kann je Trailer anders sein.',
  },
});

/**
 * The union of the catalogue's keys. A new field becomes usable in the field lists as soon as it
 * has an entry in FELDER, and removing or renaming an entry makes each list that still names it
 * fail the type check.
 */
export type Feldname = keyof typeof FELDER;

/**
 * The key is left out because the entry's place in the record already gives it; felder adds it
 * when it builds the finished field. The section is required and narrowed to the known names, so
 * no entry can be left without a place in the form.
 */
type Feldbeschreibung = Omit<Feld, 'key'> & { readonly gruppe: Gruppenname };

/** Keeps the names of the fields exact while their descriptions stay of one type. */
function katalog<K extends string>(
  felder: Record<K, Feldbeschreibung>,
): Readonly<Record<K, Feldbeschreibung>> {
  // Returns the very object it was given, so the catalogue is read-only for the type checker but
  // not frozen at run time. FELDER calls this function further up in the module, which works
  // because function declarations are hoisted; an arrow function in a const would throw there.
  return felder;
}
