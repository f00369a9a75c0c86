/** What counts as a change of a day, an event, a kind or a hand-over, and how the history names it. */

import { AUSGEBLENDET } from '../../kern/regeln/ausblenden.ts';
import { type Feld, textfeld } from '../../kern/regeln/feld.ts';
import { AUSWIRKUNGEN } from '../../werkstatt/regeln/werkstatt.ts';
import { baukastenOptionen } from './baukasten/index.ts';

/**
 * These lists pair the stored key of each value with the German label and the type under which a
 * history presents it. Days, events, kinds and hand-overs have one list each, and all four share
 * the same entry for hiding. The day list goes into the building of a day's history when a logbook
 * is loaded. A key has to be spelled as in the stored values, because the readable histories look
 * up their translations by the same keys.
 */
export const ABSCHNITT_FELDER: readonly Feld[] = [
  { key: 'datum', label: 'Datum', typ: 'datum' },
  { key: 'beginnZeit', label: 'Beginn (Uhrzeit)', typ: 'zeit' },
  { key: 'endeZeit', label: 'Ende (Uhrzeit)', typ: 'zeit' },
  textfeld('von', 'Von'),
  textfeld('nach', 'Nach'),
  textfeld('notiz', 'Notiz'),
  textfeld('zielTatsaechlich', 'Tatsächliches Ziel'),
  textfeld('abschlussNotiz', 'Notiz zum Tagesabschluss'),
  textfeld('startOrtId', 'Startort des Tages'),
  textfeld('zielOrtId', 'Zielort des Tages'),
  textfeld('wetterHand', 'Wetter (von Hand)'),
  AUSGEBLENDET,
];

/**
 * Several keys hold identifiers or codes, among them `artId`, `zielOrtId`, `kostenId` and
 * `quelle`. The readable history replaces them by key, so a key renamed here must be renamed there
 * too. `ziel` and `zielOrtId` are separate fields: the one is labelled as plain text, the other as
 * a place.
 */
export const EREIGNIS_FELDER: readonly Feld[] = [
  textfeld('artId', 'Art'),
  { key: 'datum', label: 'Datum', typ: 'datum' },
  { key: 'zeit', label: 'Uhrzeit', typ: 'zeit' },
  textfeld('text', 'Text'),
  { ...textfeld('breite', 'Breite'), koordinate: 'breite' },
  { ...textfeld('laenge', 'Länge'), koordinate: 'laenge' },
  textfeld('positionQuelle', 'Herkunft der Position'),
  textfeld('quelle', 'Quelle des Eintrags'),
  textfeld('quelleName', 'Name des Geräts'),
  textfeld('zeitHerkunft', 'Herkunft von Datum und Uhrzeit'),
  textfeld('ortName', 'Ortsname'),
  textfeld('ortNameQuelle', 'Herkunft des Ortsnamens'),
  textfeld('zielOrtId', 'Ziel (Ort)'),
  zahl('betrag', 'Betrag (€)'),
  textfeld('ziel', 'Ziel'),
  textfeld('kostenId', 'Kostenposten'),
  textfeld('tankName', 'Tank'),
  zahl('menge', 'Menge (l)'),
  zahl('literpreis', 'Literpreis (€)'),
  textfeld('voll', 'Voll getankt'),
  zahl('fuellstandNach', 'Füllstand danach (l)'),
  { key: 'einschraenkung', label: 'Einschränkung', typ: 'auswahl', optionen: AUSWIRKUNGEN },
  { key: 'frist', label: 'Reparieren bis', typ: 'datum' },
  textfeld('segelNamen', 'Segel'),
  textfeld('reffstufe', 'Reffstufe'),
  textfeld('antrieb', 'Antrieb'),
  textfeld('uebung', 'Übung oder Ernstfall'),
  zahl('kursVor', 'Kurs vorher (°)'),
  zahl('kursNach', 'Kurs nachher (°)'),
  textfeld('endeStatus', 'Messung'),
  zahl('windStaerke', 'Windstärke'),
  textfeld('windRichtung', 'Windrichtung'),
  textfeld('windArt', 'Wind scheinbar oder wahr'),
  textfeld('logge', 'Logge'),
  textfeld('sicht', 'Sicht'),
  textfeld('checklisteErledigt', 'Abgehakt'),
  AUSGEBLENDET,
];

/**
 * The options of `fragen` and `wirkungen` are fetched once, when this module loads. The codes in
 * `zuordnung`, `giltImStatus` and `danachStatus` become words only in `artVerlaufLesbar`.
 */
export const EREIGNISART_FELDER: readonly Feld[] = [
  textfeld('bezeichnung', 'Name der Art'),
  AUSGEBLENDET,
  textfeld('zuordnung', 'Gilt für Fahrzeugarten'),
  textfeld('giltImStatus', 'Möglich im Status'),
  textfeld('danachStatus', 'Danach Status'),
  textfeld('aktion', 'Aktion beim Antippen'),
  {
    key: 'fragen',
    label: 'Fragen nach dem Antippen',
    typ: 'mehrfach',
    optionen: baukastenOptionen('fragen'),
  },
  {
    key: 'wirkungen',
    label: 'Wirkungen nach dem Antippen',
    typ: 'mehrfach',
    optionen: baukastenOptionen('wirkungen'),
  },
  textfeld('checkliste', 'Checkliste'),
];

export const WECHSEL_FELDER: readonly Feld[] = [
  { key: 'abDatum', label: 'Datum des Wechsels', typ: 'datum' },
  { key: 'abZeit', label: 'Uhrzeit des Wechsels', typ: 'zeit' },
  textfeld('notiz', 'Notiz'),
  AUSGEBLENDET,
];

/** The fields of a list that have one of the keys. */
export function felderMit(felder: readonly Feld[], ...keys: readonly string[]): Feld[] {
  // The order of the list wins over the order of the keys: 'notiz', 'abDatum' on the hand-over
  // list gives `abDatum` first. A key that the list lacks is passed over silently, and no keys
  // give an empty list.
  return felder.filter(({ key }) => keys.includes(key));
}

/**
 * It has to stay a function declaration: the lists above call it while the module loads, before a
 * `const` down here would have its value.
 */
function zahl(key: string, label: string): Feld {
  return { key, label, typ: 'zahl' };
}
