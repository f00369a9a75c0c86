/**
 * Every settings document, and where it goes besides the device that wrote it. A name that ends with a
 * hyphen stands for all documents that begin so. What has no line here can be neither read nor written.
 */
const DOKUMENTE = {
  // This device itself, what it records at this moment, and what was sealed for it alone.
  geraet: 'hier',
  mobaktiv: 'hier',
  'leihpapiere-': 'hier',

  // To the user's other devices, record by record.
  'teil-': 'geraete',
  'wechselpunkte-': 'geraete',
  'tagroute-': 'geraete',
  'wechsel-': 'geraete',
  'wache-': 'geraete',
  'kreuzen-': 'geraete',
  'fahrtart-': 'geraete',
  kartenwahl: 'geraete',
  'kartenwahl-': 'geraete',
  wortpruefung: 'geraete',

  // To the other devices too, but as one package for each activity.
  'gpsspur-': 'spuren',
  'gpsfahrt-': 'spuren',
  'gpsweg-': 'spuren',
  'gpsmob-': 'spuren',

  // To the other devices too, entry by entry: what a user has entered about vehicles, trips, people and
  // their lists. The entries travel as the parts above.
  'cockpit-verbraucher': 'teile',
  einheiten: 'teile',
  erfassungsarten: 'teile',
  erfassungsvorlagen: 'teile',
  'fahrzeugart-motor': 'teile',
  fahrzeugarten: 'teile',
  komponentenliste: 'teile',
  kostenarten: 'teile',
  merkmale: 'teile',
  messwerte: 'teile',
  motorlaeufe: 'teile',
  'notfunk-': 'teile',
  positionsnamen: 'teile',
  reisebuchvorlagen: 'teile',
  'ruder-': 'teile',
  schadensberichte: 'teile',
  schnellknoepfe: 'teile',
  segelarten: 'teile',
  segeln: 'teile',
  spannungen: 'teile',
  'steuerkurs-': 'teile',
  stoffe: 'teile',
  vorgaenge: 'teile',
  werkzeugarten: 'teile',
  zuordnungen: 'teile',

  // Into a backup only: the looks, reminders and stored maps of this device, and what is fetched again.
  'karte-': 'sicherung',
  'leihrueck-': 'sicherung',
  'mobqr-': 'sicherung',
  'mobweg-': 'sicherung',
  schnellstart: 'sicherung',
  sicherung: 'sicherung',
  'verbrauch-einheit': 'sicherung',
  'wetter-': 'sicherung',
} as const satisfies Readonly<Record<string, Verbleib>>;

export type Verbleib = 'hier' | 'geraete' | 'spuren' | 'teile' | 'sicherung';
type Zeile = keyof typeof DOKUMENTE;

/** What begins with a tilde is the store's own: it never leaves, and falls with the data. */
export type Dokumentname =
  | `~${string}`
  | (Zeile extends infer Name extends string
      ? Name extends `${string}-`
        ? `${Name}${string}`
        : Name
      : never);

const ZEILEN = Object.entries(DOKUMENTE) as [Zeile, Verbleib][];

/** Nothing for a document that no version of the application writes. */
export function verbleibVon(id: string): Verbleib | null {
  const zeile = ZEILEN.find(([name]) => (name.endsWith('-') ? id.startsWith(name) : id === name));
  return zeile?.[1] ?? null;
}

/** How the identifiers of these documents begin, each beginning once. */
export function anfaengeVon(verbleib: Verbleib): string[] {
  const namen = ZEILEN.filter(([, wohin]) => wohin === verbleib).map(([name]) => name);
  return namen.filter((name) => !namen.some((kurz) => kurz !== name && name.startsWith(kurz)));
}
