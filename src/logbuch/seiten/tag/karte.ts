/*
 * Draws the card of one day: a header with place, times, responsible person and state of the
 * check, then the events, the closing entry and a row of buttons. Everything comes from the loaded
 * day and its activity, so nothing is fetched here. Parts without a value are left out, and the
 * buttons disappear once the activity is cancelled.
 */
import { verantwortlichenName } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { jetztText } from '../../../aktivitaeten/regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { absatz, chip, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { istStorniert } from '../../regeln/absagen.ts';
import type { Tag } from '../../regeln/geladen.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';
import type { AbschnittWerte } from '../../regeln/saetze.ts';
import { type Reisetag, uhrzeitenText, vonNachText } from '../../regeln/tagtexte.ts';
import { tagAdresse } from '../krumen.ts';
import { tagesZeilen } from '../zeilen.ts';

/**
 * Each entry is a label and the last part of an address below the day. The last one has no second
 * element, so `weg` is undefined there and the link gets the same address as the heading of the
 * card.
 */
const WEGE = [
  ['Ereignis', 'ereignis/neu'],
  ['Nachtragen', 'nachtragen'],
  ['Tagesabschluss', 'abschluss'],
  ['Tag ändern', 'aendern'],
  ['Verlauf und Prüfung'],
] as const;

/** One day in the logbook of its activity. */
export function tagKarte(tag: Tag, a: AktivitaetGeladen, reisetag?: Reisetag): HTMLElement {
  const { id } = tag.objekt;
  const { werte } = tag.aktuell;
  // Empty parts are removed before joining, so a day with times but no places does not begin with
  // a comma. If both are empty the result is an empty string, and the paragraph is skipped.
  const woUndWann = [vonNachText(werte, reisetag), uhrzeitenText(werte)].filter(Boolean).join(', ');
  const rolle = verantwortlichenName(a.fahrzeug.welt);
  return h(
    'article',
    { class: tag.ausgeblendet ? 'log-tag log-versteckt' : 'log-tag' },
    h(
      'header',
      null,
      h('h3', null, h('a', { href: tagAdresse(id), text: Logbuch.tagText(werte) })),
      tag.ausserhalb && chip('Außerhalb des Zeitraums der Aktivität', 'warnung'),
      woUndWann && absatz(woUndWann),
      tag.verantwortlicher && hilfe(`${rolle} zum Tagesbeginn: ${tag.verantwortlicher.name}`),
      hilfe(pruefungText(tag)),
      werte.notiz && absatz(`Notiz: ${werte.notiz}`),
    ),
    tagesZeilen(tag, 'Noch kein Ereignis.'),
    Logbuch.hatAbschluss(werte) && abschluss(werte),
    !istStorniert(a) &&
      knopfreihe(
        WEGE.map(([text, weg]) => verweis(text, tagAdresse(id, weg), 'knopf leise klein')),
      ),
  );
}

function pruefungText({ pruefung }: Tag): string {
  if (!pruefung) return 'Prüfung zum Tagesbeginn noch nicht festgehalten';
  const { stand } = pruefung;
  return `Prüfung zum Tagesbeginn: ${Logbuch.pruefungKurz(stand)} (geprüft am ${jetztText(stand.geprueftAm)})`;
}

function abschluss({ zielTatsaechlich, abschlussNotiz }: AbschnittWerte): HTMLElement {
  // The target gets a label, the note stands as it was written. Target `Hafen` and note `Spät
  // angekommen` become `Ziel Hafen. Spät angekommen`; with one of them missing there is no full
  // stop between.
  const teile = [zielTatsaechlich && `Ziel ${zielTatsaechlich}`, abschlussNotiz].filter(Boolean);
  return absatz(h('strong', { text: 'Tagesabschluss: ' }), teile.join('. '));
}
