// One form for all operations: it has every field that the rules know, and each takes what it needs.
import type { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { type Feld, optWert } from '../../src/kern/regeln/feld.ts';
import { gruppiere } from '../../src/kern/regeln/listen.ts';
import type { Tabelle } from '../../src/kern/regeln/tabellen.ts';
import { BILD, eingabe, position } from './eingaben.ts';

export interface Hand extends Wuerfel {
  readonly uhr: Uhr;
  /** Mostly one of the newest records; it may be gone by now, or never have existed. */
  id(tabelle: Tabelle): string;
  /** One of the runs of engines and consumers. */
  lauf(): string;
  /** One of the damage reports. */
  bericht(): string;
}

/**
 * The stores that a key may refer to. `artId` has two, so it can also name a record of the wrong
 * one. `fuer`, `wahl` and `alleFelder` are used above their declarations, which works because
 * function declarations are hoisted.
 */
const VERWEISE: Readonly<Record<string, readonly Tabelle[]>> = {
  artId: ['aktivitaetsarten', 'ereignisarten'],
  ...fuer('artIds', 'nachweisarten'),
  ...fuer('fahrzeugId hauptfahrzeugId', 'fahrzeuge'),
  ...fuer('komponenteId tankId versorgungId erzeugerId quellen verbrauchAus', 'komponenten'),
  ...fuer('personId verantwortlichId ruderPersonId skipperPersonId', 'personen'),
  ...fuer('crewIds stellvertreterIds', 'personen'),
  ...fuer('ortId startOrtId zielOrtId zwischenzielIds', 'orte'),
  ...fuer('gebietId revierId elternId', 'gebiete'),
  ...fuer('tierIds', 'tiere'),
  ...fuer('standortId', 'standorte'),
  ...fuer('zaehlerId', 'zaehler'),
  ...fuer('adresseId', 'adressen'),
  ...fuer('vorgangId', 'vorgaenge'),
  ...fuer('besuchId', 'besuche'),
  ...fuer('aktivitaetId', 'aktivitaeten'),
  ...fuer('abschnittId', 'tagesabschnitte'),
  ...fuer('ereignisId', 'ereignisse'),
};

/** Fields that only pages describe, or whose choices come from the data. */
const SONDERFELDER: Readonly<Record<string, (hand: Hand) => unknown>> = {
  datei: () => new File([BILD], '<b>.png', { type: 'image/png' }),
  position,
  merkmale: (hand) => [{ name: 'Tankinhalt', wert: eingabe(hand, hand.uhr, 'zahl'), einheit: 'l' }],
  zeilen: (hand) => [{ bezeichnung: 'Strom', betrag: eingabe(hand, hand.uhr, 'zahl') }],
  ...wahl('stoff', 'Diesel', 'Diesel', 'Gas', 'Frischwasser'),
  ...wahl('verbraucher voll wiederholt', 'ja', 'nein'),
  ...wahl('rolle', 'crew', 'gast', 'stellvertreter'),
  ...wahl('gehoertZu', 'person', 'tier'),
  ...wahl('quelle', 'datei', 'link'),
  ...wahl('link url', 'https://hersteller.example', 'javascript:markupLief()'),
  ...wahl('waehrung', 'EUR', 'EUR', 'DKK'),
  ...wahl('kurs1 kurs2 steuerkurs abstandSm knickGrad ist euro', '45', '135'),
  ...wahl('name grund neuerOrtName neueKostenart neuesZahlungsmittel', 'Kiel', 'constructor', '⛵'),
  ...wahl('breite laenge positionBreite positionLaenge', '54,35', '10,2'),
};

/**
 * Several lists may describe the same key, each in its own way; `wertFuer` draws one of the
 * descriptions.
 */
const FELDER = gruppiere(alleFelder(), ({ key }) => key);
/**
 * The tables above also know keys that no exported list describes; the set removes those that
 * occur twice.
 */
const KEYS = [...new Set([...FELDER.keys(), ...Object.keys({ ...VERWEISE, ...SONDERFELDER })])];

/** Fills in one field of so many. */
export function ausgefuellt(hand: Hand, jedes: number): Record<string, unknown> {
  // Each key is drawn for on its own, so with 6 about one in six is filled in, and required ones
  // may be missing.
  const keys = KEYS.filter(() => hand.zahl(jedes) === 0);
  return Object.fromEntries(keys.map((key) => [key, wertFuer(hand, key)]));
}

/**
 * References come first, then special fields, then the choices of a field, and last free input by
 * its type.
 */
export function wertFuer(hand: Hand, key: string): unknown {
  const tabellen = VERWEISE[key];
  if (tabellen) {
    const id = hand.id(hand.eines(tabellen));
    // `crewIds` and `quellen` take a list, `personId` and `verbrauchAus` a bare identifier.
    return /Ids$|^quellen$/.test(key) ? [id] : id;
  }
  const feld = hand.eines<Feld | undefined>(FELDER.get(key) ?? []);
  const sonder = SONDERFELDER[key];
  // Without a description the special value is the only source; with one it still wins about three
  // times in four.
  if (sonder && (!feld || hand.zahl(4))) return sonder(hand);
  const optionen = feld?.optionen?.map(optWert) ?? [];
  // Each choice is kept about one time in four, so the list may be empty.
  if (feld?.typ === 'mehrfach') return optionen.filter(() => hand.zahl(4) === 0);
  // About once in twenty the choices are passed over and the field gets input that may be none of
  // them.
  if (optionen.length > 0 && hand.zahl(20)) return hand.eines(optionen);
  if (feld?.typ === 'datum' || feld?.typ === 'zeit') return eingabe(hand, hand.uhr, feld.typ);
  // A key without any description is treated as a number.
  return eingabe(hand, hand.uhr, /zahl/.test(feld?.typ ?? 'zahl') ? 'zahl' : 'text');
}

/** The lists of fields that the rules export, as they are or through a function. */
function alleFelder(): Feld[] {
  // Vite resolves this call when it transforms the file, so the patterns have to be literals.
  // `eager` loads the modules at once, which lets `FELDER` be filled without waiting.
  const module = import.meta.glob<object>(
    ['../../src/*/regeln/**/*.ts', '!**/*.test.ts', '!**/{austausch,kern}/**'],
    { eager: true },
  );
  // An export counts by its name, so a new list is picked up once that contains "felder".
  // Functions are called only if they expect no argument; whatever does not look like a field is
  // dropped at the end.
  return Object.values(module)
    .flatMap((modul) => Object.entries(modul))
    .filter(([name]) => /felder/i.test(name))
    .flatMap(([, wert]) => (typeof wert === 'function' && wert.length === 0 ? wert() : wert))
    .filter((feld) => typeof feld?.key === 'string' && typeof feld.typ === 'string');
}

function fuer(keys: string, tabelle: Tabelle) {
  return Object.fromEntries(keys.split(' ').map((key) => [key, [tabelle]]));
}

/**
 * The value is drawn anew on each call, and a repeated one comes up more often: `EUR` two times in
 * three.
 */
function wahl(keys: string, ...werte: string[]) {
  return Object.fromEntries(keys.split(' ').map((key) => [key, (hand: Hand) => hand.eines(werte)]));
}
