/** What the crew can note of a case, and what has to be done at once. */

interface Angabe {
  /**
   * The name under which the value is stored. `logbuchText` also reads several of them by name, so
   * a new name would cut off the values already on record.
   */
  readonly key: string;
  /**
   * Heads the row in the report, without a question mark at its end. Addenda store this text
   * itself, so those already written keep the old wording when it changes.
   */
  readonly label: string;
  /** `lang` has several lines, `person` proposes the crew. */
  readonly typ: 'person' | 'lang' | 'wahl' | 'mehrfach' | 'zeit' | 'text';
  readonly optionen?: readonly string[];
  /** Leaves the device only encrypted. */
  readonly privat: boolean;
}

const MASSNAHMEN = [
  'Aufwärmen',
  'Trockene Kleidung',
  'Erste Hilfe',
  'Herz-Lungen-Wiederbelebung',
  'Stabile Seitenlage',
  'Arzt oder Rettungsdienst',
  'Überwacht',
];

/**
 * `logbuchText` compares with the literal 'ja' before it tells time and way of the distress call,
 * so the word must stay the same in both places.
 */
const JA_NEIN = ['ja', 'nein'];

/**
 * The order here is also that of the rows in the summary. `privat` and `offen` can be called this
 * early because function declarations are hoisted; as constants further down they would fail on
 * loading.
 */
export const GRUPPEN: readonly { readonly titel: string; readonly felder: readonly Angabe[] }[] = [
  {
    titel: 'Wer und warum',
    felder: [
      privat('wer', 'Wer ist über Bord gegangen?', 'person'),
      privat('warum', 'Warum?', 'lang'),
      privat('weste', 'Rettungsweste getragen', 'wahl', JA_NEIN),
      privat('lifeline', 'Lifeline eingepickt', 'wahl', JA_NEIN),
      privat('notsender', 'Notsender (PLB, AIS) dabei', 'wahl', JA_NEIN),
    ],
  },
  {
    titel: 'Nach der Bergung',
    felder: [
      privat('zustand', 'Zustand der Person', 'lang'),
      privat('massnahmen', 'Maßnahmen', 'mehrfach', MASSNAHMEN),
      privat('massnahmenText', 'Weitere Maßnahmen', 'lang'),
    ],
  },
  {
    titel: 'Notruf und externe Rettung',
    felder: [
      offen('notruf', 'Notruf abgesetzt', 'wahl', JA_NEIN),
      offen('notrufUm', 'Notruf um (Uhrzeit)', 'zeit'),
      offen('notrufWeg', 'Notruf über', 'wahl', ['DSC', 'Funk', 'Telefon']),
      offen('extern', 'Externe Rettung angefordert', 'wahl', JA_NEIN),
      privat('externWer', 'Wer kam?', 'text'),
      offen('externEintreffen', 'Eingetroffen um (Uhrzeit)', 'zeit'),
      privat('externUebergabe', 'Übergabe (an wen, wann)', 'lang'),
    ],
  },
  {
    titel: 'Zeugen und Schilderung',
    felder: [privat('zeugen', 'Zeugen', 'lang'), privat('schilderung', 'Schilderung', 'lang')],
  },
  {
    titel: 'Bedingungen',
    felder: [
      offen('wind', 'Wind', 'text'),
      offen('welle', 'Welle', 'text'),
      offen('sicht', 'Sicht', 'text'),
      offen('wasser', 'Wassertemperatur (°C)', 'text'),
      offen('licht', 'Licht', 'wahl', ['Tag', 'Dämmerung', 'Nacht']),
    ],
  },
];

/**
 * Saving goes through this list, so a key that is in no group is ignored by `einarbeiten`.
 */
export const FELDER: readonly Angabe[] = GRUPPEN.flatMap(({ felder }) => felder);

/** The details that tell of wind and sea, kept apart from those of the distress call. */
export const BEDINGUNGEN: readonly string[] = ['wind', 'welle', 'sicht', 'wasser', 'licht'];

/**
 * Under `key` the record's `mobCheck` holds the moment of the tick, and `text` goes into the
 * course of events, such as „Erledigt: Funk: Notruf absetzen“.
 */
export const CHECKLISTE = [
  { key: 'rettungsmittel', text: 'Rettungsmittel werfen (Ring, Boje, Licht)' },
  { key: 'ausguck', text: 'Ausguck: eine Person zeigt auf die Person im Wasser' },
  { key: 'plotter', text: 'MOB-Taste am Plotter drücken' },
  { key: 'funk', text: 'Funk: Notruf absetzen' },
] as const;

/** Number, text of the button, hint. */
export const TELEFON_SEE: readonly (readonly [nummer: string, text: string, hinweis: string])[] = [
  [
    '124124',
    'Seenotleitung anrufen: 124 124',
    'Nur aus deutschen Mobilfunknetzen, deutsche Küste.',
  ],
  [
    '+49421536870',
    'Seenotleitung Bremen: +49 421 53687-0',
    'Deutsche Seenotleitung, auch aus dem Ausland erreichbar.',
  ],
];

/** The hidden kinds of the lines that a case writes into the logbook. */
export const ART_GESICHTET = 'Person gesichtet';
export const ART_AN_BORD = 'Person wieder an Bord';
export const ART_UEBUNG_AN_BORD = 'Übung beendet (Person über Bord)';
export const ART_FOTO = 'Foto Person über Bord';

/**
 * The spread comes first, so that `privat: true` overrides the false that `offen` sets.
 */
function privat(key: string, label: string, typ: Angabe['typ'], optionen?: readonly string[]) {
  return { ...offen(key, label, typ, optionen), privat: true };
}

function offen(
  key: string,
  label: string,
  typ: Angabe['typ'],
  optionen?: readonly string[],
): Angabe {
  return { key, label, typ, ...(optionen && { optionen }), privat: false };
}
