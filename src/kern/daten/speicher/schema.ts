import type { Satz } from '../../regeln/saetze.ts';
import { TABELLEN, type Tabelle } from '../../regeln/tabellen.ts';

/** Rises with every change of the schema, which is always one more step below. */
export const DB_VERSION = 16;

/** The secondary indexes: each is named like the one field it covers and is not unique. */
const INDIZES = {
  eintraege: ['fahrzeugId'],
  komponenten: ['fahrzeugId'],
  komponenteneintraege: ['komponenteId'],
  zaehler: ['fahrzeugId'],
  zaehlerstaende: ['zaehlerId'],
  fristen: ['fahrzeugId'],
  verlaeufe: ['objektId'],
  durchfuehrungen: ['fristId'],
  dokumente: ['fahrzeugId'],
  dateien: ['dokumentId'],
  nachweise: ['besitzerId'],
  nachweisdateien: ['nachweisId'],
  besatzung: ['aktivitaetId'],
  verantwortung: ['aktivitaetId'],
  anforderungen: ['fahrzeugId'],
  standorte: ['ortId'],
  regeln: ['gebietId'],
  tagesabschnitte: ['aktivitaetId'],
  tagespruefungen: ['abschnittId', 'aktivitaetId'],
  ereignisse: ['aktivitaetId'],
  ereignisdateien: ['ereignisId'],
  vorgaenge: ['fahrzeugId'],
  vorgangsentscheidungen: ['vorgangId'],
  kosten: ['fahrzeugId'],
  kostenstamm: ['fahrzeugId'],
  besuche: ['aktivitaetId', 'ereignisId'],
  kassen: ['aktivitaetId'],
  kassenbuchungen: ['aktivitaetId'],
  routen: ['aktivitaetId'],
  reisechecks: ['aktivitaetId'],
} as const satisfies { readonly [T in Tabelle]?: readonly string[] };

/** The fields by which a store finds its records without looking at all of them. */
export type Schluesselfeld<T extends Tabelle> =
  'id' | (T extends keyof typeof INDIZES ? (typeof INDIZES)[T][number] : never);

/** The stores that pages read again and again, each with the field by which it is held in memory. */
export const GEHALTEN = {
  verlaeufe: 'objektId',
  eintraege: 'fahrzeugId',
  komponenten: 'fahrzeugId',
  komponenteneintraege: 'komponenteId',
  zaehlerstaende: 'zaehlerId',
  besatzung: 'aktivitaetId',
  verantwortung: 'aktivitaetId',
  tagesabschnitte: 'aktivitaetId',
  ereignisse: 'aktivitaetId',
  kassen: 'aktivitaetId',
  durchfuehrungen: 'fristId',
  einstellungen: 'id',
  reisechecks: 'id',
} as const satisfies { readonly [T in Tabelle]?: Schluesselfeld<T> };

/** Only this one of the settings: it grows to megabytes, and the tracks are written too often. */
const GEHALTENES_DOKUMENT = 'motorlaeufe';

/** Of these the store holds extracts: every night at anchor leaves one more. */
export const AUSGEZOGENE_DOKUMENTE = 'wache-';

export type Gehalten = keyof typeof GEHALTEN;
export type Halteschluessel<T extends Gehalten> = T extends 'einstellungen'
  ? typeof GEHALTENES_DOKUMENT
  : string;

export const GEHALTENE = Object.keys(GEHALTEN) as readonly Gehalten[];

/** The last store that each upgrade step creates, in the order of `TABELLEN`. */
const SCHRITT_ENDEN: readonly Tabelle[] = [
  'eintraege',
  'komponenteneintraege',
  'durchfuehrungen',
  'dateien',
  'nachweisdateien',
  'anforderungen',
  'einstellungen',
  'regeln',
  'ereignisdateien',
  'vorgangsentscheidungen',
  'adressen',
  'kostenstamm',
  'besuche',
  'kassenbuchungen',
  'routen',
  'reisechecks',
];

/** The key under which a record is held, if it is. */
export function schluesselVon(tabelle: Gehalten, satz: Satz): string | null {
  if (tabelle === 'einstellungen' && !wirdGehalten(satz.id)) return null;
  const schluessel: unknown = Reflect.get(satz, GEHALTEN[tabelle]);
  return typeof schluessel === 'string' ? schluessel : null;
}

function wirdGehalten(dokument: string): boolean {
  return dokument === GEHALTENES_DOKUMENT || dokument.startsWith(AUSGEZOGENE_DOKUMENTE);
}

export function indizesVon(tabelle: Tabelle): readonly string[] {
  return Reflect.get(INDIZES, tabelle) ?? [];
}

/** The stores that a database of the given version lacks. A step only creates, never changes. */
export function fehlendeTabellen(version: number): readonly Tabelle[] {
  const letzte = SCHRITT_ENDEN[version - 1];
  return letzte ? TABELLEN.slice(TABELLEN.indexOf(letzte) + 1) : version < 1 ? TABELLEN : [];
}
