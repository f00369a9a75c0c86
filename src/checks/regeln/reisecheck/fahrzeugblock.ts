/*
 * Shapes a vehicle and its papers into the part of the request that describes them. Stored values
 * come in as loose raw values under German field names and leave under fixed English keys, as
 * text, number, flag or null. The block types are derived from what the functions return, so the
 * preview follows a changed field at compile time.
 */
import { alsText, type Rohwerte, textOderNull } from '../../../kern/regeln/werte.ts';

/** A paper as the check knows it: never its number, nor who issued it. */
export interface Nachweisangaben {
  readonly art: string;
  readonly gescannt: boolean;
  readonly ausgestelltAm: string | null;
  readonly gueltigBis: string | null;
  readonly klassen: string | null;
}

export interface Fahrzeugangaben {
  readonly artName?: string;
  readonly welt?: string | null;
  readonly werte?: Rohwerte;
  /**
   * A count that is missing, unreadable or 0 goes out as 1, and a part with a blank name is left
   * out.
   */
  readonly komponenten?: readonly { readonly name: string; readonly anzahl?: unknown }[];
  readonly nachweise?: readonly Nachweisangaben[];
}

export type Nachweiszeile = ReturnType<typeof nachweisZeile>;
export type Fahrzeugblock = ReturnType<typeof fahrzeugBlock>;

/**
 * Anything but "wasser" and "luft", a missing value included, counts as road; fahrzeugtyp splits
 * the same way, and the two must stay in step.
 */
export function verkehrsarten(welt: string | null | undefined): string[] {
  if (welt === 'wasser') return ['Wasser'];
  return [welt === 'luft' ? 'Luft' : 'Strasse'];
}

/** A vehicle without its name. Of its identifiers goes out whether there is one, never which. */
export function fahrzeugBlock(fahrzeug: Fahrzeugangaben) {
  // These defaults replace undefined only, not null.
  const { werte = {}, komponenten = [], nachweise = [] } = fahrzeug;
  const zahl = (feld: string) => zahlAusWert(werte[feld]);
  const text = (feld: string) => alsText(werte[feld]);
  return {
    key: 'vehicle',
    profile: alsText(fahrzeug.artName),
    type: fahrzeugtyp(fahrzeug.welt),
    manufacturer: text('marke'),
    model: text('modell'),
    designation: text('typ'),
    year: zahl('baujahr'),
    firstRegistration: textOderNull(werte['erstzulassung']),
    lengthM: zahl('laenge'),
    widthM: zahl('breite'),
    heightM: zahl('hoehe'),
    draftM: zahl('tiefgang'),
    clearanceM: zahl('durchfahrtshoehe'),
    emptyWeightKg: zahl('leergewicht'),
    grossWeightKg: zahl('gesamtgewicht'),
    axles: zahl('achsen'),
    fuel: text('kraftstoff'),
    tollClass: text('mautklasse'),
    maxSpeedKmh: zahl('hoechstgeschwindigkeit'),
    seats: zahl('plaetze'),
    hasRegistrationIdentifier: text('kennzeichen') !== '' || text('registriernummer') !== '',
    hasVIN: text('fin') !== '',
    hasHIN: text('hin') !== '',
    proofs: nachweise.map(nachweisZeile),
    components: komponenten
      .map(({ name, anzahl }) => ({ name: alsText(name), count: zahlAusWert(anzahl) || 1 }))
      .filter(({ name }) => name !== ''),
  };
}

/**
 * Copies field by field instead of spreading, so that further properties on a stored paper do not
 * slip into the request.
 */
export function nachweisZeile(nachweis: Nachweisangaben) {
  return {
    type: alsText(nachweis.art),
    scanned: nachweis.gescannt,
    issued: textOderNull(nachweis.ausgestelltAm),
    validTo: textOderNull(nachweis.gueltigBis),
    classes: textOderNull(nachweis.klassen),
  };
}

function fahrzeugtyp(welt: string | null | undefined): string {
  if (welt === 'wasser') return 'Wasserfahrzeug';
  return welt === 'luft' ? 'Luftfahrzeug' : 'Landfahrzeug';
}

/** Older records hold some numbers as text. */
function zahlAusWert(wert: unknown): number | null {
  const text = alsText(wert);
  const zahl = Number(text);
  // The empty text is ruled out by itself because Number('') is 0, which would turn an unknown
  // length into a length of zero. "4" gives 4, while "5,3" with a comma gives null.
  return text !== '' && Number.isFinite(zahl) ? zahl : null;
}
