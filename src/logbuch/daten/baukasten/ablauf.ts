/*
 * Turns the answers to an event's questions into stored values and booked effects. The event is
 * loaded, its surroundings are read and the answers checked, then each effect contributes its
 * values, its report and its records, which are joined into one step for `ereignisFortschreiben`.
 * A cost post is booked after that under a queue of its own, so it can fail while the rest is
 * already stored. Marks on the event tell what an earlier run has booked, which is what makes it
 * possible to send the same answers again.
 */
import { mitSegelnamen } from '../../../cockpit/regeln/segeln/antworten.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { alleNacheinander, nacheinander } from '../../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { type Rohwerte, textOderNull } from '../../../kern/regeln/werte.ts';
import { KOMPONENTENSCHLANGE } from '../../../komponenten/regeln/komponente.ts';
import { KOSTENSCHLANGE } from '../../../kosten/regeln/posten.ts';
import { ORTSSCHLANGE } from '../../../orte/regeln/saetze.ts';
import { ZAEHLERSCHLANGE } from '../../../zaehler/regeln/staende.ts';
import {
  type Ablauf,
  type Ablaufergebnis,
  antwort,
  bewirkt,
  bewirktTank,
  laufArtVon,
  schonGebucht,
  zusammenstellungVon,
} from '../../regeln/baukasten/ablauf.ts';
import { aufgefrischt, betragLesen } from '../../regeln/baukasten/aktion.ts';
import { type Auftrag, pruefeAblauf } from '../../regeln/baukasten/auftrag.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import type { Ereigniskern } from '../../regeln/geladen.ts';
import type { EreignisEintrag } from '../../regeln/saetze.ts';
import { findeTank } from '../../regeln/tanken/tankereignis.ts';
import type { Fortschreibung } from '../aendern.ts';
import { tankBeitrag } from '../tanken/buchen.ts';
import type { Umfeld } from './beitrag.ts';
import { laufBeitrag, stoerungsBeitrag, zielortBeitrag } from './wirkungen.ts';

/** `gespeichert` says of a refusal that the answers are stored and only the cost post is missing. */
export type Ausgefuehrt = Ergebnis<Ablaufergebnis, { gespeichert?: true }>;

/**
 * Besides the step to write, this carries what is needed after it: the report for the caller and
 * the raw answers for the cost post, `null` where none is due.
 */
interface Plan extends Fortschreibung {
  readonly ergebnis: Ablaufergebnis;
  readonly fahrzeugId: string;
  readonly kosten: Rohwerte | null;
}

/** The queues of all that the effects write. */
const SCHLANGEN = [KOMPONENTENSCHLANGE, ORTSSCHLANGE, ZAEHLERSCHLANGE];

const ablaufDaten = abschnitt({
  /**
   * Takes the answers to the questions of an event's kind and runs its effects. All is checked
   * first, then written in one transaction; only the cost post follows in one of its own.
   * `gezeigt` is the entry that the form of the questions started from.
   */
  async ereignisAblaufAusfuehren(
    id: string,
    antworten: Rohwerte = {},
    gezeigt?: EreignisEintrag,
  ): Promise<Ausgefuehrt> {
    // The queues are held from reading to writing. A second sending therefore loads the event with
    // the marks of the first, and no other writer in these queues can change a level or a run in
    // between.
    const gebucht = await alleNacheinander(SCHLANGEN, () =>
      this.ereignisFortschreiben(id, (geladen) => {
        const { werte } = geladen.aktuell;
        // Answers that merely repeat what the form showed give way to a newer stored value: shown
        // `Brüke`, stored meanwhile `Brücke`, sent `Brüke` leaves `Brücke`. Without `gezeigt` the
        // stored values themselves count as shown.
        return planen(this, geladen, aufgefrischt(antworten, gezeigt?.werte ?? werte, werte));
      }),
    );
    if (!gebucht.ok) return gebucht;
    const { ergebnis, fahrzeugId, kosten } = gebucht.schritt;
    if (!kosten) return { ok: true, ...ergebnis };
    const posten = await kostenBuchen(this, id, fahrzeugId, kosten);
    if (posten.ok) {
      // `geaendert` is false when the event already had its post, so a repeat reports the old
      // `kostenId` and `kostenNeu: false`.
      return {
        ok: true,
        ...ergebnis,
        kostenId: posten.schritt.kostenId,
        kostenNeu: posten.geaendert,
      };
    }
    // The user sees a single sentence, so the first of these messages is taken; a fault at any
    // other field ends in the general request to check the amount.
    const { betrag, allgemein, datei } = posten.fehler;
    const grund = betrag ?? allgemein ?? datei ?? 'Bitte den Betrag prüfen.';
    const meldung = `Die Angaben stehen beim Eintrag, aber der Kostenposten wurde nicht angelegt: ${grund}`;
    return { ...absage({ allgemein: meldung }), gespeichert: true };
  },
});

type AblaufDaten = typeof ablaufDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends AblaufDaten {}
}

async function planen(
  tuer: Daten,
  geladen: Ereigniskern,
  antworten: Rohwerte,
): Promise<Ergebnis<Plan>> {
  const umfeld = await umfeldLesen(tuer, geladen, antworten);
  if (!umfeld.ok) return umfeld;
  const auftrag = pruefeAblauf(umfeld.ablauf, tuer.heute());
  if (!auftrag.ok) return auftrag;
  const segel =
    auftrag.segel && mitSegelnamen(auftrag.segel, await tuer.segelListe(umfeld.fahrzeugId));
  // The contributions only prepare. Their records are handed back in `schreiben`, so when one of
  // them refuses, the others have left nothing to undo. Of several refusals the caller gets just
  // the first, in the order tank, run, place.
  const [tank, lauf, ort] = await Promise.all([
    tankBeitrag(umfeld, auftrag.tank),
    laufBeitrag(umfeld, auftrag.verbraucherId),
    zielortBeitrag(umfeld, auftrag),
  ]);
  if (!tank.ok) return tank;
  if (!lauf.ok) return lauf;
  if (!ort.ok) return ort;
  // This contribution has no way to refuse. Whatever can be wrong with a fault, such as its
  // deadline, has to be found by `pruefeAblauf` before.
  const stoerung = stoerungsBeitrag(umfeld, auftrag.stoerung);
  // All records of the effects travel in `zusatz` and are written with the event, so its marks and
  // the bookings they stand for cannot drift apart.
  const schritt = tuer.aktionsschritt(geladen, {
    ...auftrag,
    segel,
    zielOrt: ort.bericht,
    tank: tank.werte,
    lauf: lauf.werte,
    stoerung: stoerung.werte,
    zusatz: [stoerung, ort, lauf, tank].flatMap(({ schreiben }) => schreiben),
  });
  if (!schritt.ok) return schritt;
  const berichte = {
    tank: tank.bericht,
    lauf: lauf.bericht,
    zielOrt: ort.bericht,
    vorgang: stoerung.bericht,
  };
  const ergebnis = ergebnisAus(umfeld.ablauf, auftrag, berichte);
  return { ...schritt, ergebnis, fahrzeugId: umfeld.fahrzeugId, kosten: auftrag.kosten };
}

async function umfeldLesen(
  tuer: Daten,
  geladen: Ereigniskern,
  antworten: Rohwerte,
): Promise<Ergebnis<Umfeld>> {
  const z = zusammenstellungVon(geladen);
  if (Baukasten.leer(z)) return absage({ allgemein: 'Zu dieser Art ist nichts eingestellt.' });
  const fahrzeugId = geladen.aktivitaet?.fahrzeug.id;
  if (!fahrzeugId) {
    return absage({ allgemein: 'Die Aktivität zu diesem Ereignis wurde nicht gefunden.' });
  }
  const [komponenten, vorgaenge] = await Promise.all([
    tuer.komponentenListe(fahrzeugId),
    tuer.vorgangListe(),
  ]);
  // This is the kind of supply that was chosen, such as `grauwasser` or `gasflasche`, and not the
  // workshop case that the effect of the same name opens. An unknown identifier gives `null`.
  const vorgangId = antwort({ z, antworten }, 'vorgang', 'vorgangId');
  const vorgang = vorgaenge.find(({ id }) => id === vorgangId) ?? null;
  // Read ahead, because the check that follows is synchronous and needs the density to turn
  // kilograms into litres.
  const dichte = await tuer.tankDichte(findeTank(komponenten, antworten['tankId']));
  const ablauf = { geladen, z, antworten, vorgang, dichte };
  return { ok: true, tuer, ablauf, fahrzeugId, komponenten };
}

function ergebnisAus(
  ablauf: Ablauf,
  auftrag: Auftrag,
  berichte: Pick<Ablaufergebnis, 'tank' | 'lauf' | 'zielOrt' | 'vorgang'>,
): Ablaufergebnis {
  const { ereignis, aktuell } = ablauf.geladen;
  // Taken from the event as it was loaded, before this run writes. The flags below thus speak of
  // earlier runs, and each is set only if the kind has that effect at all.
  const vorher = schonGebucht(ablauf);
  const altesZiel = textOderNull(aktuell.werte.zielOrtId);
  const navi = bewirkt(ablauf, 'navi');
  // `kostenNeu` starts as false and is replaced once the post is booked. A target place from an
  // earlier run is reported without its name, since only its identifier is read from the event
  // here.
  return {
    ...berichte,
    id: ereignis.id,
    zusammenstellung: ablauf.z,
    kostenId: vorher.kostenId,
    kostenNeu: false,
    kostenart: textOderNull(auftrag.kosten?.['kostenart']),
    zielOrt: berichte.zielOrt ?? (altesZiel ? { id: altesZiel, name: null, neu: false } : null),
    betrag: betragLesen(auftrag.betrag),
    ziel: navi ? auftrag.ziel : null,
    navi,
    tankSchonGebucht: bewirktTank(ablauf) && vorher.tank,
    laufSchonGebucht: laufArtVon(ablauf) !== null && vorher.lauf,
    vorgangSchonDa: bewirkt(ablauf, 'vorgang') && vorher.vorgangId !== null,
    vorgangId: berichte.vorgang?.id ?? vorher.vorgangId,
  };
}

/** The post and the event's mark of it are written together, so no second try makes a second post. */
function kostenBuchen(tuer: Daten, id: string, fahrzeugId: string, roh: Rohwerte) {
  const planen = async (
    geladen: Ereigniskern,
  ): Promise<Ergebnis<Fortschreibung & { kostenId: string }>> => {
    const { werte } = geladen.aktuell;
    const vorhanden = schonGebucht({ geladen }).kostenId;
    // Handing back the same values leaves nothing to change, and the caller can tell from that
    // that no new post was made.
    if (vorhanden) return { ok: true, werte, quelle: 'aktion', kostenId: vorhanden };
    const posten = await tuer.kostenVorbereiten(fahrzeugId, roh);
    if (!posten.ok) return posten;
    const { id: kostenId, schreiben: zusatz } = posten;
    return { ok: true, werte: { ...werte, kostenId }, quelle: 'aktion', zusatz, kostenId };
  };
  // The event is loaded anew inside the queue, so the look at `kostenId` and the write that sets
  // it are not separated by another booking.
  return nacheinander(KOSTENSCHLANGE, () => tuer.ereignisFortschreiben(id, planen));
}
