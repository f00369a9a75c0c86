/** The long texts of the interface. */

export const COPYRIGHT = '© 2026 Drovalin';

/**
 * Makes two promises to the user: one tap writes an entry with time and position, and everything
 * works without a network. A change that breaks either promise makes this text untrue.
 */
export const KERNSATZ =
  'Deine Fahrzeuge, ihre Papiere und Termine an einem Ort. Unterwegs genügt ein Tipp, und der Eintrag steht mit Uhrzeit und Position im Logbuch. Alles läuft auch ohne Netz.';

/**
 * Says that the data stay on the device until the user wants otherwise, so the sentence has to be
 * reconsidered with every feature that sends data elsewhere.
 */
export const INFOTEXT =
  'Drovalin ist das Logbuch für Auto, Wohnmobil, Boot und Flugzeug. Deine Daten liegen auf deinem Gerät, und sie bleiben dort, bis du etwas anderes willst.';

/**
 * The news of one version. The fields are readonly for the type checker only; nothing freezes the
 * objects at run time.
 */
export interface Neuerung {
  /**
   * Dotted numbers as text, which must not be sorted as text: '2.0.9' would come after '2.0.151',
   * because '9' is greater than '1'.
   */
  readonly version: string;
  /**
   * Year, month and day as in 2026-12-27. In this form the order of the characters is also the
   * order of the days, but the type accepts any other text too.
   */
  readonly datum: string;
  /**
   * Finished German sentences without placeholders, in the order in which the array lists them.
   */
  readonly punkte: readonly string[];
}

/** Newest first. */
export const NEUERUNGEN: readonly Neuerung[] = [
  {
    version: '2.0.151',
    datum: '2026-12-27',
    punkte: [
      'Cockpit und Logbuch: ein Tipp, ein Eintrag, mit Uhrzeit und Position. Strecke, Geschwindigkeit und Weg kommen vom GPS.',
      'Für Boote: Steuerkurs, Kreuzen, Manöver und Segel.',
      'Person über Bord: ein Druck, und Drovalin zeigt den Weg zurück und den Notruf Zeile für Zeile.',
      'Wache: Treibt das Boot vom Anker weg, weckt dich das Gerät. Bewegt sich ein abgestelltes Fahrzeug, sehen es deine anderen Geräte.',
      'Aktivitäten mit Besatzung planen und gegen Nachweise, Fristen und die Regeln eines Gebiets prüfen.',
      'Routen aus Dateien mit Fahrplan und Wetter, Karten mit Seezeichen, auch für unterwegs ohne Netz.',
      'Fahrzeuge zu Land, zu Wasser und in der Luft, mit Komponenten, Tanks, Zählern und Motoren.',
      'Fristen, Störungen, Werkstatt und Schadensberichte als PDF.',
      'Dokumente, Personen, Tiere und Nachweise, die vor dem Ablauf warnen.',
      'Dokumente fotografieren: Drovalin liest die Angaben auf deinem Gerät.',
      'Reisecheck und Grundcheck: was Länder von Besatzung, Fahrzeug und Ausrüstung verlangen.',
      'Orte und Besuche, Kosten je Fahrzeug und Jahr, die Reisekasse in mehreren Währungen.',
      'Jede Änderung bleibt im Verlauf sichtbar, nichts wird überschrieben.',
      'Alle Daten als Datei sichern und wiederherstellen, auf Wunsch mit Schlüsselwort.',
      'Rizirevov: aus einer Reise wird ein Buch zum Lesen und Drucken.',
      'Fahrzeuge aus Tabellen übernehmen, und ein verkauftes Fahrzeug mit einer Datei übergeben.',
      'Mit einem Konto, wenn du willst: mehrere Geräte im Gleichschritt, und dein Fahrzeug samt Papieren verleihen.',
      'Ein Handbuch nach Aufgaben, auf Deutsch und Englisch, und kurze Hilfen auf den Seiten.',
    ],
  },
];

/** When the way is recorded, and when it is not. */
export const AUFZEICHNUNG = {
  kurz: 'Strecke und Weg zeichnet Drovalin in Fahrt auf, solange das Cockpit oder die Karte offen ist.',
  cockpit: 'Aufgezeichnet wird nur, solange diese Seite offen und der Bildschirm an ist.',
  wachhalten: 'Der Bildschirm bleibt dafür an.',
  ohneWachhalten:
    'Dieses Gerät kann den Bildschirm nicht selbst anlassen. Stelle die Bildschirmsperre für die Fahrt aus.',
  voll: 'Auf diesem Gerät ist kein Platz mehr frei. Die Aufzeichnung läuft weiter, ist aber noch nicht gespeichert: Lass Drovalin offen.',
  huelle: {
    kurz: 'Solange das Cockpit offen ist, zeichnet Drovalin in Fahrt Strecke und Weg auf, auch bei ausgeschaltetem Bildschirm.',
    cockpit: 'Die Aufzeichnung läuft auch bei ausgeschaltetem Bildschirm weiter.',
  },
} as const;

/**
 * The {version} in the hint stands in an ordinary string, not in a template literal, so it stays
 * as it is until the code that shows the hint replaces it. With 2.0.151 the user then reads
 * „Drovalin 2.0.151 ist da.“ Renaming the placeholder means changing that code as well.
 */
export const AKTUALISIERUNG = {
  hinweis: 'Drovalin {version} ist da.',
  herunterladen: 'Herunterladen',
  spaeter: 'Später',
} as const;
