/*
 * Builds the rows, lists and sections that show cost posts on several pages. The three async
 * functions each load the posts of one job, component or activity through a filter, then hand them
 * to kostenBlock together with the address for a new post that is already tied to the same thing.
 * kostenBlock drops what does not count, sums the rest and lets postenliste build the rows. Pages
 * that have yearly figures at hand can pass them along, and the rows then show the share of the
 * year.
 */
import { labelVon } from '../../kern/regeln/feld.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { chip, eintraege, hilfe, klappe, knopfreihe, zeile } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { KomponenteGeladen } from '../../komponenten/regeln/komponente.ts';
import type { Jahresposten } from '../regeln/fahrzeugkosten.ts';
import { zaehltMit } from '../regeln/geld.ts';
import * as Kosten from '../regeln/kosten/index.ts';
import type { Postenstand } from '../regeln/posten.ts';
import { neuerPostenAdresse, postenAdresse } from './adressen.ts';
import { euro, grundText, kostenPostenText, mitBetraegen, summenblock } from './betraege.ts';

/** A post with those names that its page has at hand. */
type Zeilenposten = Postenstand & Partial<Jahresposten>;

/**
 * The right edge shows the first that applies: a chip if the post has no share in the year, the
 * sum of the year, or the plain amount. A post of 600 with 300 falling into the year shows 300
 * there, while the text at the left still names the 600.
 */
export function kostenPostenZeile(posten: Zeilenposten): HTMLElement {
  const { werte } = posten.aktuell;
  const { keinAnteil, imJahr } = posten;
  const grundlage = Kosten.grundlageVon([werte['grundlage']]);
  const element = zeile({
    href: postenAdresse(posten.objekt.id),
    titel: alsText(werte['bezeichnung']),
    angaben: [
      [mitBetraegen(kostenPostenText(werte)), grundlage !== 'eingegeben' && grundText(grundlage)],
      bezuege(posten),
      keinAnteil && `Kein Anteil in ${keinAnteil.jahr}: ${keinAnteil.grund}`,
    ],
    rechts: keinAnteil
      ? chip(`kein Anteil in ${keinAnteil.jahr}`)
      : euro(imJahr?.summe ?? werte['betrag']),
  });
  element.classList.add('geldzeile');
  return element;
}

export function postenliste(posten: readonly Zeilenposten[]): HTMLElement | null {
  return eintraege(posten.map(kostenPostenZeile));
}

/** The rows are built when the fold is opened: ten years leave thousands of them. */
export function postenklappe(titel: string, posten: readonly Zeilenposten[]): HTMLElement | null {
  // An empty list gives null, so the caller gets no fold with a count of 0.
  if (posten.length === 0) return null;
  const element = klappe(`${titel} (${posten.length})`);
  // With once the listener goes away after the first toggle. Without it, closing and opening again
  // would append the same rows a second time.
  element.addEventListener('toggle', () => element.append(postenliste(posten) ?? ''), {
    once: true,
  });
  return element;
}

/** The section „Kosten“ on the page of whatever posts can belong to. */
export function kostenBlock(
  alle: readonly Zeilenposten[],
  neuHref: string,
  leerText: string,
  knopfText: string,
): HTMLElement {
  // List and sum must work on the same filtered posts, otherwise the heading would not match the
  // rows below it.
  const sichtbare = alle.filter(({ aktuell }) => zaehltMit(aktuell.werte));
  // The heading names a sum only if no recurring post is among them, since summe leaves those out.
  // One-off posts of 30 and 20 give a heading with 50; add a yearly post and it is just „Kosten“,
  // with the hint below the list.
  const { summe, wiederkehrend } = Kosten.summeEinmalig(sichtbare.map((p) => p.aktuell.werte));
  return summenblock(
    sichtbare.length > 0 && wiederkehrend === 0 ? `Kosten: ${euro(summe)}` : 'Kosten',
    postenliste(sichtbare) ?? hilfe(leerText),
    wiederkehrend > 0 &&
      hilfe(
        'Wiederkehrende Kosten sind in keiner Summe eingerechnet. Die Auswertung am Fahrzeug rechnet sie pro Jahr.',
      ),
    knopfreihe(verweis(knopfText, neuHref)),
  );
}

/**
 * The link for a new post presets the group instandhaltung and the job, so what is entered there
 * passes the filter on vorgangId and shows up here.
 */
export async function vorgangKostenBlock(
  fahrzeugId: string,
  vorgang: string,
): Promise<HTMLElement> {
  const posten = await daten().kostenListe(
    fahrzeugId,
    undefined,
    ({ aktuell }) => aktuell.werte['vorgangId'] === vorgang,
  );
  return kostenBlock(
    posten,
    neuerPostenAdresse(fahrzeugId, { gruppe: 'instandhaltung', vorgang }),
    'Noch kein Betrag. Trage hier Teile, Arbeit oder die Rechnung der Werkstatt ein. Die Beträge gehören zur Instandhaltung des Fahrzeugs.',
    'Betrag eintragen',
  );
}

/**
 * The new post is tied to the component alone; no group is preset in the address.
 */
export async function komponenteKostenBlock(c: KomponenteGeladen): Promise<HTMLElement> {
  const { id: komponente, fahrzeugId } = c.komponente;
  const posten = await daten().kostenListe(
    fahrzeugId,
    c.alle,
    ({ aktuell }) => aktuell.werte['komponenteId'] === komponente,
  );
  return kostenBlock(
    posten,
    neuerPostenAdresse(fahrzeugId, { komponente }),
    'Noch kein Betrag an diesem Teil. Hier stehen Kosten, die du diesem Teil zuordnest, zum Beispiel Wartung oder ein Ersatzteil.',
    'Kosten eintragen',
  );
}

/** Also what was paid for another vehicle, before the trip moved to this one: it stays in the sum. */
export async function aktivitaetKostenBlock(
  fahrzeugId: string,
  aktivitaet: string,
): Promise<HTMLElement> {
  // Spending from the group reisekasse can carry the same activity, so it has to be excluded by
  // its group to stay out of list and sum.
  const posten = await daten().kostenListe(
    null,
    undefined,
    ({ aktuell: { werte } }) =>
      werte['aktivitaetId'] === aktivitaet && werte['gruppe'] !== 'reisekasse',
  );
  return kostenBlock(
    posten,
    neuerPostenAdresse(fahrzeugId, { gruppe: 'variabel', aktivitaet }),
    'Noch keine Kosten zu dieser Aktivität. Trage zum Beispiel Treibstoff, Hafengebühren oder Parkplätze ein.',
    'Kosten eintragen',
  );
}

/**
 * Joins what the post refers to into one line and skips whatever has no name. A name supplied by
 * the page goes before the stored value, as with the kind of cost and the place.
 */
function bezuege(posten: Zeilenposten): string {
  const { werte } = posten.aktuell;
  const teile: [vorweg: string, name: unknown][] = [
    ['', posten.artName ?? labelVon(Kosten.KOSTENARTEN, werte['kostenart'])],
    ['an: ', posten.komponenteName],
    ['Aktivität: ', posten.aktivitaetName],
    ['Ort: ', posten.ortName ?? werte['ortText']],
    ['Vorgang: ', posten.vorgangName],
    ['bezahlt mit: ', posten.zahlungName],
    ['eingetragen von ', posten.objekt.gast?.name],
  ];
  // An empty array makes flatMap drop the entry together with its prefix: the kind „Diesel“ and
  // the place „Rovinj“ alone give „Diesel, Ort: Rovinj“, with no stray comma.
  return teile.flatMap(([vorweg, name]) => (name ? [`${vorweg}${name}`] : [])).join(', ');
}
