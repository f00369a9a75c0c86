/** How things look on maps. The live map takes the class, a picture the colour; the two agree. */

export interface Aussehen {
  /**
   * Must fit into a badge: the picture draws anything longer than one character in a smaller font.
   */
  readonly symbol: string;
  /**
   * Nothing in the code ties a class to its colour, so whoever changes one has to change the other
   * too.
   */
  readonly klasse: string;
  readonly farbe: string;
}

/**
 * In a picture this line lies beneath the track's, so the two colours must stay easy to tell
 * apart.
 */
export const ROUTENFARBE = '#1d5fbf';
export const WEGFARBE = '#e07b00';

/**
 * Class and colour of a group are kept in one constant and spread into its kinds below. Kinds of a
 * group thus always match and differ only in their symbol.
 */
const WETTER = { klasse: 'kv-wetterjetzt', farbe: '#7a3db8' };
/**
 * Shared by every kind that means danger, among them a person overboard and capsizing. The
 * destination badge has the same red, so there the symbol tells them apart.
 */
const STOERUNG = { klasse: 'kv-art-stoerung', farbe: '#c0262d' };
const MOTOR = { klasse: 'kv-art-motor', farbe: '#495057' };
/**
 * Setting off and arriving share this look; only the letters A and E separate them.
 */
const FAHRT = { klasse: 'kv-art-fahrt', farbe: '#1f8a3b' };
const WECHSEL = { klasse: 'kv-art-wechsel', farbe: '#0b7285' };
const KURS = { klasse: 'kv-art-kurs', farbe: '#b8620b' };
const SEGEL = { klasse: 'kv-art-segel', farbe: '#1864ab' };
const NOTIZ = { klasse: 'kv-art-notiz', farbe: '#5f6b76' };
/**
 * The same grey as a note but another class, so the live map can treat them differently while a
 * picture cannot.
 */
const EINTRAG = { klasse: 'kv-eintrag', farbe: '#5f6b76' };

/** By the key of the kind of event. */
export const BEKANNT: Readonly<Record<string, Aussehen>> = {
  wetter: { symbol: 'W', ...WETTER },
  störung: { symbol: '!', ...STOERUNG },
  'ein und aus': { symbol: 'M', ...MOTOR },
  abfahrt: { symbol: 'A', ...FAHRT },
  ankunft: { symbol: 'E', ...FAHRT },
  ablegen: { symbol: 'A', ...FAHRT },
  anlegen: { symbol: 'E', ...FAHRT },
  skipperwechsel: { symbol: 'SW', ...WECHSEL },
  fahrerwechsel: { symbol: 'FW', ...WECHSEL },
  'wechsel des verantwortlichen': { symbol: 'SW', ...WECHSEL },
  rudergängerwechsel: { symbol: 'RW', ...WECHSEL },
  kurswechsel: { symbol: 'KW', ...KURS },
  'person über bord': { symbol: 'MOB', ...STOERUNG },
  'boje über bord (übung)': { symbol: 'BÜ', ...KURS },
  'segel setzen': { symbol: 'S+', ...SEGEL },
  'segel bergen': { symbol: 'S-', ...SEGEL },
  reffen: { symbol: 'R', ...SEGEL },
  ausreffen: { symbol: 'AR', ...SEGEL },
  wende: { symbol: 'WE', ...SEGEL },
  'q-wende': { symbol: 'QW', ...SEGEL },
  halse: { symbol: 'HA', ...SEGEL },
  patenthalse: { symbol: '!', ...STOERUNG },
  kentern: { symbol: '!', ...STOERUNG },
  anluven: { symbol: 'AL', ...SEGEL },
  abfallen: { symbol: 'AF', ...SEGEL },
  beidrehen: { symbol: 'BD', ...SEGEL },
  aufschießer: { symbol: 'AS', ...SEGEL },
  notiz: { symbol: 'N', ...NOTIZ },
  geschwindigkeit: { symbol: 'G', ...EINTRAG },
};

/**
 * Has the grey of notes too, so in a picture only the dot sets it apart.
 */
export const SONSTIGES: Aussehen = { symbol: '•', klasse: 'kv-art-sonst', farbe: '#5f6b76' };

/**
 * Only the exact roles for start and destination get a look of their own. Any other role, even an
 * unknown one, counts as a stop in between.
 */
export function ortAussehen(ort: { rolle: string; nr?: number | null }): Aussehen {
  if (ort.rolle === 'start') return { symbol: 'S', klasse: 'kv-start', farbe: '#1f8a3b' };
  if (ort.rolle === 'ziel') return { symbol: 'Z', klasse: 'kv-ziel', farbe: '#c0262d' };
  // A stop shows its number, so 3 gives "3" and 0 would give "0"; the dot appears only where the
  // number is null or missing.
  return { symbol: `${ort.nr ?? '•'}`, klasse: 'kv-zwischen', farbe: '#0b7285' };
}
