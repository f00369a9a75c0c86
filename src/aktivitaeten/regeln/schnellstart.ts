/** The guided first start: from an empty device into the cockpit in three steps. */
import type { Fahrzeugart, Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { alsText, type Rohwerte, textOderNull } from '../../kern/regeln/werte.ts';

export { TEXTE } from './schnellstartTexte.ts';

export const DOK_ID = 'schnellstart';
export const STAENDE = ['offen', 'unterwegs', 'fertig', 'uebersprungen'] as const;
export const WEGE = ['ohnekonto', 'konto'] as const;
/**
 * The order carries meaning: `schrittErlaubt`, `vorherigerSchritt` and `fortschritt` all reckon
 * with the index. Whoever moves or adds a step must bring `naechsterSchritt` into line as well.
 */
export const SCHRITTE = ['person', 'fahrzeug', 'aktivitaet'] as const;

export type Schritt = (typeof SCHRITTE)[number];

/** How far this device has come. The document is not synchronised. */
export type Startstand = {
  readonly id: typeof DOK_ID;
  readonly stand: (typeof STAENDE)[number];
  readonly weg: (typeof WEGE)[number] | null;
  readonly personId: string | null;
  readonly fahrzeugId: string | null;
  readonly aktivitaetId: string | null;
  readonly geaendert: string | null;
};

export interface Fortschritt {
  readonly nr: number;
  readonly von: number;
  readonly text: string;
  readonly prozent: number;
}

type Eingabepruefung = { readonly ok: boolean; readonly fehler: Meldungen };

/**
 * Reads each field on its own, so a missing document or an unknown value still gives a complete
 * state: `stand` falls back to 'offen' and `weg` to null.
 */
export function stand(dokument?: Rohwerte | null): Startstand {
  return {
    id: DOK_ID,
    stand: STAENDE.find((wert) => wert === dokument?.['stand']) ?? 'offen',
    weg: WEGE.find((wert) => wert === dokument?.['weg']) ?? null,
    personId: textOderNull(dokument?.['personId']),
    fahrzeugId: textOderNull(dokument?.['fahrzeugId']),
    aktivitaetId: textOderNull(dokument?.['aktivitaetId']),
    geaendert: textOderNull(dokument?.['geaendert']),
  };
}

/** A device that has data already, for example from a backup, is never asked. */
export function noetig(dokument: Rohwerte | null, personen: number, fahrzeuge: number): boolean {
  const bisher = stand(dokument);
  // A chosen `weg` ends the asking even while `stand` is still 'offen', and a single person or
  // vehicle does so too.
  return bisher.stand === 'offen' && !bisher.weg && personen === 0 && fahrzeuge === 0;
}

/**
 * The person comes first: without one the answer is 'person', even when a vehicle exists.
 */
export function naechsterSchritt(hatPerson: boolean, hatFahrzeug: boolean): Schritt {
  if (!hatPerson) return 'person';
  return hatFahrzeug ? 'aktivitaet' : 'fahrzeug';
}

/**
 * Steps up to the next open one are allowed, so going back works and skipping ahead does not. With
 * a person but no vehicle the next step has index 1: 'person' (0) and 'fahrzeug' (1) pass,
 * 'aktivitaet' (2) does not.
 */
export function schrittErlaubt(
  schritt: Schritt,
  hatPerson: boolean,
  hatFahrzeug: boolean,
): boolean {
  return SCHRITTE.indexOf(schritt) <= SCHRITTE.indexOf(naechsterSchritt(hatPerson, hatFahrzeug));
}

/**
 * For the first step the index becomes -1, which reads undefined from the array and so gives null.
 */
export function vorherigerSchritt(schritt: Schritt): Schritt | null {
  return SCHRITTE[SCHRITTE.indexOf(schritt) - 1] ?? null;
}

/**
 * Takes any string: an unknown one has index -1, hence number 0 and null. 'fahrzeug' gives step 2
 * of 3 and 67 percent.
 */
export function fortschritt(schritt: string): Fortschritt | null {
  const nr = (SCHRITTE as readonly string[]).indexOf(schritt) + 1;
  const von = SCHRITTE.length;
  if (nr === 0) return null;
  return { nr, von, text: `Schritt ${nr} von ${von}`, prozent: Math.round((nr / von) * 100) };
}

export function artenInWelt(arten: readonly Fahrzeugart[], welt: Welt | string): Wahl[] {
  return arten
    .filter((art) => art.welt === welt)
    .map(({ id, name }) => ({ wert: id, label: name }));
}

/**
 * Choosing an existing person makes the name unnecessary. Whether that person still exists is not
 * checked here.
 */
export function pruefePerson(roh: Rohwerte): Eingabepruefung {
  if (roh['personId']) return { ok: true, fehler: {} };
  return pflicht(roh, { bezeichnung: 'Bitte deinen Namen eingeben.' });
}

export function pruefeFahrzeug(roh: Rohwerte): Eingabepruefung {
  if (roh['fahrzeugId']) return { ok: true, fehler: {} };
  return pflicht(roh, {
    artId: 'Bitte die Art des Fahrzeugs wählen.',
    bezeichnung: 'Bitte einen Namen für das Fahrzeug eingeben, zum Beispiel „Seestern“.',
  });
}

/**
 * The keys of `meldungen` name the required fields of `roh`; a message stays only where the text
 * of its field is empty.
 */
function pflicht(roh: Rohwerte, meldungen: Meldungen): Eingabepruefung {
  const fehler = Object.fromEntries(
    Object.entries(meldungen).filter(([key]) => !alsText(roh[key])),
  );
  return { ok: !hatMeldung(fehler), fehler };
}
