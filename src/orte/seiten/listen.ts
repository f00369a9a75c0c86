/*
 * Draws the list page of the places or of the areas, as its argument says. Places form a flat
 * list, each line with the path of its area, below a card for names learned at arrivals that have
 * no place yet. Areas form a tree, indented by depth and cut to the levels that suit the account.
 * Each branch loads its own data and has its own text for an empty list, while title, content and
 * actions go into the same page frame.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  ausgeblendetChip,
  eintraege,
  hilfe,
  knopfreihe,
  leer,
  warnkarte,
  zeile,
} from '../../kern/seiten/bloecke.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { stammdatenSeite } from '../../kern/seiten/menueSeite.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Gebieteintrag } from '../daten/gebiete.ts';
import type { Orteintrag } from '../daten/orte.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import * as Orte from '../regeln/orte/index.ts';
import { positionVon } from '../regeln/saetze.ts';
import { adresseVon, BENANNT, type Benannt } from './benannt.ts';

/**
 * The card spells out this many learned names; beyond that it ends in „und weitere“.
 */
const GENANNTE_NAMEN = 4;

export async function seiteBenanntListe(typ: Benannt): Promise<void> {
  const titel = BENANNT[typ].krumen;
  const inhalt = await (typ === 'ort' ? ortsliste() : gebietsbaum());
  const aktionen =
    typ === 'ort'
      ? [
          verweis('Ohne Prüfung anlegen', '#/orte/neu'),
          verweis('Ort suchen und anlegen', '#/orte/suchen', 'knopf'),
        ]
      : verweis('Gebiet anlegen', '#/gebiete/neu', 'knopf');
  stammdatenSeite(titel, inhalt, aktionen);
}

async function ortsliste(): Promise<Kind> {
  // The areas are read along with the places because a place holds only `gebietId`, and its line
  // shows the whole path.
  const [orte, gelernte, gebiete] = await Promise.all([
    daten().orteListe(),
    daten().gelernteNamenOffen(),
    daten().gebieteListe(),
  ]);
  // The card and the empty text do not exclude each other: an account without a place can still
  // have learned names. The `??` puts the empty text in when eintraege gives back no list.
  return [
    gelernte.length > 0 && gelerntHinweis(gelernte.map(({ name }) => name)),
    eintraege(orte.map((ort) => ortZeile(ort, gebiete))) ??
      leer(
        'Noch kein Ort.',
        'Suche zum Beispiel deinen Heimatort. Die App prüft ihn und legt das Gebiet dazu an.',
      ),
  ];
}

function gelerntHinweis(namen: readonly string[]): HTMLElement {
  // With six names the first four are joined and „und weitere“ follows, while the sentence gives
  // the full number 6. Exactly four names stand without the addition.
  const genannte = namen.slice(0, GENANNTE_NAMEN).join(', ');
  const weitere = namen.length > GENANNTE_NAMEN ? ' und weitere' : '';
  // Runs on the press of the button, not while the card is drawn. The message counts the places
  // reported as created, not the names on the card.
  const uebernehmen = () =>
    tuMeldung(
      daten().gelernteNamenUebernehmen(),
      ({ angelegt }) => `${pluralisiert(angelegt, 'Ort', 'Orte')} angelegt.`,
    );
  return warnkarte(
    'neutral',
    null,
    absatz(
      `Die App hat bei Ankünften ${namen.length} Ortsnamen gelernt, zu denen es noch keinen Ort gibt: ${genannte}${weitere}. Als Orte bekommen sie ihre Position, Ausstattung und Kosten.`,
    ),
    knopfreihe(aktionsknopf('Als Orte übernehmen', 'knopf leise', uebernehmen)),
  );
}

function ortZeile(ort: Orteintrag, gebiete: readonly Gebieteintrag[]): HTMLElement {
  const { werte } = ort.aktuell;
  const pfad = Gebiete.pfadText(Gebiete.pfad(gebiete, werte['gebietId']), ', ');
  // Parts that are false or empty drop out at the filter below. Without a path the country's text
  // stands in, followed by „Gebiet unklar“; with a path the country is not added separately. A
  // place with only the country „Deutschland“ reads „Deutschland, Gebiet unklar“ between its kind
  // and its number of sites.
  const teile = [
    Orte.ortartLabel(werte['ortart']),
    !pfad && alsText(werte['land']),
    pfad || 'Gebiet unklar',
    pluralisiert(ort.anzahlStandorte, 'Standort', 'Standorte'),
    positionVon(werte) && 'mit Position',
  ];
  return zeile({
    href: adresseVon('ort', ort.objekt.id),
    titel: nameVon(ort),
    angaben: [teile.filter(Boolean).join(', ')],
    rechts: ausgeblendetChip(ort),
  });
}

async function gebietsbaum(): Promise<Kind> {
  const [gebiete, welten] = await Promise.all([daten().gebieteListe(), daten().kontoWelten()]);
  const baum = Gebiete.baum(gebiete, Gebiete.ebenenFuerKonto(welten));
  if (baum.length === 0) {
    return leer(
      'Noch kein Gebiet.',
      'Gebiete entstehen aus deinen Orten: Suche einen Ort, dann legt die App Land, Region und Kreis an. Eigene Gebiete wie „Kroatien, Adria“ kannst du auch von Hand anlegen.',
    );
  }
  // What eigenstaendige counts but the tree does not show is hidden by kind of vehicle. Twelve
  // such areas and nine lines in the tree leave 3 for the hint; at 0 its sentence is left out.
  const uebrige = Gebiete.eigenstaendige(gebiete).length - baum.length;
  return [
    hilfe(
      'Die Gebiete entstehen aus deinen Orten und werden wiederverwendet. Gezeigt wird, was zu deinen Fahrzeugen passt: Land, Region und Kreis bei Landfahrzeugen, Land und Revier bei Wasserfahrzeugen.',
      uebrige > 0 && ` Ausgeblendet nach Fahrzeugart: ${uebrige}. Sie bleiben gespeichert.`,
    ),
    eintraege(baum.map(({ gebiet, tiefe }) => gebietZeile(gebiet, tiefe))),
  ];
}

function gebietZeile(gebiet: Gebieteintrag, tiefe: number): HTMLElement {
  // Cuts the label before its first bracket: „Kreis (Beispiel)“ becomes „Kreis“. An area without a
  // level label stays undefined here and is called „eigenes Gebiet“ below.
  const ebene = Gebiete.ebeneLabel(gebiet.aktuell.werte['ebene'])?.split(' (')[0];
  const element = zeile({
    href: adresseVon('gebiet', gebiet.objekt.id),
    titel: nameVon(gebiet),
    angaben: [
      `${ebene ?? 'eigenes Gebiet'}, ${pluralisiert(gebiet.anzahlRegeln, 'Regel', 'Regeln')}`,
    ],
    rechts: ausgeblendetChip(gebiet),
  });
  element.classList.add('gebiet');
  // The depth goes to the stylesheet as a custom property, which needs setProperty, as it cannot
  // be assigned like an ordinary style field.
  element.style.setProperty('--tiefe', String(tiefe));
  return element;
}
