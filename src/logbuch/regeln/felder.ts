/** What counts as a change of a day, an event, a kind or a hand-over, and how the history names it. */

import { AUSGEBLENDET } from '../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { AUSWIRKUNGEN } from '../../werkstatt/regeln/werkstatt.ts';
import { baukastenOptionen } from './baukasten/index.ts';

export const ABSCHNITT_FELDER: readonly Feld[] = [
  { key: 'datum', label: 'Datum', typ: 'datum' },
  { key: 'beginnZeit', label: 'Beginn (Uhrzeit)', typ: 'zeit' },
  { key: 'endeZeit', label: 'Ende (Uhrzeit)', typ: 'zeit' },
  text('von', 'Von'),
  text('nach', 'Nach'),
  text('notiz', 'Notiz'),
  text('zielTatsaechlich', 'Tatsächliches Ziel'),
  text('abschlussNotiz', 'Notiz zum Tagesabschluss'),
  text('startOrtId', 'Startort des Tages'),
  text('zielOrtId', 'Zielort des Tages'),
  text('wetterHand', 'Wetter (von Hand)'),
  AUSGEBLENDET,
];

export const EREIGNIS_FELDER: readonly Feld[] = [
  text('artId', 'Art'),
  { key: 'datum', label: 'Datum', typ: 'datum' },
  { key: 'zeit', label: 'Uhrzeit', typ: 'zeit' },
  text('text', 'Text'),
  { ...text('breite', 'Breite'), koordinate: 'breite' },
  { ...text('laenge', 'Länge'), koordinate: 'laenge' },
  text('positionQuelle', 'Herkunft der Position'),
  text('quelle', 'Quelle des Eintrags'),
  text('quelleName', 'Name des Geräts'),
  text('zeitHerkunft', 'Herkunft von Datum und Uhrzeit'),
  text('ortName', 'Ortsname'),
  text('ortNameQuelle', 'Herkunft des Ortsnamens'),
  text('zielOrtId', 'Ziel (Ort)'),
  zahl('betrag', 'Betrag (€)'),
  text('ziel', 'Ziel'),
  text('kostenId', 'Kostenposten'),
  text('tankName', 'Tank'),
  zahl('menge', 'Menge (l)'),
  zahl('literpreis', 'Literpreis (€)'),
  text('voll', 'Voll getankt'),
  zahl('fuellstandNach', 'Füllstand danach (l)'),
  { key: 'einschraenkung', label: 'Einschränkung', typ: 'auswahl', optionen: AUSWIRKUNGEN },
  { key: 'frist', label: 'Reparieren bis', typ: 'datum' },
  text('segelNamen', 'Segel'),
  text('reffstufe', 'Reffstufe'),
  text('antrieb', 'Antrieb'),
  text('uebung', 'Übung oder Ernstfall'),
  zahl('kursVor', 'Kurs vorher (°)'),
  zahl('kursNach', 'Kurs nachher (°)'),
  text('endeStatus', 'Messung'),
  zahl('windStaerke', 'Windstärke'),
  text('windRichtung', 'Windrichtung'),
  text('windArt', 'Wind scheinbar oder wahr'),
  text('logge', 'Logge'),
  text('sicht', 'Sicht'),
  text('checklisteErledigt', 'Abgehakt'),
  AUSGEBLENDET,
];

export const EREIGNISART_FELDER: readonly Feld[] = [
  text('bezeichnung', 'Name der Art'),
  AUSGEBLENDET,
  text('zuordnung', 'Gilt für Fahrzeugarten'),
  text('giltImStatus', 'Möglich im Status'),
  text('danachStatus', 'Danach Status'),
  text('aktion', 'Aktion beim Antippen'),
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
  text('checkliste', 'Checkliste'),
];

export const WECHSEL_FELDER: readonly Feld[] = [
  { key: 'abDatum', label: 'Datum des Wechsels', typ: 'datum' },
  { key: 'abZeit', label: 'Uhrzeit des Wechsels', typ: 'zeit' },
  text('notiz', 'Notiz'),
  AUSGEBLENDET,
];

/** The fields of a list that have one of the keys. */
export function felderMit(felder: readonly Feld[], ...keys: readonly string[]): Feld[] {
  return felder.filter(({ key }) => keys.includes(key));
}

function text(key: string, label: string): Feld {
  return { key, label, typ: 'text' };
}

function zahl(key: string, label: string): Feld {
  return { key, label, typ: 'zahl' };
}
