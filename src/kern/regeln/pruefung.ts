/*
 * Checks form input field by field and splits the outcome into values and messages. `pruefeWerte`
 * hands each raw value to `pruefeFeld`, which sends lists to their own helpers and everything
 * else, trimmed, to `pruefeEinzelwert`. Each helper answers with a `Befund`, whose value goes into
 * `werte` and whose message, if there is one, into `fehler`. Refused texts and choices keep their
 * value, while refused numbers, dates and times become null. Nothing is remembered between calls;
 * even the current year comes from the caller.
 */
import { hatMeldung, type Meldungen } from './ergebnis.ts';
import { type Feld, MAX_BEZUG, MAX_EINHEIT, optWert } from './feld.ts';
import { alsListe, alsText, type Rohwerte, type Wert, type Werte } from './werte.ts';
import { ohneTausenderpunkte } from './zahl.ts';
import { datumMeldung, istUhrzeit } from './zeit.ts';

/**
 * Counts different identifiers; what goes beyond it is dropped without a message.
 */
const MAX_FAHRZEUGE = 100;

export interface Pruefung {
  readonly ok: boolean;
  /**
   * Filled even when `ok` is false, so check `ok` before storing it.
   */
  readonly werte: Werte;
  readonly fehler: Meldungen;
}

export interface PruefOptionen {
  /** The object has no name to check. */
  readonly ohneBezeichnung?: boolean;
  readonly bezeichnungFehler?: string;
}

/** Turns the raw input of a form into clean values, with at most one message for each field. */
export function pruefeWerte(
  felder: readonly Feld[],
  roh: Rohwerte | null | undefined,
  jahr: number,
  optionen: PruefOptionen = {},
): Pruefung {
  const eingabe = roh ?? {};
  const werte: Werte = {};
  const fehler: Meldungen = {};
  if (!optionen.ohneBezeichnung) {
    werte['bezeichnung'] = alsText(eingabe['bezeichnung']);
    if (werte['bezeichnung'] === '') {
      fehler['bezeichnung'] =
        optionen.bezeichnungFehler ?? 'Bitte eine Bezeichnung eingeben, zum Beispiel „Fahrzeug A“.';
    }
  }
  // Only keys of the given fields are read, so other keys in the input never reach the values.
  for (const feld of felder) {
    const { wert, meldung } = pruefeFeld(feld, eingabe[feld.key], jahr);
    werte[feld.key] = wert;
    if (meldung) fehler[feld.key] = meldung;
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

/**
 * The result for one field. A missing `meldung` means that the value is accepted.
 */
type Befund = { readonly wert: Wert; readonly meldung?: string };

function pruefeFeld(feld: Feld, roh: unknown, jahr: number): Befund {
  switch (feld.typ) {
    case 'mehrfach':
      return { wert: gewaehlteInOptionsfolge(feld, alsListe(roh)) };
    case 'reihenfolge':
      return { wert: gewaehlteInEingabefolge(feld, alsListe(roh)) };
    case 'fahrzeuge':
      return { wert: fahrzeugKennungen(alsListe(roh)) };
    case 'liste':
      return pruefeMerkmale(alsListe(roh));
    default:
      // Missing input becomes '' here, so that one comparison further on catches all empty input.
      // A number stays a number, and 0 does not count as empty.
      return pruefeEinzelwert(feld, typeof roh === 'string' ? roh.trim() : (roh ?? ''), jahr);
  }
}

function gewaehlteInOptionsfolge(feld: Feld, eingabe: readonly unknown[]): string[] {
  // Filtering the options instead of the input gives their order and removes duplicates: with
  // options a, b, c the input c, x, a, c becomes a, c. The unknown x vanishes without a message.
  return (feld.optionen ?? []).map(optWert).filter((wert) => eingabe.includes(wert));
}

function gewaehlteInEingabefolge(feld: Feld, eingabe: readonly unknown[]): string[] {
  const erlaubt = new Set<unknown>((feld.optionen ?? []).map(optWert));
  // A set keeps the first place of each value, so c, x, a, c becomes c, a.
  return [...new Set(eingabe)].filter((wert): wert is string => erlaubt.has(wert));
}

function fahrzeugKennungen(eingabe: readonly unknown[]): string[] {
  const kennungen = new Set(eingabe.map(alsText).filter((text) => text !== ''));
  // The cut comes after blanks and duplicates are gone, so these use up none of the places.
  return [...kennungen].slice(0, MAX_FAHRZEUGE);
}

/** Faulty rows stay in the values, so that the form shows them again; the last message stands. */
function pruefeMerkmale(eingabe: readonly unknown[]): Befund {
  const zeilen: Wert[] = [];
  let meldung: string | undefined;
  for (const roh of eingabe) {
    const zeile = merkmalZeile(roh);
    if (!zeile) continue;
    zeilen.push(zeile);
    // A sound row yields undefined, and `??` then keeps the message of an earlier row.
    meldung = merkmalMeldung(zeile) ?? meldung;
  }
  return { wert: zeilen, ...(meldung && { meldung }) };
}

type Merkmal = { name: string; wert: string; einheit?: string; bezug?: string };

function merkmalZeile(roh: unknown): Merkmal | null {
  // A row that is null or no object is read as an empty one and so drops out below.
  const quelle = (typeof roh === 'object' && roh !== null ? roh : {}) as Rohwerte;
  const name = alsText(quelle['name']);
  const wert = alsText(quelle['wert']);
  const einheit = alsText(quelle['einheit']);
  const bezug = alsText(quelle['bezug']);
  if (name + wert + einheit + bezug === '') return null;
  // An empty unit or reference is left out altogether, whereas `name` and `wert` stay even when
  // empty, since the check needs them.
  return { name, wert, ...(einheit && { einheit }), ...(bezug && { bezug }) };
}

/**
 * The first rule that fails decides: a row without a value is told so even if its unit is too long
 * as well.
 */
function merkmalMeldung({ name, wert, einheit = '', bezug = '' }: Merkmal): string | undefined {
  if (name === '' || wert === '') return 'Bitte bei jedem Merkmal Name und Wert eingeben.';
  if (einheit.length > MAX_EINHEIT) {
    return `Die Einheit darf höchstens ${MAX_EINHEIT} Zeichen haben.`;
  }
  if (bezug.length > MAX_BEZUG) {
    return `Die Bezugsgröße darf höchstens ${MAX_BEZUG} Zeichen haben.`;
  }
  return undefined;
}

function pruefeEinzelwert(feld: Feld, wert: unknown, jahr: number): Befund {
  // Comes before every other rule, so an empty field is null without a message, even where a `min`
  // is set.
  if (wert === '') return { wert: null };
  const text = String(wert);
  switch (feld.typ) {
    case 'auswahl':
      return mitMeldung(
        wert as Wert,
        (feld.optionen ?? []).some((option) => optWert(option) === wert),
        'Bitte eine Möglichkeit aus der Liste wählen.',
      );
    case 'zeit':
      return istUhrzeit(text)
        ? { wert: text }
        : { wert: null, meldung: 'Bitte eine Uhrzeit eingeben, zum Beispiel 14:30.' };
    case 'datum':
      return pruefeDatum(text);
    case 'zahl':
    case 'ganzzahl':
      // `wert` goes in before it becomes text, because a point means something else in a real
      // number: the text '12.345' turns into 12345, the number 12.345 stays.
      return pruefeZahl(feld, String(feld.tausender ? ohneTausenderpunkte(wert) : wert), jahr);
    default:
      return mitMeldung(
        text,
        !feld.maxLaenge || text.length <= feld.maxLaenge,
        `Bitte höchstens ${feld.maxLaenge} Zeichen eingeben.`,
      );
  }
}

/** The value stays even when it is refused, so that the form shows it again. */
function mitMeldung(wert: Wert, gueltig: boolean, meldung: string): Befund {
  return gueltig ? { wert } : { wert, meldung };
}

function pruefeDatum(text: string): Befund {
  const meldung = datumMeldung(text);
  return meldung ? { wert: null, meldung } : { wert: text };
}

function pruefeZahl(feld: Feld, text: string, jahr: number): Befund {
  const zahl = zahlAus(text);
  const meldung = zahl === null ? keineZahl(feld) : zahlMeldung(feld, zahl, jahr);
  return meldung ? { wert: null, meldung } : { wert: zahl };
}

/** A number as people type it: 2,5 or 2.5, blanks anywhere, no thousands points. */
export function zahlAus(text: string): number | null {
  // Only the first comma is replaced. '1.234,5' becomes '1.234.5', which the pattern refuses, so
  // mixed separators never turn into a wrong number.
  const dicht = text.replace(/\s/g, '').replace(',', '.');
  const zahl = /^-?\d+(\.\d+)?$/.test(dicht) ? Number(dicht) : Number.NaN;
  // Digits beyond the range of a number give Infinity, which is refused like a word.
  return Number.isFinite(zahl) ? zahl : null;
}

function keineZahl(feld: Feld): string {
  return feld.typ === 'ganzzahl'
    ? 'Bitte eine ganze Zahl eingeben.'
    : 'Bitte eine Zahl eingeben, zum Beispiel 2,5.';
}

function zahlMeldung(feld: Feld, zahl: number, jahr: number): string | null {
  const { min, max } = feld;
  // Tests the number and not its spelling: '7.0' passes as 7.
  if (feld.typ === 'ganzzahl' && !Number.isInteger(zahl)) return keineZahl(feld);
  // Stands before the limits, so even a `min` of -10 does not admit -3.
  if (zahl < 0) return 'Die Zahl darf nicht negativ sein.';
  // Stands before the general limits, so that the message names both ends. With 2026 as the year,
  // 2027 passes and 2028 does not.
  if (feld.key === 'baujahr' && (zahl < (min ?? 0) || zahl > jahr + 1)) {
    return `Bitte ein Baujahr zwischen ${min} und ${jahr + 1} eingeben.`;
  }
  if (min !== undefined && zahl < min) return `Der Wert muss mindestens ${min} sein.`;
  if (max !== undefined && zahl > max) return `Der Wert darf höchstens ${max} sein.`;
  return null;
}
