/**
 * The capture that is under way. Its photos and values live in memory alone until the user confirms
 * them: in no address, no document and no message.
 */

import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import { dateiAdresse } from '../../kern/seiten/dateien/dateiadresse.ts';
import type { Lesung } from '../daten/motor/index.ts';
import type {
  EigeneArt,
  Empfaenger,
  Entscheidung,
  Kandidat,
  Personenidentitaet,
  Seite,
  Seitenergebnis,
  Zuordnung,
} from '../regeln/erfassung/index.ts';

/** What the page that led here knows: which document it is, and where the result belongs. */
export type Vorgabe = {
  readonly gehoertZu: Empfaenger;
  readonly artId?: string;
  /** A document that Drovalin is to learn. */
  readonly neu?: true;
  readonly fahrzeugArt: string;
  readonly fahrzeugId: string;
  readonly personId: string;
  readonly bezeichnung: string;
};

export type Foto = {
  readonly nr: number;
  readonly bild: Blob;
  readonly seite: Seite;
  readonly lesedienst: boolean;
  /** Under this address pages show it, as long as the capture lasts. */
  url?: string;
};

export type Seiteneintrag = {
  readonly seite: Seite;
  ergebnis: Seitenergebnis;
  readonly foto: Foto;
  /** What stands at the places that were learned for a kind. */
  gelernt?: { readonly artId: string; readonly felder: Readonly<Record<string, Kandidat>> };
};

/** `hand` for a value that the user gave: no further photo changes it. */
export type Feldwert = Entscheidung & { readonly hand?: true };

export type Sitzung = {
  readonly vorgabe: Vorgabe | null;
  readonly seiten: Seiteneintrag[];
  readonly fotos: Foto[];
  /** The scan that is stored with the result. */
  bild: Blob | null;
  artId: string | null;
  /** The kind was chosen, so recognition no longer changes it. */
  artGewaehlt: boolean;
  felder: Record<string, Feldwert>;
  eigen: EigeneArt | null;
  /** The id of a person, „neu“, or „?“ for the user to choose. */
  person: string;
  personWahlHand: boolean;
  personen: readonly Personenidentitaet[];
  zuordnung: Zuordnung | null;
  fahrzeuge: readonly { readonly wert: string; readonly label: string }[];
  kostenFahrzeug: string;
  kostenGruppe: string;
  /** The cost post of a first try, whose receipt could not be stored. */
  kostenId?: string;
  /** What the last save had against the values, by field. */
  absagen: Meldungen;
  fahrzeugArt: string;
  fahrzeugName: string;
  motoren: number;
  motorenHand: boolean;
  dienstHinweis: string;
  mitDienst: boolean;
  /** Photos are read one after the other, so that they keep their order. Ends with the last one. */
  lesungen: Promise<unknown>;
  wirdGelesen: boolean;
  /** A photo has been read that the result page has not shown yet. */
  ungezeigt: boolean;
  /** Why the newest photo that could not be read is missing there. */
  misslungen: string;
};

let laufende: Sitzung | null = null;
let wartende: Vorgabe | null = null;

export function sitzung(): Sitzung | null {
  return laufende;
}

/** Hands over what the next capture is about; the one before it ends. */
export function vorgabeSetzen(vorgabe: Vorgabe | null): void {
  wartende = vorgabe;
  sitzungBeenden();
}

export function sitzungBeenden(): void {
  for (const { url } of laufende?.fotos ?? []) if (url) URL.revokeObjectURL(url);
  laufende = null;
}

/** Starts a capture about what was handed over, or about the same as the one before. */
export function vorgabeAnwenden(): Sitzung {
  const vorgabe = wartende ?? laufende?.vorgabe ?? null;
  wartende = null;
  sitzungBeenden();
  laufende = neueSitzung(vorgabe);
  return laufende;
}

export function fotoAufnehmen(s: Sitzung, { bild, seite, quelle }: Lesung): Foto {
  const foto = { nr: s.fotos.length + 1, bild, seite, lesedienst: quelle === 'lesedienst' };
  s.fotos.push(foto);
  s.bild ??= bild;
  s.mitDienst ||= foto.lesedienst;
  return foto;
}

export function fotoAdresse(foto: Foto): string {
  foto.url ??= dateiAdresse(foto.bild);
  return foto.url;
}

/** The values that are there, by role. */
export function werteVon({ felder }: Pick<Sitzung, 'felder'>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(felder).flatMap(([rolle, { wert }]) => (wert ? [[rolle, wert]] : [])),
  );
}

function neueSitzung(vorgabe: Vorgabe | null): Sitzung {
  return {
    vorgabe,
    seiten: [],
    fotos: [],
    bild: null,
    artId: vorgabe?.artId ?? null,
    artGewaehlt: Boolean(vorgabe?.artId),
    felder: {},
    eigen: null,
    person: vorgabe?.personId ?? '',
    personWahlHand: Boolean(vorgabe?.personId),
    personen: [],
    zuordnung: null,
    fahrzeuge: [],
    kostenFahrzeug: vorgabe?.fahrzeugId ?? '',
    kostenGruppe: 'instandhaltung',
    absagen: {},
    fahrzeugArt: vorgabe?.fahrzeugArt ?? '',
    fahrzeugName: vorgabe?.bezeichnung ?? '',
    motoren: 1,
    motorenHand: false,
    dienstHinweis: '',
    mitDienst: false,
    lesungen: Promise.resolve(),
    wirdGelesen: false,
    ungezeigt: false,
    misslungen: '',
  };
}
