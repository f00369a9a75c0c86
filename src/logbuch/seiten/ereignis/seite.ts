/*
 * Loads one event and draws its page: a card with facts, open questions, manoeuvres, links to a
 * person-overboard case and a photo, followed by the position changes and the history.
 * seiteEreignis does the loading and hands the same loaded record to the helpers, which return
 * false, null or an empty list for what does not apply. The helpers for questions and photo load
 * more themselves, so they are awaited before the page is drawn. A cancelled activity takes away
 * the ways to change the event or its refuelling and the questions, while the rest stays readable.
 */
import { zeitText } from '../../../aktivitaeten/regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { link } from '../../../aktivitaeten/seiten/bausteine.ts';
import { aktivitaetKrume } from '../../../aktivitaeten/seiten/krumen.ts';
import { manoeverTeile } from '../../../cockpit/regeln/segeln/index.ts';
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { textOderNull } from '../../../kern/regeln/werte.ts';
import { absatz, hilfe, knopfreihe, kopfkarte, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { bekannte, type Fakt, fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc, satzAdresse } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { zaehltMit } from '../../../kosten/regeln/geld.ts';
import type { PostenGeladen } from '../../../kosten/regeln/posten.ts';
import { kostenfrage } from '../../../kosten/seiten/ausblenden.ts';
import { euro } from '../../../kosten/seiten/betraege.ts';
import { istMob, laeuft } from '../../../notfall/regeln/mob/fall.ts';
import { dateiKnoepfe, nameUndGroesse, vorschau } from '../../../papiere/seiten/datei.ts';
import { istStorniert } from '../../regeln/absagen.ts';
import { istUnbeantwortet } from '../../regeln/baukasten/ablauf.ts';
import type { EreignisGeladen, Tag } from '../../regeln/geladen.ts';
import { positionText } from '../../regeln/logbuch/index.ts';
import type { EreignisWerte } from '../../regeln/saetze.ts';
import { tankArtVon } from '../../regeln/tanken/tankereignis.ts';
import { herkunftZeilenAnsicht, nachtragHinweis, vermerk } from '../bausteine.ts';
import { ereignisAdresse, logbuchKrumen, tagAdresse, tagKrume } from '../krumen.ts';
import { tankvorgangZeilen } from '../tanken/zeilen.ts';
import { positionAenderungBlock } from './positionAenderung.ts';

/** Everything that is stored with an event. */
export async function seiteEreignis(id: string): Promise<void> {
  // An event without its day or its activity counts as not found, because the breadcrumbs and the
  // facts below need both.
  const geladen = await daten().ereignisLaden(id);
  if (!geladen?.abschnitt || !geladen.aktivitaet) return nichtGefunden('Ereignis nicht gefunden');
  const { abschnitt, aktivitaet, aktuell, verlauf } = geladen;
  const { werte } = aktuell;
  const { geraetId } = werte;
  // Three answers are possible: true for this device, false for another one, and null when the
  // event names no device. herkunft relies on null being different from false.
  const hier = geraetId ? await daten().istDiesesGeraet(geraetId) : null;
  const titel = geladen.art?.name ?? 'Ereignis';
  // Used twice, as a plain link in the card and with the class 'knopf' in the bar. On a cancelled
  // activity both calls give false.
  const aendern = (klasse?: string) =>
    !istStorniert(aktivitaet) && verweis('Angaben ändern', ereignisAdresse(id, 'aendern'), klasse);
  const tanken = !!werte['tankGebucht'];
  // The cost post is loaded only if the event refers to one. With null, betragText falls back to
  // the amount stored in the event itself.
  const posten = werte.kostenId ? await daten().kostenLaden(String(werte.kostenId)) : null;
  // The awaits inside the arguments run one after the other, and seite is called only after the
  // last one. If one of them rejects, the page is not drawn.
  seite(
    titel,
    [
      logbuchKrumen(aktivitaet, [tagKrume(abschnitt), [titel]]),
      posten && !istSichtbar(geladen) && kostenfrage('Das Ereignis', [posten]),
      kopfkarte(
        'Ereignis im Logbuch',
        titel,
        werte.ausgeblendet === 'ja' &&
          vermerk('Dieses Ereignis ist ausgeblendet. Es ist nicht gelöscht.'),
        werte.nachgetragen === 'ja' && nachtragHinweis(werte.nachgetragenAm),
        !istStorniert(aktivitaet) && (await offeneFragen(geladen, titel)),
        fakten([...angaben(geladen, posten, abschnitt, aktivitaet), ...herkunft(werte, hier)]),
        manoever(werte),
        personUeberBord(geladen),
        await foto(geladen),
        hilfe(`Herkunft: per Handeingabe. Stand vom ${Hilfen.zeitpunkt(aktuell.erstelltAm)}`),
        knopfreihe(
          aendern(),
          tanken &&
            !istStorniert(aktivitaet) &&
            verweis('Tankvorgang ändern', ereignisAdresse(id, 'tanken')),
        ),
        tanken &&
          hilfe(
            'Ein Tankvorgang wird nicht gelöscht. Stimmt etwas nicht, ändere ihn, auch auf 0 Liter. Dann geht der Tank auf den Stand davor zurück und alles danach wird neu gerechnet. Der alte Stand bleibt im Verlauf.',
          ),
      ),
      positionAenderungBlock(verlauf),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(verweis('Zum Tag', tagAdresse(abschnitt.objekt.id)), aendern('knopf')),
  );
}

/** The way to the questions that still need an answer. */
async function offeneFragen(geladen: EreignisGeladen, titel: string): Promise<Kind> {
  const { id } = geladen.ereignis;
  // The sail list is needed only for whether it is empty: istUnbeantwortet is told if the vehicle
  // has at least one sail.
  const segel = await daten().segelListe(geladen.aktivitaet?.fahrzeug.id ?? '');
  // A hidden event does not ask for answers, even if its questions are still open.
  if (!istSichtbar(geladen) || !istUnbeantwortet(geladen, segel.length > 0)) return null;
  // An event that belongs to a visit gets no card either. This lookup comes last, so it is spared
  // when the checks above have already decided.
  if (await daten().besuchZuEreignis(id)) return null;
  return warnkarte(
    'neutral',
    null,
    absatz(`Die Fragen zu „${titel}“ sind noch nicht beantwortet.`),
    knopfreihe(verweis('Fragen beantworten', ereignisAdresse(id, 'fragen'))),
  );
}

/**
 * Puts the rows in their reading order: when and where it belongs, text and amount, then
 * refuelling, links and place. A row that does not apply gets an empty value instead of being left
 * out of the list here.
 */
function angaben(
  { ereignis, aktuell }: EreignisGeladen,
  posten: PostenGeladen | null,
  tag: Tag,
  a: AktivitaetGeladen,
): Fakt[] {
  const { werte } = aktuell;
  const { kostenId, ortName } = werte;
  // A place name the app proposed keeps a note beside it until its source is no longer
  // 'vorschlag'.
  const unbestaetigt = werte.ortNameQuelle === 'vorschlag';
  // It has neither a price per litre nor was it filled up.
  const flasche = tankArtVon(werte) === 'flasche';
  // For a bottle, literpreis holds the price of the whole bottle. The copy handed to
  // tankvorgangZeilen therefore has it set to null, and the value appears further down under its
  // own label. A price of 0 gives no such row.
  return [
    ...bekannte(
      ['Zeitpunkt', zeitText(werte.datum, werte.zeit)],
      ['Tag', link(...tagKrume(tag))],
      ['Aktivität', link(...aktivitaetKrume(a))],
      ['Text', werte.text && h('span', { class: 'log-text', text: werte.text })],
      ['Betrag', betragText(werte, posten)],
    ),
    ...tankvorgangZeilen(flasche ? { ...werte, literpreis: null, voll: null } : werte),
    ...bekannte(
      ['Preis der Flasche', flasche && !!werte['literpreis'] && euro(werte['literpreis'])],
      [
        'Kostenposten',
        !!kostenId &&
          link(
            'Zum Kostenposten, den dieser Eintrag angelegt hat',
            `#/kosten/${enc(String(kostenId))}`,
          ),
      ],
      [
        'Werkstatt',
        ereignis.vorgangId &&
          link('Zum Vorgang dieser Störung', `#/vorgang/${enc(ereignis.vorgangId)}`),
      ],
      [
        'Ort',
        ortName && [ortName, unbestaetigt && ' (Vorschlag der App, noch nicht von dir bestätigt)'],
      ],
      ['Position', position(werte)],
    ),
  ];
}

/** The amount may have been put right since, and then its post alone knows it. */
function betragText({ betrag }: EreignisWerte, posten: PostenGeladen | null): Kind {
  // Without a post only a real number is shown. An amount of 0 is therefore still a row value,
  // while a missing one gives false.
  if (!posten) return typeof betrag === 'number' && Hilfen.euro(betrag);
  // With a post its current amount wins over the one in the event, and the addition tells the
  // reader when that amount does not count.
  const { werte } = posten.aktuell;
  return euro(werte['betrag']) + (zaehltMit(werte) ? '' : ' (ausgeblendet)');
}

/**
 * Without readable coordinates there is no position, whatever the source says. A GPS position with
 * accuracy 8 reads "54,32000° N, 10,14000° O, per GPS (Genauigkeit etwa 8 m)".
 */
function position({ breite, laenge, positionQuelle, positionGenauigkeit }: EreignisWerte): Kind {
  const grade = positionText(breite, laenge);
  if (!grade) return null;
  // Every source other than 'gps', a missing one included, reads as entered by hand.
  if (positionQuelle !== 'gps') return `${grade}, von Hand eingetragen`;
  const genau = typeof positionGenauigkeit === 'number';
  return `${grade}, per GPS${genau ? ` (Genauigkeit etwa ${positionGenauigkeit} m)` : ''}`;
}

/**
 * Only the copy passed on loses its latitude; the event's values stay as they are for the other
 * helpers.
 */
function herkunft(werte: EreignisWerte, hier: boolean | null): Fakt[] {
  const geraet = hier ? 'dieses Gerät' : 'ein anderes Gerät';
  // The row of the position says itself where it comes from.
  const zeilen = herkunftZeilenAnsicht({ ...werte, breite: null });
  // The text above is chosen even for null, where it would name another device, so the row has to
  // test for null itself.
  return [...zeilen, ...bekannte(['Gerät', hier !== null && geraet])];
}

/**
 * The heading comes only together with a list that has at least one item.
 */
function manoever(werte: EreignisWerte): Kind {
  const teile = manoeverTeile(werte).map((teil) => h('li', { text: teil }));
  return (
    teile.length > 0 && [h('h2', { text: 'Manöver' }), h('ul', { 'aria-label': 'Manöver' }, teile)]
  );
}

/** The ways to the case, from its own entry and from the lines that belong to it. */
function personUeberBord({ ereignis: { id, aktivitaetId }, aktuell: { werte } }: EreignisGeladen) {
  // The entry of the case itself uses its own id; a line belonging to a case names that case in
  // mobZu. Both then lead to the same pages.
  const fall = istMob(werte) ? id : textOderNull(werte['mobZu']);
  if (!fall) return null;
  // The search opens in the cockpit of the activity, not on the event. Its link is offered only on
  // the case's own entry and only while the case is running; the second link stays afterwards.
  const suche = satzAdresse('aktivitaet', aktivitaetId, `cockpit/mob/${enc(fall)}`);
  return knopfreihe(
    istMob(werte) && laeuft(werte) && verweis('Richtung und Abstand zurück', suche, 'knopf gefahr'),
    verweis('Karte, Angaben und Bericht', ereignisAdresse(fall, 'mob')),
  );
}

async function foto({ ereignis, datei }: EreignisGeladen): Promise<Kind> {
  if (!datei) return null;
  // Passed on as a function to both the preview and the file buttons, so they decide when the file
  // is fetched.
  const lade = () => daten().ereignisDateiHolen(ereignis.id);
  const [angemeldet, bild] = await Promise.all([
    daten().istAngemeldet(),
    vorschau(datei.mime, lade, 'Foto zum Ereignis'),
  ]);
  // The sentence about staying on the device depends on the login, since it holds only for someone
  // who is not signed in.
  return [
    h('h2', { text: 'Foto' }),
    hilfe(
      `${nameUndGroesse(datei.name, datei.groesse)}.`,
      !angemeldet && ' Bleibt nur auf diesem Gerät.',
    ),
    bild,
    dateiKnoepfe(lade),
  ];
}
