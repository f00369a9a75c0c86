/*
 * Turns the supply answers of a form into values to store and messages. versorgungVorbereiten
 * picks the path: untouched, tank, consumer or neither. The checks on a path share one fehler
 * object and add to it instead of stopping, so werte come back even when there are messages.
 * Nothing is saved here: a new substance is returned as a document and a new level as
 * neuerFuellstand. For tanks, consumers and untouched answers tankFelderUebernehmen runs last and
 * fills in what is still undefined.
 */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import { klon } from '../../../kern/regeln/klon.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { alsText, nurText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { mitEigenem, nachName } from '../offeneListe.ts';
import * as Tanken from '../tanken/index.ts';
import { zuLang } from '../texte.ts';
import * as Versorgung from '../versorgung/index.ts';
import {
  gueltigeSpannungen,
  gueltigeStoffe,
  quellenAus,
  quellenPruefen,
  spannungPruefen,
  type Umfeld,
  weitereVorbereiten,
} from './quellen.ts';

/** The answers to the supply questions, as they are stored. */
export const VERSORGUNG_FELDER = [
  'verbraucher',
  'stoff',
  'quellen',
  'spannung',
  'weitere',
  'verbrauchAus',
] as const;

/**
 * neuerStoff and fuellstand are inputs only, not stored answers. Sent alone they must count as an
 * answer too, or versorgungVorbereiten would keep the old values.
 */
const EINGABEN = [...VERSORGUNG_FELDER, 'neuerStoff', 'fuellstand'];
const MAX_FUELLSTAND = 1_000_000;

export interface VorbereiteteVersorgung {
  readonly werte: Werte;
  readonly fehler: Meldungen;
  /** The list of substances, if one joins it. */
  readonly dokumente: readonly Dokument[];
  /** A level that differs from the stored one. It still needs the readings of the counters. */
  readonly neuerFuellstand?: number;
}

/** Turns the answers to the supply questions into values. An input without any leaves them all. */
export function versorgungVorbereiten(roh: Rohwerte, u: Umfeld): VorbereiteteVersorgung {
  // An empty string counts as an answer, only undefined does not. For a tank the level is still
  // checked, because the capacity may have been changed in the same input.
  if (EINGABEN.every((key) => roh[key] === undefined)) {
    const fehler: Meldungen = {};
    if (u.istTank) fuellstandPruefen(roh, u.bisher, fehler);
    return { werte: wieBisher(u.bisher), fehler, dokumente: [] };
  }
  if (u.istTank) return alsTank(roh, u);
  const antwort = nurText(roh['verbraucher']);
  if (antwort === 'ja') return alsVerbraucher(roh, u);
  // No answer is stored as null without a message; anything but an empty answer and 'nein' gets
  // one. Substance and sources are cleared in each case.
  return {
    werte: { verbraucher: antwort === 'nein' ? antwort : null, stoff: null, quellen: [] },
    fehler: ['', 'nein'].includes(antwort) ? {} : { verbraucher: 'Bitte Ja oder Nein wählen.' },
    dokumente: [],
  };
}

/** What only a later version of the application knows stays. All else stands in `neu`, if it counts. */
export function mitUnbekanntem(neu: Werte, bisher: Werte): Werte {
  // A known key that neu lacks is thus removed: if bisher holds spannung and an unknown x, and neu
  // holds only stoff, the result has x and stoff.
  const bekannte: readonly string[] = [...VERSORGUNG_FELDER, ...Tanken.TANK_FELDER];
  const uebrige = Object.entries(bisher).filter(([key]) => !bekannte.includes(key));
  return { ...Object.fromEntries(uebrige), ...neu };
}

/** Carries over what no form asks for. */
export function tankFelderUebernehmen(ziel: Werte, bisher: Werte): Werte {
  // Changes ziel itself. Only undefined is filled, so a null that was set stays, and klon keeps
  // the new values from sharing lists with the old entry.
  const basis = ziel['verbraucher'] === 'ja' ? ['verbrauchAus'] : [];
  for (const key of [...Tanken.TANK_FELDER, ...basis]) {
    if (bisher[key] !== undefined && ziel[key] === undefined) ziel[key] = klon(bisher[key]);
  }
  return ziel;
}

function wieBisher(bisher: Werte): Werte {
  const { verbraucher = null, stoff = null, spannung, weitere } = bisher;
  const werte = {
    verbraucher,
    stoff,
    quellen: Versorgung.quellenErste(bisher),
    ...(spannung && { spannung }),
    ...(Array.isArray(weitere) && weitere.length > 0 && { weitere: klon(weitere) }),
  };
  return tankFelderUebernehmen(werte, bisher);
}

function alsTank(roh: Rohwerte, u: Umfeld): VorbereiteteVersorgung {
  const fehler: Meldungen = {};
  const liter = fuellstandPruefen(roh, u.bisher, fehler);
  const { stoff, dokumente } = stoffPruefen(roh, u, fehler);
  if (Versorgung.istStrom(stoff)) {
    fehler['stoff'] =
      'Ein Tank hält keinen Strom. Eine Batterie ist ein Bauteil (Kapazität, Spannung), ohne Ladezustand.';
  }
  // Compared with null because 0 is a real level: an empty tank typed as 0 is passed on, while 45
  // typed over a stored 45 is not.
  return {
    werte: tankFelderUebernehmen({ verbraucher: null, stoff, quellen: [] }, u.bisher),
    fehler,
    dokumente,
    ...(liter !== null && liter !== u.bisher['fuellstand'] && { neuerFuellstand: liter }),
  };
}

function alsVerbraucher(roh: Rohwerte, u: Umfeld): VorbereiteteVersorgung {
  const fehler: Meldungen = {};
  const verbrauchAus = basisPruefen(nurText(roh['verbrauchAus']), u.bisher, fehler);
  // The substance has to be settled first, as it decides whether sources or a voltage are checked.
  const { stoff, dokumente } = stoffPruefen(roh, u, fehler);
  const herkunft = Versorgung.istStrom(stoff)
    ? ausDemNetz(roh, u, fehler)
    : { quellen: quellenPruefen(roh['quellen'], u, fehler, 'quellen') };
  const weitere = weitereVorbereiten(roh, u, fehler);
  const werte = {
    verbraucher: 'ja',
    stoff,
    ...herkunft,
    ...(weitere.length > 0 && { weitere }),
    ...(verbrauchAus && { verbrauchAus }),
  };
  return { werte: tankFelderUebernehmen(werte, u.bisher), fehler, dokumente };
}

function ausDemNetz(roh: Rohwerte, u: Umfeld, fehler: Meldungen): Werte {
  if (quellenAus(roh['quellen']).length > 0) {
    fehler['quellen'] =
      'Bei Strom gibt es keinen Tank. Woher der Strom kommt, wählst du beim Einschalten.';
  }
  const liste = gueltigeSpannungen(u);
  const spannung = spannungPruefen(
    liste,
    roh['spannung'],
    fehler,
    'spannung',
    u.bisher['spannung'],
  );
  return { quellen: [], ...(spannung && { spannung }) };
}

function stoffPruefen(
  roh: Rohwerte,
  u: Umfeld,
  fehler: Meldungen,
): { stoff: string | null; dokumente: Dokument[] } {
  const neuer = nurText(roh['neuerStoff']);
  const name = neuer || nurText(roh['stoff']);
  // A substance typed as new is sought in the list alone; a chosen one may also be one the
  // component already names. If the list knows the typed one, its spelling is used and no second
  // is created.
  const bekannt = nachName(neuer ? Versorgung.stoffeListe(u.stoffe) : gueltigeStoffe(u), name);
  if (bekannt || !name) return { stoff: bekannt?.label ?? null, dokumente: [] };
  if (name.length > Versorgung.MAX_STOFF) fehler['stoff'] = zuLang(Versorgung.MAX_STOFF);
  else if (!neuer) {
    fehler['stoff'] =
      `Den Stoff „${name}“ gibt es in der Liste nicht. Bitte einen Stoff aus der Liste wählen oder einen neuen anlegen.`;
  }
  if (fehler['stoff']) return { stoff: null, dokumente: [] };
  const eigener = { wert: neueId('st'), label: name, erstelltAm: u.jetzt };
  return { stoff: name, dokumente: [mitEigenem(u.stoffe, eigener)] };
}

/**
 * The level as it was typed. The capacity is that of the same input; once corrected, it must hold the
 * level too that was stated before, which no form sends again. What was filled in since follows by itself.
 */
function fuellstandPruefen(roh: Rohwerte, bisher: Werte, fehler: Meldungen): number | null {
  const kapazitaet = Tanken.kapazitaet(roh);
  const getippt = alsText(roh['fuellstand']) !== '';
  if (!getippt && kapazitaet === Tanken.kapazitaet(bisher)) return null;
  // If the capacity goes from 100 to 40 and 60 was stated before, 60 is checked against 40 and
  // refused. A level that was not stated counts as 0 here and passes.
  const angegeben = bisher['fuellstandArt'] === 'angegeben' && bisher['fuellstand'];
  const liter = Tanken.mengenzahl(getippt ? roh['fuellstand'] : angegeben || 0);
  if (liter === null || liter < 0) {
    fehler['fuellstand'] = 'Bitte eine Zahl in Litern eingeben, zum Beispiel 45 oder 0.';
  } else if (liter > MAX_FUELLSTAND) {
    fehler['fuellstand'] = 'Der Füllstand ist zu groß.';
  } else if (kapazitaet && liter > kapazitaet) {
    fehler['fuellstand'] =
      `Der Füllstand ist größer als der Tankinhalt (${Tanken.text(kapazitaet)} l).`;
  } else if (getippt) return Tanken.runde(liter, 2) + 0;
  return null;
}

/** The default is stored only where it replaces an earlier choice. */
function basisPruefen(wahl: string, bisher: Werte, fehler: Meldungen): string | null {
  if (wahl === 'stunden') return wahl;
  // Choosing the default over an earlier 'stunden' must be stored, as tankFelderUebernehmen would
  // otherwise bring 'stunden' back. With no earlier choice it is left out.
  if (wahl === 'fuellstand') return bisher['verbrauchAus'] ? wahl : null;
  if (wahl) {
    fehler['verbrauchAus'] = 'Bitte „Aus dem Füllstand“ oder „Aus den Betriebsstunden“ wählen.';
  }
  return null;
}
