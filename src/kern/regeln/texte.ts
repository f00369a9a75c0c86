/** The long texts of the interface. */

export const COPYRIGHT = '© 2026 Drovalin';

/**
 * Shown to users as it stands: three German sentences in one string, with no placeholder to fill.
 */
export const KERNSATZ =
  'Deine Fahrzeuge, ihre Papiere und Termine an einem Ort. Unterwegs genügt ein Tipp, und der Eintrag steht mit Uhrzeit und Position im Logbuch. Alles läuft auch ohne Netz.';

/**
 * Names the four kinds of vehicle and says where the data are kept; both statements have to stay
 * true when features are added.
 */
export const INFOTEXT =
  'Drovalin ist das Logbuch für Auto, Wohnmobil, Boot und Flugzeug. Deine Daten liegen auf deinem Gerät, und sie bleiben dort, bis du etwas anderes willst.';

/**
 * One entry of the news list; all three fields are required.
 */
export interface Neuerung {
  readonly version: string;
  /**
   * Written as 2026-12-26, which sorts correctly as text. It is a string and not a `Date`, so no
   * time zone can shift the day.
   */
  readonly datum: string;
  readonly punkte: readonly string[];
}

/** Newest first. */
export const NEUERUNGEN: readonly Neuerung[] = [
  {
    version: '2.0.151',
    datum: '2026-12-26',
    punkte: [
      'Fahrzeuge zu Land, zu Wasser und in der Luft anlegen, jedes mit den Angaben, die zu seiner Art gehören.',
      'Jede Änderung bleibt im Verlauf sichtbar, nichts wird überschrieben.',
      'Alle Daten als Datei sichern und wiederherstellen, auf Wunsch mit Schlüsselwort.',
    ],
  },
];

/** When the way is recorded, and when it is not. */
export const AUFZEICHNUNG = {
  kurz: 'Strecke und Weg zeichnet Drovalin nur auf, solange das Cockpit oder die Karte offen ist.',
  cockpit: 'Aufgezeichnet wird nur, solange diese Seite offen und der Bildschirm an ist.',
  wachhalten: 'Der Bildschirm bleibt dafür an.',
  ohneWachhalten:
    'Dieses Gerät kann den Bildschirm nicht selbst anlassen. Stelle die Bildschirmsperre für die Fahrt aus.',
  huelle: {
    kurz: 'Solange das Cockpit offen ist, zeichnet Drovalin Strecke und Weg auf, auch bei ausgeschaltetem Bildschirm.',
    cockpit: 'Die Aufzeichnung läuft auch bei ausgeschaltetem Bildschirm weiter.',
  },
} as const;

/**
 * `as const` keeps the exact texts in the type and makes the fields readonly. The {version} is not
 * filled in here: the caller replaces it before showing the hint.
 */
export const AKTUALISIERUNG = {
  hinweis: 'Drovalin {version} ist da.',
  herunterladen: 'Herunterladen',
  spaeter: 'Später',
} as const;
