/*
 * Checks the answers given behind a button and turns them into one order for the effects still to
 * run, or into a refusal with messages by field. The checks share one fehler object: whichever
 * finds a fault writes its message there, and only the end of pruefeAblauf decides between order
 * and refusal. Effects already marked on the event are skipped, so the same answers can be sent
 * again after only some of them ran. The tank answers are read first because the amount may be
 * computed from them, and the cost post comes last because it needs that amount.
 */
import { segelAntworten } from '../../../cockpit/regeln/segeln/antworten.ts';
import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import { alsText, gekuerzt, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlAlsEingabe } from '../../../kern/regeln/zahl.ts';
import { pruefePosten } from '../../../kosten/regeln/postenPruefen.ts';
import { pruefeOrt } from '../../../orte/regeln/pruefung.ts';
import { positionVon } from '../../../orte/regeln/saetze.ts';
import type { Vorgangsangaben } from '../../../werkstatt/regeln/vorgang/vorgang.ts';
import { pruefeStoerung } from '../stoerung.ts';
import { gerechneterBetrag } from '../tanken/aenderung.ts';
import { type Ablauf, antwort, bewirkt, fragt, laufArtVon, schonGebucht } from './ablauf.ts';
import { type Tankantworten, tankantworten } from './tankantworten.ts';

const MAX_ORTTEXT = 120;

/** The checked answers, with what each effect needs that is still to run. */
export interface Auftrag {
  readonly text: string;
  readonly datei: unknown;
  /** As typed, or computed from quantity and price. */
  readonly betrag: string;
  readonly ziel: string;
  /**
   * At most one of zielOrtId and neuerOrt is set, because neuerOrt() refuses an answer that gives
   * both.
   */
  readonly zielOrtId: string;
  readonly neuerOrt: Werte | null;
  readonly verbraucherId: string;
  readonly tank: Tankantworten | null;
  readonly stoerung: Vorgangsangaben | null;
  readonly segel: Werte | null;
  /**
   * Null when there is nothing to book: the kind causes no costs, the event already has its cost
   * post, or a supply action was left without an amount.
   */
  readonly kosten: Rohwerte | null;
}

/** Reports all that is wrong at once, before anything is read or written. */
export function pruefeAblauf(ablauf: Ablauf, heute: string): Ergebnis<Auftrag> {
  const fehler: Meldungen = {};
  const tank = tankantworten(ablauf, fehler);
  // A typed amount wins over the computed one.
  const betrag = antwort(ablauf, 'betrag') || ausMengeUndPreis(ablauf, tank);
  // Questions that the kind does not ask come out empty here. A file sent for an event that
  // already has one becomes null, so it counts as nothing entered.
  const auftrag = {
    text: antwort(ablauf, 'text'),
    datei: fragt(ablauf, 'foto') && !ablauf.geladen.datei ? ablauf.antworten['datei'] : null,
    betrag,
    ziel: antwort(ablauf, 'ziel'),
    zielOrtId: antwort(ablauf, 'zielOrt', 'zielOrtId'),
    neuerOrt: neuerOrt(ablauf, heute, fehler),
    verbraucherId: antwort(ablauf, 'verbraucher', 'verbraucherId'),
    tank,
    stoerung: stoerung(ablauf, heute, fehler),
    segel: segelAntworten(ablauf.z, ablauf.antworten, fehler),
  };
  // Once the run is booked, the consumer is no longer required, so a repeated sending is not
  // refused for lack of it.
  if (laufArtVon(ablauf) && !schonGebucht(ablauf).lauf && !auftrag.verbraucherId) {
    fehler['verbraucher'] = 'Bitte den Verbraucher wählen.';
  }
  if (bewirkt(ablauf, 'navi') && !auftrag.ziel) fehler['ziel'] = 'Bitte das Ziel eintragen.';
  if (!etwasEingetragen(ablauf, auftrag)) Object.assign(fehler, nichtsEingetragen(ablauf));
  // Has to follow the check for an empty form: kostenposten keeps a message already set for a
  // missing amount.
  const kosten = kostenposten(ablauf, betrag, heute, fehler);
  return hatMeldung(fehler) ? absage(fehler) : { ok: true, ...auftrag, kosten };
}

/** When only the cost post failed, the same answers find the tank booked: its values count then. */
function ausMengeUndPreis(ablauf: Ablauf, tank: Tankantworten | null): string {
  // The fuel effect alone is enough to compute an amount; the plain cost effect also needs a
  // chosen action.
  const rechnet =
    bewirkt(ablauf, 'kostenTreibstoff') || (bewirkt(ablauf, 'kosten') && ablauf.vorgang);
  const vorher = schonGebucht(ablauf);
  const mengen = vorher.tank ? ablauf.geladen.aktuell.werte : tank?.werte;
  // A bottle is paid as a whole.
  if (rechnet && tank?.art === 'flasche' && !vorher.kostenId)
    return zahlAlsEingabe(mengen?.literpreis);
  // The result is text in the form of an input, so that typed and computed amounts go through the
  // same checks. With an existing cost post it stays empty.
  return rechnet && mengen && !vorher.kostenId ? zahlAlsEingabe(gerechneterBetrag(mengen)) : '';
}

function neuerOrt(ablauf: Ablauf, heute: string, fehler: Meldungen): Werte | null {
  const bezeichnung = antwort(ablauf, 'zielOrt', 'neuerOrtName');
  if (!bezeichnung) return null;
  if (antwort(ablauf, 'zielOrt', 'zielOrtId')) {
    fehler['zielOrt'] = 'Bitte entweder einen Ort aus der Liste wählen oder einen neuen anlegen.';
    return null;
  }
  const { neuerOrtBreite: positionBreite, neuerOrtLaenge: positionLaenge } = ablauf.antworten;
  // The year is cut from the date: '2031-05-17' gives 2031.
  const ort = pruefeOrt({ bezeichnung, positionBreite, positionLaenge }, Number(heute.slice(0, 4)));
  // Passing pruefeOrt is not enough: the place is taken only if positionVon finds a position in
  // its values.
  if (ort.ok && positionVon(ort.werte)) return ort.werte;
  fehler['zielOrt'] =
    ort.fehler['bezeichnung'] ??
    ort.fehler['positionBreite'] ??
    ort.fehler['positionLaenge'] ??
    'Der neue Ort braucht einen Namen und eine Position (Breite und Länge), zum Beispiel 54,32 und 10,14.';
  return null;
}

function stoerung(ablauf: Ablauf, heute: string, fehler: Meldungen): Vorgangsangaben | null {
  if (!bewirkt(ablauf, 'vorgang') || schonGebucht(ablauf).vorgangId) return null;
  const { werte } = ablauf.geladen.aktuell;
  // A newly typed text goes before the one stored on the event. The deadline is passed on only if
  // the kind has the effect for it, otherwise as empty.
  const fall = pruefeStoerung(
    { ...werte, text: antwort(ablauf, 'text') || werte.text || null },
    heute,
    antwort(ablauf, 'einschraenkung'),
    bewirkt(ablauf, 'vorgangFrist') ? antwort(ablauf, 'frist') : '',
  );
  if (fall.ok) return fall.angaben;
  // The check reports under auswirkung what the question here calls einschraenkung, so the message
  // is moved to that key; the others keep theirs.
  const { auswirkung: einschraenkung, ...andere } = fall.fehler;
  Object.assign(fehler, andere, einschraenkung && { einschraenkung });
  return null;
}

/** An action of supply or disposal may well cost nothing. */
function kostenposten(
  ablauf: Ablauf,
  betrag: string,
  heute: string,
  fehler: Meldungen,
): Rohwerte | null {
  const { geladen, vorgang } = ablauf;
  const treibstoff = bewirkt(ablauf, 'kostenTreibstoff');
  if (!(treibstoff || bewirkt(ablauf, 'kosten')) || schonGebucht(ablauf).kostenId) return null;
  if (betrag === '') {
    if (vorgang) return null;
    fehler['betrag'] ??= treibstoff
      ? 'Bitte den Betrag eintragen, oder Menge und Literpreis. Daraus wird der Kostenposten.'
      : 'Bitte den Betrag eintragen. Er wird zum Kostenposten.';
    return null;
  }
  const { datum, ortName } = geladen.aktuell.werte;
  const roh = {
    gruppe: 'variabel',
    bezeichnung: vorgang?.name ?? geladen.art?.name,
    betrag,
    datum: datum || heute,
    aktivitaetId: geladen.ereignis.aktivitaetId,
    abschnittId: geladen.ereignis.abschnittId,
    ortText: gekuerzt(alsText(ortName), MAX_ORTTEXT),
    ...(treibstoff && { kostenart: vorgang?.kostenart || 'treibstoff' }),
  };
  // The check only decides whether the post would be accepted. What goes into the order is roh,
  // not the checked values.
  const posten = pruefePosten(roh, roh.gruppe, null, heute);
  if (posten.ok) return roh;
  // Whatever the check objects to is reported at the amount: its own message first, then that of
  // the name, then a general one.
  fehler['betrag'] =
    posten.fehler['betrag'] ??
    posten.fehler['bezeichnung'] ??
    'Der Kostenposten lässt sich so nicht anlegen. Bitte den Betrag prüfen.';
  return null;
}

/** A kind that asks for a target place may stay empty: place and time are fixed already. */
function etwasEingetragen(ablauf: Ablauf, auftrag: Omit<Auftrag, 'kosten'>): boolean {
  const { text, betrag, ziel, datei, tank, verbraucherId, segel } = auftrag;
  // Restriction and deadline count as an entry only while the event has no vorgangId, since
  // stoerung() ignores them afterwards.
  const zurStoerung =
    !schonGebucht(ablauf).vorgangId &&
    (antwort(ablauf, 'einschraenkung') || antwort(ablauf, 'frist'));
  return [
    text,
    betrag,
    ziel,
    datei,
    tank,
    verbraucherId,
    segel,
    zurStoerung,
    fragt(ablauf, 'zielOrt'),
  ].some(Boolean);
}

function nichtsEingetragen({ z, geladen }: Ablauf): Meldungen {
  const oderZurueck = (bitte: string) => `Bitte ${bitte} oder zurück zum Cockpit gehen.`;
  // Only a kind with exactly one question matches a case: ['text'] joins to 'text', but ['text',
  // 'foto'] to 'text,foto', which gets the general message.
  switch (z.fragen.join()) {
    case 'text':
      return { text: oderZurueck('den Text eintragen') };
    case 'foto':
      return {
        datei: geladen.datei
          ? 'Zu diesem Eintrag gehört schon ein Foto.'
          : oderZurueck('ein Foto aufnehmen oder wählen'),
      };
    case 'ziel':
      return { ziel: 'Bitte das Ziel eintragen.' };
    case 'betrag':
      return { betrag: oderZurueck('den Betrag eintragen') };
    case 'verbraucher':
      return { verbraucher: oderZurueck('den Verbraucher wählen') };
    default:
      return { allgemein: oderZurueck('etwas eintragen') };
  }
}
