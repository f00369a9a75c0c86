/*
 * Describes what a vehicle demands, as a record with a history, and holds the rules for it:
 * checking the input, telling whether a demand applies, and putting names in place of the
 * identifiers of kinds. Nothing here reads or writes the store; callers pass in the known kinds
 * and their names.
 */
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type {
  Aenderung,
  Geladen,
  Objekt,
  Stand,
  VerlaufEintrag,
} from '../../kern/regeln/verlauf.ts';
import { alsListe, alsText, type Rohwerte, type Wert } from '../../kern/regeln/werte.ts';
import type { Nachweisart } from './nachweisart.ts';
import { JA_NEIN } from './nachweise.ts';

/**
 * What a vehicle asks of the person responsible for it: a proof of any one of the accepted kinds.
 * It is switched off, never deleted.
 */
export interface Anforderung extends Objekt {
  readonly fahrzeugId: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    anforderungen: Anforderung;
  }
}

export interface Anforderungsstand extends Stand<Anforderung> {
  readonly artNamen: readonly string[];
}

/** The names of the proof kinds for persons, by identifier. */
export type Artnamen = Readonly<Record<string, string>>;

export interface AnforderungGeladen extends Geladen<Anforderung, VerlaufEintrag> {
  readonly arten: readonly Nachweisart[];
  readonly namen: Artnamen;
}

export const ANF_FELDER: readonly Feld[] = [
  { key: 'bezeichnung', label: 'Bezeichnung', typ: 'text' },
  { key: 'artIds', label: 'Akzeptierte Nachweisarten', typ: 'mehrfach' },
  { key: 'gilt', label: 'Gilt', typ: 'auswahl', optionen: JA_NEIN },
];

export function pruefeAnforderung(roh: Rohwerte, personenArten: readonly string[]): Pruefung {
  const fehler: Meldungen = {};
  const bezeichnung = alsText(roh['bezeichnung']);
  // Going through the known kinds drops unknown and repeated choices and keeps one order: with
  // `n1`, `n2`, `n3` known, a choice of `n3`, `x`, `n1`, `n1` becomes `n1`, `n3`.
  const artIds = personenArten.filter((id) => alsListe(roh['artIds']).includes(id));
  if (!bezeichnung) {
    fehler['bezeichnung'] =
      'Bitte eine Bezeichnung eingeben, zum Beispiel „Führerschein Klasse B“.';
  }
  if (artIds.length === 0) {
    fehler['artIds'] = 'Bitte mindestens eine Art von Nachweis wählen, die genügt.';
  }
  // Anything but `nein`, even a missing value, switches the demand on.
  const gilt = roh['gilt'] === 'nein' ? 'nein' : 'ja';
  return { ok: !hatMeldung(fehler), werte: { bezeichnung, artIds, gilt }, fehler };
}

/**
 * Reads a missing value as the check does: the demand applies.
 */
export function gilt({ aktuell }: Stand<Anforderung>): boolean {
  return aktuell.werte['gilt'] !== 'nein';
}

export function artNamenVon(ids: Wert | undefined, namen: Artnamen, unbekannt: string): string[] {
  // Only own keys count, so an identifier like `constructor` finds no inherited property. An empty
  // name also turns into `unbekannt`.
  return alsListe(ids)
    .map(String)
    .map((id) => (Object.hasOwn(namen, id) && namen[id]) || unbekannt);
}

/** A change of the accepted kinds as people read it: names in place of identifiers. */
export function mitArtnamen(aenderung: Aenderung, namen: Artnamen): Aenderung {
  if (aenderung.key !== 'artIds') return aenderung;
  // An empty list joins to an empty text and so becomes null.
  const text = (ids: Wert) => artNamenVon(ids, namen, 'unbekannt').join(', ') || null;
  const { feld, alt, neu } = aenderung;
  // The field becomes a text too, because its values are no longer lists.
  return { ...aenderung, feld: { ...feld, typ: 'text' }, alt: text(alt), neu: text(neu) };
}
