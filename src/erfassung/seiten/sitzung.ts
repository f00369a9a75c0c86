/**
 * The capture that is under way: what was photographed, what the paper says, and where it is to go.
 * All of it lives in memory alone until the user confirms it: in no address, no document and no
 * message. It ends when it is saved or given up, not when its page is left.
 */

import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { imSpeicherHalten } from '../../kern/seiten/ablauf/imSpeicher.ts';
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
  readonly kostenGruppe?: string;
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

  readonly fotos: Foto[];
  /** Each photo gives several, one for every way in which it was read. */
  readonly seiten: Seiteneintrag[];
  readonly lesestand: Lesestand;

  artId: string | null;
  /** The kind was chosen, so recognition no longer changes it. */
  artGewaehlt: boolean;
  felder: Record<string, Feldwert>;
  eigen: EigeneArt | null;
  /** What the last save had against the values, by field. */
  absagen: Meldungen;

  readonly person: Personenwahl;
  readonly fahrzeug: Fahrzeugwahl;
  readonly kosten: Kostenwahl;
};

/** How far the photos are. Only the files of `aufnahme/` change it. */
export type Lesestand = {
  /** Photos are read one after the other, so that they keep their order. Ends with the last one. */
  ende: Promise<unknown>;
  laeuft: boolean;
  /** What the pages say about it. */
  text: string;
  /** A photo has been read that the result page has not shown yet. */
  ungezeigt: boolean;
  /** A photo that could not be read. Nobody else has it: it waits here for another try. */
  misslungen: { readonly foto: Blob; readonly nurGeraet: boolean } | null;
  /** Draws the line of the page that stands anew. */
  auffrischen: () => void;
  /** Why the reading service was not used. */
  dienstHinweis: string;
};

/** Whose proof it becomes. Only `ergebnis/person.ts` changes it. */
export type Personenwahl = {
  /** The id of a person, „neu“, or „?“ for the user to choose. */
  wahl: string;
  vonHand: boolean;
  bekannte: readonly Personenidentitaet[];
  zuordnung: Zuordnung | null;
};

/** The vehicle that a paper makes. Only `ergebnis/fahrzeug.ts` changes it. */
export type Fahrzeugwahl = {
  art: string;
  name: string;
  motoren: number;
  motorenVonHand: boolean;
};

/** The cost post that an invoice makes. Only `ergebnis/kosten.ts` changes it. */
export type Kostenwahl = {
  fahrzeuge: readonly Wahl[];
  fahrzeugId: string;
  /** The user has chosen the vehicle. */
  vonHand?: boolean;
  gruppe: string;
  /** The post of a first try, whose receipt could not be stored. */
  id?: string;
};

let laufende: Sitzung | null = null;
imSpeicherHalten(sitzungOffen, 'erfassung');

export function sitzung(): Sitzung | null {
  return laufende;
}

/** Whether the capture holds what nobody else has: a photo, read or not. */
export function sitzungOffen(): boolean {
  if (!laufende) return false;
  const { fotos, lesestand } = laufende;
  return fotos.length > 0 || lesestand.laeuft || lesestand.misslungen !== null;
}

/** Begins a capture about what the page that leads here knows; the one before it ends. */
export function vorgabeSetzen(vorgabe: Vorgabe | null): Sitzung {
  sitzungBeenden();
  laufende = neueSitzung(vorgabe);
  return laufende;
}

/** The capture that is under way, or a new one about nothing in particular. */
export function vorgabeAnwenden(): Sitzung {
  return laufende ?? vorgabeSetzen(null);
}

export function sitzungBeenden(): void {
  for (const { url } of laufende?.fotos ?? []) if (url) URL.revokeObjectURL(url);
  laufende = null;
}

export function fotoAufnehmen(s: Sitzung, { bild, seite, quelle }: Lesung): Foto {
  const foto = { nr: s.fotos.length + 1, bild, seite, lesedienst: quelle === 'lesedienst' };
  s.fotos.push(foto);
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
    fotos: [],
    seiten: [],
    lesestand: {
      ende: Promise.resolve(),
      laeuft: false,
      text: '',
      ungezeigt: false,
      misslungen: null,
      auffrischen: () => {},
      dienstHinweis: '',
    },
    artId: vorgabe?.artId ?? null,
    artGewaehlt: Boolean(vorgabe?.artId),
    felder: {},
    eigen: null,
    absagen: {},
    person: { wahl: '', vonHand: false, bekannte: [], zuordnung: null },
    fahrzeug: {
      art: vorgabe?.fahrzeugArt ?? '',
      name: vorgabe?.bezeichnung ?? '',
      motoren: 1,
      motorenVonHand: false,
    },
    kosten: {
      fahrzeuge: [],
      fahrzeugId: vorgabe?.fahrzeugId ?? '',
      gruppe: vorgabe?.kostenGruppe || 'instandhaltung',
    },
  };
}
