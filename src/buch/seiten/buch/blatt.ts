/** The book as it is read on the page and printed from it: what the PDF shows, in the same order. */
import { datum } from '../../../kern/regeln/hilfen/index.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { type Buch, type Buchbesuch, titelZeilen } from '../../regeln/rizirevov/bauen.ts';
import type { Zeile } from '../../regeln/rizirevov/reise.ts';
import { type Bucheintrag, type Buchtag, eintragstext } from '../../regeln/rizirevov/tage.ts';
import { stoerungstext } from '../../regeln/rizirevov/zahlen.ts';
import { type Buchbilder, GANZE_REISE } from './bilder.ts';

/**
 * The order of this list is the order on paper. Parts with nothing to show come back as `false` or
 * another empty value instead of a section, so no heading stands alone. For photos and maps only
 * their places are put in; the preview has them filled after the drawing.
 */
export function buchblatt(buch: Buch, bilder: Buchbilder): Kind[] {
  const { ruder, motoren, stoerungen, kosten } = buch;
  return [
    titelblatt(buch),
    zeilen('Die Reise', buch.steckbrief),
    zeilen('Auf einen Blick', buch.zahlen),
    buch.uebersichtskarte && abschnitt('Karte der Reise', bilder.kartenPlatz(GANZE_REISE)),
    zeilen('Zeiten am Ruder', ruder?.zeilen, ruder?.hinweis),
    zeilen('Motorlaufzeiten', motoren?.zeilen, motoren?.hinweis),
    buch.abschnitte.map(({ titel, zeilen: eigene, hinweis }) => zeilen(titel, eigene, hinweis)),
    liste('Störungen', stoerungen.map(stoerungstext)),
    buch.tage.map((tag) => tagesblatt(tag, buch.optionen.eintraege, bilder)),
    liste('Orte', buch.besuche.map(besuchstext)),
    zeilen('Kosten', kosten?.zeilen),
  ];
}

/**
 * The name and value pairs of `titelZeilen` become one paragraph each, while subtitle and print
 * date appear only if they are filled.
 */
function titelblatt(buch: Buch): HTMLElement {
  return h(
    'header',
    { class: 'titelblatt' },
    h('p', { class: 'reihe', text: 'Rizirevov' }),
    h('h2', { text: buch.titel }),
    buch.untertitel && absatz(buch.untertitel),
    titelZeilen(buch).map(([name, wert]) => absatz(h('strong', { text: `${name}: ` }), wert)),
    buch.druckDatum && absatz(buch.druckDatum),
    hilfe('Erstellt mit Drovalin'),
  );
}

function tagesblatt(tag: Buchtag, mitEintraegen: boolean, bilder: Buchbilder): HTMLElement {
  // Figures, map, note and closing remark each drop out when empty. The sentence about missing
  // entries appears only if entries were asked for; otherwise it would call a day empty whose
  // entries were merely left out.
  const { kopf, notiz, abschluss, ereignisse } = tag;
  return abschnitt(
    kopf,
    tag.zeilen.length > 0 && angaben(tag.zeilen),
    tag.karte && bilder.kartenPlatz(tag.tagId),
    notiz && absatz(notiz),
    abschluss && hilfe(`Tagesabschluss: ${abschluss}`),
    ereignisse.length > 0
      ? h(
          'ul',
          { class: 'eintragsliste' },
          ereignisse.map((eintrag) => eintragszeile(eintrag, bilder)),
        )
      : mitEintraegen && hilfe('Keine Einträge an diesem Tag.'),
  );
}

function eintragszeile(eintrag: Bucheintrag, { fotoPlatz }: Buchbilder): HTMLElement {
  const { wann, art, zusatz, bildId } = eintrag;
  return h(
    'li',
    { 'data-stelle': eintrag.id },
    absatz(h('strong', { text: `${wann && `${wann} `}${art}` }), eintragstext(eintrag)),
    zusatz && h('small', { text: zusatz }),
    bildId && fotoPlatz(bildId),
  );
}

function besuchstext({ datum: am, ort, notiz }: Buchbesuch): string {
  // Date and note bring their own punctuation and vanish with it: no date, 'Hafen' and 'voll
  // belegt' give 'Hafen, voll belegt'.
  return `${am && `${datum(am)}: `}${ort}${notiz && `, ${notiz}`}`;
}

/**
 * The default catches the `undefined` of parts that the book does not have, such as
 * `ruder?.zeilen`. Without lines the hint is dropped too.
 */
function zeilen(titel: string, eigene: readonly Zeile[] = [], hinweis?: string | null) {
  return eigene.length > 0 && abschnitt(titel, angaben(eigene), hinweis && hilfe(hinweis));
}

function liste(titel: string, texte: readonly string[]) {
  return (
    texte.length > 0 &&
    abschnitt(
      titel,
      h(
        'ul',
        null,
        texte.map((text) => h('li', { text })),
      ),
    )
  );
}

/**
 * The title is also the mark by which the preview holds the reading position, so a section needs
 * the same title in the next drawing to be found again.
 */
function abschnitt(titel: string, ...inhalt: Kind[]): HTMLElement {
  return h('section', { 'data-stelle': titel }, h('h3', { text: titel }), inhalt);
}

function angaben(eigene: readonly Zeile[]): HTMLElement {
  return fakten(eigene.map(([label, text]) => ({ label, text })));
}
