/** The lines of a day as a paper log has them: the time in the margin, beside it what and where. */
import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { chip, hilfe, klappe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import type { Tag } from '../regeln/geladen.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';
import type { Logbuchzeile } from '../regeln/zeilen.ts';
import { nachgetragenText, pruefChip } from './bausteine.ts';
import { ereignisAdresse, wechselAdresse } from './krumen.ts';

/** The visible lines of a day, and the hidden ones folded away. */
export function tagesZeilen({ ereignisse, aktuell }: Tag, ohneZeilen: string): Kind {
  // Visible and hidden lines go through the same builder, so both compare their date with the
  // current date of the day.
  const liste = (zeilen: readonly Logbuchzeile[]) =>
    h(
      'ol',
      { class: 'logbuch' },
      zeilen.map((zeile) => ereignisZeile(zeile, aktuell.werte.datum)),
    );
  // Both filters keep the order of the events; nothing is sorted here.
  const sichtbare = ereignisse.filter(({ ausgeblendet }) => !ausgeblendet);
  const versteckte = ereignisse.filter(({ ausgeblendet }) => ausgeblendet);
  // The text for an empty day depends on the visible lines alone: with three events, all hidden,
  // it appears above a fold that counts 3.
  return [
    sichtbare.length > 0 ? liste(sichtbare) : hilfe(ohneZeilen),
    versteckte.length > 0 &&
      klappe(`Ausgeblendete Ereignisse (${versteckte.length})`, liste(versteckte)),
  ];
}

/** A line names its date only where that is not the date of the day it stands under. */
export function ereignisZeile(zeile: Logbuchzeile, tagDatum: string): HTMLElement {
  // The datetime attribute keeps the full moment, while the text shows a date cut to six
  // characters, and that only when it differs from the day's. A line without a time gets no clock
  // text.
  const wann = h(
    'time',
    { datetime: zeile.zeitpunkt },
    zeile.datum !== tagDatum && h('small', { text: `${Hilfen.datum(zeile.datum).slice(0, 6)} ` }),
    zeile.zeit && [zeile.zeit, h('small', { text: ' Uhr' })],
  );
  const titel = h(
    'strong',
    null,
    wann,
    h('span', { class: 'log-fuge', text: ' – ' }),
    zeile.artName,
  );
  // The order here is the order on the page. Missing details stay in the list as null or false
  // until the next step.
  const angaben = [
    angabe('log-text', zeile.text),
    zeile.art === 'wechsel' && angabe('log-text', zeile.notiz && `Notiz: ${zeile.notiz}`),
    zeile.art === 'wechsel' && pruefChip(zeile.pruefung),
    ortZeile(zeile),
    angabe('log-herkunft', Logbuch.herkunftKnapp(zeile)),
    ...vermerke(zeile).map((text) => angabe('log-vermerk', text)),
    zeile.art !== 'ereignis' && chip('automatisch'),
  ];
  // Puts a space before each detail that exists, so neighbouring spans do not run together and a
  // missing one leaves no double gap.
  const inhalt = angaben.flatMap((eine) => (eine ? [' ', eine] : []));
  return h('li', null, h('a', { href: adresseVon(zeile) }, titel, inhalt));
}

/**
 * Each field is optional, so a caller can pass an object that knows only a part of its place.
 */
type Ortsangaben = Partial<
  Record<'ortName' | 'ortNameQuelle' | 'positionQuelle', string | null>
> & {
  readonly breite?: number | null;
  readonly laenge?: number | null;
};

/** Place name and position; nothing without either. */
export function ortZeile(zeile: Ortsangaben): HTMLElement | null {
  const { ortName, ortNameQuelle, positionQuelle } = zeile;
  const name = ortName && `${ortName}${ortNameQuelle === 'vorschlag' ? ' (Vorschlag)' : ''}`;
  const grade = Logbuch.positionText(zeile.breite, zeile.laenge);
  // Whatever is not 'gps', a missing source included, reads as entered by hand.
  const position = grade && `${grade} (${positionQuelle === 'gps' ? 'GPS' : 'von Hand'})`;
  if (!name && !position) return null;
  return h(
    'span',
    { class: 'log-ort' },
    name,
    name && position && h('span', { class: 'log-fuge', text: ' · ' }),
    position && h('small', { text: position }),
  );
}

/**
 * Notes that do not apply stay as false; angabe() turns them into null, so no filter is needed
 * here.
 */
function vermerke(zeile: Logbuchzeile): (string | false)[] {
  return [
    zeile.nachgetragen && nachgetragenText(zeile.nachgetragenAm),
    zeile.art === 'ereignis' && zeile.fremdeArt && 'Gehört nicht mehr zur Fahrzeugart',
    zeile.geaendert && 'Korrigiert. Der frühere Stand steht im Verlauf.',
    zeile.hatFoto && 'Mit Foto',
  ];
}

/**
 * A 'ruder' line leads to a page of its activity and so uses aktivitaetId; the other kinds are
 * addressed by their own id.
 */
function adresseVon(zeile: Logbuchzeile): string {
  if (zeile.art === 'ruder') return aktivitaetAdresse(zeile.aktivitaetId, 'rudergaenger');
  return zeile.art === 'wechsel' ? wechselAdresse(zeile.id) : ereignisAdresse(zeile.id);
}

/**
 * An empty string counts as missing too, so no empty span is made.
 */
function angabe(klasse: string, text: string | null | false): HTMLElement | null {
  return text ? h('span', { class: klasse, text }) : null;
}
