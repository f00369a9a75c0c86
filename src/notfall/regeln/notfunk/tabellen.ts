/** What is said on the radio, in the three languages that a boat in these waters needs. */

export interface Sprachtext {
  readonly de: string;
  readonly en: string;
  readonly fr: string;
}

/**
 * Derived from the text type: a further language there makes the compiler ask for its words in
 * every entry.
 */
export type Sprache = keyof Sprachtext;
export type Stufenname = 'mayday' | 'panpan' | 'securite';

/**
 * `as const` keeps the ids as literal types, so that an id found here is a `Sprache` and not just
 * any string.
 */
export const SPRACHEN = [
  { id: 'de', name: 'Deutsch' },
  { id: 'en', name: 'English' },
  { id: 'fr', name: 'Français' },
] as const;

/**
 * `id` selects the incidents and the form of the call, `name` goes into title and logbook, and
 * `ruf` is what is spoken.
 */
export interface Stufe {
  readonly id: Stufenname;
  readonly name: string;
  readonly erklaerung: string;
  readonly ruf: string;
  /** What the call is sent as on a DSC radio; a distress call has a button of its own there. */
  readonly dsc: string | null;
}

/**
 * The type demands at least one entry, and the first is the fallback for an unknown id. Putting
 * another stage in front would change what is called when none was chosen.
 */
export const STUFEN: readonly [Stufe, ...Stufe[]] = [
  {
    id: 'mayday',
    name: 'Mayday',
    erklaerung: 'Lebensgefahr oder Schiff in Gefahr',
    ruf: 'MAYDAY',
    dsc: null,
  },
  {
    id: 'panpan',
    name: 'Pan Pan',
    erklaerung: 'dringend, keine unmittelbare Gefahr',
    ruf: 'PAN PAN',
    dsc: 'Urgency',
  },
  {
    id: 'securite',
    name: 'Sécurité',
    erklaerung: 'Warnung für andere',
    ruf: 'SECURITE',
    dsc: 'Safety',
  },
];

/**
 * With `text` and `hilfe` both set, the message has two lines: „Motorausfall, Schiff treibt“, then
 * „Ich benötige Schlepphilfe“.
 */
export interface Vorfall {
  /**
   * Unique only within its stage: `medizin` and `anderes` occur in more than one, so an id has to
   * be looked up together with the stage.
   */
  readonly id: string;
  readonly knopf: string;
  /** Without it the user's own words are read. */
  readonly text?: Sprachtext;
  /**
   * Null where the call only warns others; the message then has no line that asks for help.
   */
  readonly hilfe: Sprachtext | null;
}

/**
 * The requests for help are shared constants, so a change of wording here reaches every incident
 * that uses it. `drei` can be called this early because function declarations are hoisted; as a
 * constant at the end of the module it would fail on loading.
 */
const SOFORT = drei(
  'Ich benötige sofortige Hilfe',
  'I require immediate assistance',
  "J'ai besoin d'une assistance immédiate",
);
const SCHLEPP = drei('Ich benötige Schlepphilfe', 'I require a tow', "J'ai besoin d'un remorquage");
/**
 * Asks for advice only, which sets the medical case under Pan Pan apart from the life-threatening
 * one under Mayday.
 */
const ARZT = drei(
  'Ich benötige ärztlichen Rat',
  'I require medical advice',
  "J'ai besoin d'un avis médical",
);
const HILFE = drei('Ich benötige Hilfe', 'I require assistance', "J'ai besoin d'assistance");

/**
 * Keyed by stage, so the compiler rejects a stage without a list. Each list ends with `anderes`,
 * which has no text of its own and so leads to the words of the user.
 */
export const VORFAELLE: Readonly<Record<Stufenname, readonly Vorfall[]>> = {
  mayday: [
    vorfall('feuer', 'Feuer', SOFORT, drei('Feuer an Bord', 'Fire on board', 'Incendie à bord')),
    vorfall('wasser', 'Wassereinbruch', SOFORT, drei('Wassereinbruch', 'Flooding', "Voie d'eau")),
    vorfall(
      'mob',
      'Person über Bord',
      SOFORT,
      drei('Person über Bord', 'person over board', 'Homme à la mer'),
    ),
    vorfall(
      'kentern',
      'Drohendes Kentern',
      SOFORT,
      drei('Drohendes Kentern', 'Danger of capsizing', 'Risque de chavirement'),
    ),
    vorfall(
      'medizin',
      'Medizinisch, lebensgefährlich',
      SOFORT,
      drei(
        'Lebensgefährlicher medizinischer Notfall',
        'Life-threatening medical emergency',
        'Urgence médicale, vie en danger',
      ),
    ),
    vorfall('anderes', 'Anderes', SOFORT),
  ],
  panpan: [
    vorfall(
      'motor',
      'Motorausfall',
      SCHLEPP,
      drei(
        'Motorausfall, Schiff treibt',
        'Engine failure, vessel adrift',
        'Panne de moteur, bateau à la dérive',
      ),
    ),
    vorfall(
      'medizin',
      'Medizinisch, nicht lebensbedrohlich',
      ARZT,
      drei(
        'Medizinischer Fall, nicht lebensbedrohlich',
        'Medical case, not life-threatening',
        'Problème médical, pas de danger de mort',
      ),
    ),
    vorfall('anderes', 'Anderes', HILFE),
  ],
  securite: [
    vorfall(
      'hindernis',
      'Treibendes Hindernis',
      null,
      drei('Treibendes Hindernis', 'Floating obstruction', 'Obstacle flottant'),
    ),
    vorfall(
      'manoevrierunfaehig',
      'Manövrierunfähig im Fahrwasser',
      null,
      drei(
        'Schiff manövrierunfähig im Fahrwasser',
        'Vessel not under command in the fairway',
        'Bateau non maître de sa manœuvre dans le chenal',
      ),
    ),
    vorfall('anderes', 'Anderes', null),
  ],
};

/** The words before the values. */
export const WORT = {
  position: drei('Position', 'position', 'Position'),
  ungenau: drei(
    'Position ungenau, Umkreis',
    'position approximate, radius',
    'Position approximative, rayon',
  ),
  zeit: drei('Zeit', 'time', 'Heure'),
  ortszeit: drei('Ortszeit', 'local', 'heure locale'),
  personen: drei('Personen an Bord', 'persons on board', 'Personnes à bord'),
  km: drei('Stromkilometer', 'river kilometre', 'Point kilométrique'),
  kanal: drei('Kanal', 'channel', 'Canal'),
};

/** What kind of vessel calls, by the kind of the vehicle. */
export const BOOTSART: Readonly<Record<string, Sprachtext>> = {
  motorboot: drei('Motorboot', 'motor vessel', 'navire à moteur'),
  segelboot: drei('Segelboot', 'sailing vessel', 'voilier'),
  schlauchboot: drei('Schlauchboot', 'inflatable boat', 'bateau pneumatique'),
  jetski: drei('Jetski', 'jet ski', 'jet-ski'),
  hausboot: drei('Hausboot', 'houseboat', 'bateau habitable'),
  beiboot: drei('Beiboot', 'dinghy', 'annexe'),
  paddelboot: drei('Paddel-/Ruderboot', 'paddle or rowing boat', 'bateau à pagaie ou à rames'),
  'wasser-sonstiges': drei('Sonstiges', 'vessel', 'bateau'),
};

/**
 * The order of the arguments is German, English, French. All three are plain strings, so the
 * compiler won't notice two that are swapped.
 */
function drei(de: string, en: string, fr: string): Sprachtext {
  return { de, en, fr };
}

/**
 * Builds an entry, unlike the function of the same name in the index, which looks one up. `text`
 * comes last because it may be missing; the key is then left out altogether, since spreading
 * undefined adds nothing.
 */
function vorfall(id: string, knopf: string, hilfe: Sprachtext | null, text?: Sprachtext): Vorfall {
  return { id, knopf, hilfe, ...(text && { text }) };
}
