/*
 * Asks the questions that belong to a stored event and shows what answering them has brought
 * about. Both entrances load the event and meet in `fragen`, which chooses between the results of
 * a save just made, a short note, the way to a visit's form, and the form itself. After a save
 * with more to show, the result is put aside and the same address is drawn again, where `fragen`
 * collects it. The shared `Rahmen` carries the event, the title and the way back through all of
 * these.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetAdresse, cockpitKrumen } from '../../../aktivitaeten/seiten/krumen.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis, wegZumFehlenden } from '../../../kern/seiten/verweis.ts';
import { enc, weiterleiten } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { neuAdresse } from '../../../komponenten/seiten/krumen.ts';
import {
  bewirkt,
  fragt,
  schonGebucht,
  zusammenstellungVon,
} from '../../regeln/baukasten/ablauf.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import type { EreignisGeladen } from '../../regeln/geladen.ts';
import { ereignisAdresse } from '../krumen.ts';
import { type Angebot, angebotLesen, segelNachtragen } from './angebot.ts';
import { absenden, antwortenAus, BESTIMMENDE, nachAenderung, startwerte } from './antworten.ts';
import {
  ergebnisAbholen,
  ergebnisInhalt,
  ergebnisMerken,
  hatMehrZuZeigen,
  navigationOeffnen,
} from './ergebnis.ts';
import { fragengruppen } from './fragen.ts';
import { baukastenMeldung } from './meldung.ts';

const SCHON_EIN_FOTO = 'Zu diesem Eintrag gehört schon ein Foto.';

/** Builds the block of the estimated arrival at the place that was chosen as the goal. */
type Ankunft = (geladen: EreignisGeladen, zielOrtId: string) => Promise<Kind>;

/** What all faces of the page share. */
interface Rahmen {
  readonly geladen: EreignisGeladen;
  readonly aktivitaet: AktivitaetGeladen;
  readonly titel: string;
  /** Where the page was opened from. */
  readonly zurueck: string;
  readonly wohin: 'zum Cockpit' | 'zum Ereignis';
}

/** Follows the tap on a button whose kind asks or does something. The event is stored already. */
export async function cockpitAktionSeite(
  aktivitaetId: string,
  ereignisId: string,
  ankunft: Ankunft,
): Promise<void> {
  const geladen = await daten().ereignisLaden(ereignisId);
  // Also catches an event that was not found or belongs to no trip, since `undefined` differs from
  // the identifier in the address.
  if (geladen?.aktivitaet?.aktivitaet.id !== aktivitaetId) {
    return nichtGefunden('Eintrag nicht gefunden');
  }
  // The way back names the trip without a tab, so the cockpit is noted here as the tab to return
  // to.
  reiterWahl.set(aktivitaetId, 'cockpit');
  const zurueck = aktivitaetAdresse(aktivitaetId);
  return fragen(geladen, { zurueck, wohin: 'zum Cockpit' }, ankunft);
}

/** The same questions of an event that was entered later, or whose questions were passed over. */
export async function ereignisFragen(id: string, ankunft: Ankunft): Promise<void> {
  const geladen = await daten().ereignisLaden(id);
  if (!geladen) return nichtGefunden('Eintrag nicht gefunden');
  return fragen(geladen, { zurueck: ereignisAdresse(id), wohin: 'zum Ereignis' }, ankunft);
}

/**
 * The order of the checks counts. A waiting result goes first, or a save would end in the form
 * again; then come the cases without a form, and the offer with its many readings is loaded last.
 */
async function fragen(
  geladen: EreignisGeladen,
  weg: Pick<Rahmen, 'zurueck' | 'wohin'>,
  ankunft: Ankunft,
): Promise<void> {
  const { aktivitaet } = geladen;
  if (!aktivitaet) return nichtGefunden('Eintrag nicht gefunden');
  const titel = geladen.art?.name ?? 'Ereignis';
  const rahmen = { geladen, aktivitaet, titel, ...weg };
  const getan = ergebnisAbholen(geladen.ereignis.id);
  if (getan) {
    // The page of results is drawn before the navigation is opened, so it stands there whatever
    // becomes of the other window.
    fertig(rahmen, ergebnisInhalt(getan));
    return navigationOeffnen(getan);
  }
  const z = zusammenstellungVon(geladen);
  if (Baukasten.leer(z)) return nichtsZuFragen(rahmen, 'Zu dieser Art ist nichts eingestellt.');
  if (bewirkt({ z }, 'besuch')) return zumBesuch(rahmen);
  // True just when the photo is the sole question. With `text` and `foto` the joined string is
  // „text,foto“, so the form still opens and a note in it mentions the photo.
  if (z.fragen.join() === 'foto' && geladen.datei) return nichtsZuFragen(rahmen, SCHON_EIN_FOTO);
  formular(rahmen, await angebotLesen(geladen, aktivitaet), ankunft);
}

function formular(rahmen: Rahmen, angebot: Angebot, ankunft: Ankunft): void {
  const { titel, zurueck } = rahmen;
  // Kept from the moment the form opens, to notice after the save whether the user is still on
  // this page.
  const hier = location.hash;
  einfachFormular({
    titel,
    krumen: cockpitKrumen(rahmen.aktivitaet, titel),
    zurueck,
    intro: [
      gespeichert(rahmen),
      hilfe(Baukasten.ablaufText(angebot.z)),
      hinweise(angebot).map((hinweis) => warnkarte('neutral', null, absatz(hinweis))),
      knopfreihe(verweis(ueberspringen(rahmen), zurueck, 'knopf leise klein')),
    ],
    werte: startwerte(angebot),
    gruppen: ({ werte }) => fragengruppen(angebot, werte),
    neuzeichnenBei: BESTIMMENDE,
    nachAenderung: (key, { werte }) => nachAenderung(angebot, key, werte),
    // The flow runs first, because a new goal gets its identifier there; the arrival is then
    // estimated for that place. A refusal is returned unchanged, so the form can show it at its
    // fields.
    speichern: async (werte) => {
      const ergebnis = await absenden(angebot, werte);
      if (!ergebnis.ok) return ergebnis;
      const { zielOrt } = ergebnis;
      const eta = zielOrt?.name ? await ankunft(rahmen.geladen, zielOrt.id) : null;
      const meldung = baukastenMeldung(titel, antwortenAus(angebot, werte), ergebnis);
      return { ok: true as const, ergebnis, meldung, eta };
    },
    // Who has left the page meanwhile gets the message in place of the page of results.
    meldung: ({ ergebnis, meldung }) =>
      hatMehrZuZeigen(ergebnis) && location.hash === hier ? null : meldung,
    // Without more to show, the way leads back. Otherwise the result must be put aside before the
    // address is returned, because drawing that address again collects it.
    danach: ({ ergebnis, meldung, eta }) => {
      if (!hatMehrZuZeigen(ergebnis)) return zurueck;
      ergebnisMerken(ergebnis, meldung, eta);
      return hier;
    },
  });
  // Runs after the form is on screen, since it relabels boxes there, and is not waited for. If it
  // fails, the form simply keeps the labels it has.
  segelNachtragen(angebot, rahmen.aktivitaet.fahrzeug.id).catch(() => {});
}

/** What an earlier visit has done, and this one will not do again. */
function hinweise(angebot: Angebot): Kind[] {
  // Bookings found here are announced, so that a second visit does not look like a second booking.
  // Entries that do not apply are false or empty and are filtered out at the end.
  const { kostenId, lauf, tank, vorgangId } = schonGebucht(angebot);
  const neuerTank = `${neuAdresse(angebot.fahrzeugId)}?art=tank`;
  const fehlt = fehlenderTank(angebot);
  return [
    fehlt && [
      `${fehlt} Danach geht es hier weiter, mit allem, was du schon eingegeben hast. `,
      wegZumFehlenden('Tank hinzufügen', neuerTank),
    ],
    fragt(angebot, 'foto') && !!angebot.geladen.datei && SCHON_EIN_FOTO,
    bewirkt(angebot, 'kosten') &&
      kostenId &&
      'Der Kostenposten ist schon angelegt. Ändern kannst du ihn bei den Kosten.',
    lauf && 'Das Ein oder Aus ist schon verbucht. Es wird nicht noch einmal verbucht.',
    tank && 'Das Tanken ist schon verbucht. Es wird nicht noch einmal verbucht.',
    bewirkt(angebot, 'vorgang') &&
      vorgangId && [
        'Die Störung steht schon in der Werkstatt. Einschränkung und Frist änderst du dort: ',
        verweis('Zum Vorgang', `#/vorgang/${enc(vorgangId)}`, ''),
        '.',
      ],
  ].filter(Boolean);
}

/**
 * Two cases count as missing: no tank at all, or tanks of which none allows refuelling. The second
 * is checked just for kinds that also ask for the operation.
 */
function fehlenderTank(angebot: Angebot): string | null {
  if (!fragt(angebot, 'tank')) return null;
  if (angebot.kette.tanks.length === 0) return 'An diesem Fahrzeug gibt es noch keinen Tank.';
  // A motorhome may have one for water alone.
  const tankbar = !fragt(angebot, 'vorgang') || angebot.vorgaenge.some(({ id }) => id === 'tanken');
  return tankbar ? null : 'An diesem Fahrzeug gibt es noch keinen Tank für Treibstoff.';
}

/** A visit has a form of its own, and this page leaves no step in the history on the way there. */
async function zumBesuch(rahmen: Rahmen): Promise<void> {
  const { id } = rahmen.geladen.ereignis;
  // Remembered before the reading, because the user may have gone elsewhere by the time it is
  // done.
  const hier = location.hash;
  // An event that already has a visit leads to that visit; forwarding to the empty form could
  // create a second one.
  const besuchId = await daten().besuchZuEreignis(id);
  if (besuchId) {
    return fertig(rahmen, [
      gespeichert(rahmen),
      absatz('Zu diesem Eintrag gibt es schon einen Besuch.'),
      knopfreihe(verweis('Besuch ansehen', `#/besuch/${enc(besuchId)}`)),
    ]);
  }
  const { aktivitaet } = rahmen.aktivitaet;
  const formularAdresse = `${aktivitaetAdresse(aktivitaet.id)}/besuch/neu?ereignis=${enc(id)}&von=cockpit`;
  const festhalten = verweis('Ort festhalten', formularAdresse, 'knopf');
  // The page with its link is drawn first and forwarded afterwards, so that a user who is still
  // here has a way on at any moment.
  ohneFormular(rahmen, [gespeichert(rahmen), knopfreihe(festhalten)]);
  if (location.hash === hier) weiterleiten(formularAdresse);
}

function nichtsZuFragen(rahmen: Rahmen, grund: string): void {
  ohneFormular(rahmen, [gespeichert(rahmen), absatz(grund)]);
}

function ueberspringen({ wohin }: Rahmen): string {
  return `Überspringen, zurück ${wohin}`;
}

/**
 * For pages whose questions stay unanswered: the way out speaks of skipping. `fertig` is the
 * counterpart for work that is done.
 */
function ohneFormular(rahmen: Rahmen, inhalt: Kind): void {
  zeigen(rahmen, inhalt, verweis(ueberspringen(rahmen), rahmen.zurueck, 'knopf leise'));
}

function fertig(rahmen: Rahmen, inhalt: Kind): void {
  zeigen(rahmen, inhalt, verweis(`Zurück ${rahmen.wohin}`, rahmen.zurueck, 'knopf'));
}

function zeigen({ aktivitaet, titel }: Rahmen, inhalt: Kind, ausweg: Kind): void {
  const kopf = [cockpitKrumen(aktivitaet, titel), h('h1', { text: titel })];
  seite(titel, [...kopf, inhalt], leiste(ausweg));
}

/**
 * An event without a time drops that part. With 10:30 it reads „Tanken ist gespeichert, 10:30 Uhr.
 * Wo und Wann stehen fest.“
 */
function gespeichert({ geladen, titel }: Rahmen): HTMLElement {
  const { zeit } = geladen.aktuell.werte;
  const satz = `${titel} ist gespeichert${zeit ? `, ${zeit} Uhr` : ''}. Wo und Wann stehen fest.`;
  return warnkarte('gut', null, absatz(satz));
}
