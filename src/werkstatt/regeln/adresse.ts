/*
 * Describes the address of a workshop, supplier or dealer and checks it before it is stored. One
 * list of fields feeds the form, the check and, with the hidden flag added, the history.
 * `pruefeAdresse` lets the shared check run first and then adds its own messages for kind, e-mail
 * and telephone to the same record of errors. It sees one address only, so looking for duplicates
 * is a separate call to `gleicheAdresse` with the list already loaded.
 */
import { AUSGEBLENDET, ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { type Feld, labelVon, type Wahl } from '../../kern/regeln/feld.ts';
import type { Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { type Geprueft, pruefeGegenHeute } from './pruefung.ts';

/** A workshop, supplier or dealer for all vehicles; never deleted, only hidden. */
export type Adresswerte = {
  /**
   * Not among `adressFelder`; the shared check gets its own message for a missing name.
   */
  readonly bezeichnung: string;
  readonly art: string;
  readonly ansprechpartner: string | null;
  readonly telefon: string | null;
  readonly email: string | null;
  readonly strasse: string | null;
  readonly plz: string | null;
  readonly ort: string | null;
  readonly land: string | null;
  readonly webseite: string | null;
  readonly notiz: string | null;
  readonly ausgeblendet: 'ja' | 'nein';
};

export interface Adressstand extends VerlaufEintrag {
  readonly werte: Adresswerte;
}

export interface Adresse {
  readonly objekt: Objekt;
  readonly aktuell: Adressstand;
}

/**
 * Makes the table `adressen` known to the shared record types, with `Objekt` as its row; the
 * values themselves live in the history entries.
 */
declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    adressen: Objekt;
  }
}

export const ADRESSARTEN: readonly Wahl[] = [
  { wert: 'werkstatt', label: 'Werkstatt' },
  { wert: 'lieferant', label: 'Lieferant' },
  { wert: 'haendler', label: 'Händler' },
];

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
/**
 * At least five characters, so „040 12345“ passes and „112“ is too short.
 */
const TELEFON = /^[\d +\-/()]{5,}$/;

export function adressFelder(): Feld[] {
  return [
    {
      key: 'art',
      label: 'Was ist es?',
      typ: 'auswahl',
      optionen: ADRESSARTEN,
      darstellung: 'wahl',
    },
    {
      key: 'ansprechpartner',
      label: 'Ansprechpartner',
      typ: 'text',
      hilfe: 'Zum Beispiel der Meister oder der Verkäufer',
    },
    { key: 'telefon', label: 'Telefon', typ: 'text' },
    { key: 'email', label: 'E-Mail', typ: 'text' },
    { key: 'strasse', label: 'Straße und Hausnummer', typ: 'text' },
    { key: 'plz', label: 'Postleitzahl', typ: 'text' },
    { key: 'ort', label: 'Ort', typ: 'text' },
    { key: 'land', label: 'Land', typ: 'text', hilfe: 'Zum Beispiel „Deutschland“' },
    { key: 'webseite', label: 'Webseite', typ: 'text' },
    {
      key: 'notiz',
      label: 'Notiz',
      typ: 'text',
      hilfe: 'Zum Beispiel Öffnungszeiten oder wofür du sie brauchst',
    },
  ];
}

/** Every stored value, for the history: hiding an address is a change like any other. */
export function adresseFelder(): Feld[] {
  return [...adressFelder(), AUSGEBLENDET];
}

/**
 * A missing or unknown kind gives an empty text, so callers can print the result as it is.
 */
export function adressArtLabel(werte: { readonly art?: string | null }): string {
  return labelVon(ADRESSARTEN, werte.art) ?? '';
}

export function pruefeAdresse(
  roh: Rohwerte | null | undefined,
  heute: string,
): Geprueft<Adresswerte> {
  const geprueft = pruefeGegenHeute(adressFelder(), roh, heute, {
    bezeichnungFehler: 'Bitte einen Namen eingeben, zum Beispiel „Autohaus Müller“.',
  });
  // The hidden flag is no form field, so the shared check does not cover it and it is taken from
  // the raw input.
  const ausgeblendet = ausblendwert(roh);
  const werte = { ...geprueft.werte, ausgeblendet } as Adresswerte;
  // This is the record of the shared check itself, extended in place below. Its earlier verdict
  // may therefore be out of date, which is why `ok` is worked out again at the end.
  const { fehler } = geprueft;
  if (!werte.art)
    fehler['art'] = 'Bitte wählen, ob es eine Werkstatt, ein Lieferant oder ein Händler ist.';
  // E-mail and telephone are optional: an empty value skips the pattern, and only something
  // entered can be wrong.
  if (werte.email && !EMAIL.test(werte.email))
    fehler['email'] = 'Das ist keine gültige E-Mail-Adresse.';
  if (werte.telefon && !TELEFON.test(werte.telefon)) {
    fehler['telefon'] = 'Bitte nur Ziffern, Leerzeichen und + - / ( ) eingeben.';
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

/** A name may stand once for each kind; hidden addresses count. */
export function gleicheAdresse(
  liste: readonly Adresse[],
  name: string,
  art: string,
  ausser?: string,
): boolean {
  // `ausser` takes the id of the address being edited, which would otherwise collide with itself.
  // Upper and lower case do not matter: „Autohaus“ and „autohaus“ collide as two workshops, but
  // not as workshop and dealer.
  return liste.some(
    ({ objekt, aktuell: { werte } }) =>
      objekt.id !== ausser &&
      werte.art === art &&
      String(werte.bezeichnung).toLowerCase() === name.toLowerCase(),
  );
}
