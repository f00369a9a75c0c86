/**
 * The stores of the device, in the order of their creation. No store is ever renamed or removed;
 * new ones join at the end.
 */
export const TABELLEN = [
  'datenraeume',
  'fahrzeuge',
  'eintraege',
  'komponenten',
  'komponenteneintraege',
  'zaehler',
  'zaehlerstaende',
  'fristen',
  'verlaeufe',
  'durchfuehrungen',
  'dokumente',
  'dateien',
  'personen',
  'tiere',
  'nachweisarten',
  'nachweise',
  'nachweisdateien',
  'aktivitaeten',
  'aktivitaetsarten',
  'besatzung',
  'verantwortung',
  'anforderungen',
  'einstellungen',
  'orte',
  'standorte',
  'gebiete',
  'regeln',
  'tagesabschnitte',
  'tagespruefungen',
  'ereignisse',
  'ereignisarten',
  'ereignisdateien',
  'vorgaenge',
  'vorgangsentscheidungen',
  'adressen',
  'kosten',
  'kostenstamm',
  'besuche',
  'kostenarten',
  'zahlungsmittel',
  'kassen',
  'kassenbuchungen',
  'routen',
  'reisechecks',
] as const;

export type Tabelle = (typeof TABELLEN)[number];

/** The stores whose records carry the content of a file. */
export const DATEI_TABELLEN = ['dateien', 'nachweisdateien', 'ereignisdateien'] as const;

export function istTabelle(name: string): name is Tabelle {
  return (TABELLEN as readonly string[]).includes(name);
}
