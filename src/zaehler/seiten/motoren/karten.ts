/*
 * Draws the cards of the engines page: one for an engine, one for a consumer and one for the
 * kilometres of a vehicle. The first two share a frame, the switch, the operating hours and the
 * list of last runs, and differ in what they add and in what they say without a reading.
 * `Schaltort` is handed down through them, because the activity decides what a tap records and
 * where the links lead back to. Helpers return null when they have nothing to show, and the
 * callers use this to choose a substitute or leave a gap.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { jedeMinute } from '../../../kern/seiten/ablauf/zeitgeber.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  hilfe,
  klappe,
  knopfreihe,
  listenklasse,
  warnkarte,
} from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { istNurLesen } from '../../../kern/seiten/nurLesen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { komponentenAdresse } from '../../../komponenten/seiten/krumen.ts';
import * as Motoren from '../../regeln/motoren/index.ts';
import type {
  LetzterLauf,
  Schaltereintrag,
  Verbraucherschalter,
} from '../../regeln/schaltereintrag.ts';
import type { Streckenzaehler } from '../../regeln/zaehler.ts';
import { rueckweg, zaehlerAdresse } from '../adressen.ts';
import {
  absageText,
  laufdauer,
  motorKnopf,
  motorSchalten,
  verbraucherSchalten,
} from '../schalter.ts';

/** The vehicle whose switches are shown, and the activity from whose cockpit the user came. */
export interface Schaltort {
  readonly fahrzeugId: string;
  /**
   * Null means that no activity belongs to the visit. A tap then leaves the choice of tab alone,
   * and `logbuchzeile` adds no activity to the options of the switch.
   */
  readonly aktivitaetId: string | null;
}

const NACH_MS = 60_000;

const ZAEHLT_AB_NULL =
  'Noch kein Zählerstand. Der Zähler zählt ab 0, bis du den echten Stand von Hand einträgst.';

/**
 * Without a saved `kurzname` the card says that the short name is only a suggestion.
 * `motorOhneStand` steps in exactly when `betriebsstunden` returns null, so that null must not
 * become an empty list.
 */
export function motorKarte(motor: Schaltereintrag, ort: Schaltort): HTMLElement {
  const zusatz = motor.kurzname ? '' : ' (Vorschlag aus dem Namen, noch nicht gespeichert)';
  return karte(
    motor,
    `Kurzname auf dem Schalter: ${motor.kurz}${zusatz}`,
    schalter(motor, ort, motorSchalten),
    betriebsstunden(motor) ?? motorOhneStand(motor),
    letzteLaeufe(motor, ort),
  );
}

export function verbraucherKarte(verbraucher: Verbraucherschalter, ort: Schaltort): HTMLElement {
  const { kurz, kurzname, laeuftMit, nachtanken } = verbraucher;
  const zusatz = kurzname
    ? ''
    : ' (der Name, einen Kurznamen kannst du an der Komponente eintragen)';
  // The refuelling text is shown once, either plain or wrapped in a warning card. Without
  // `nachtanken` both branches come to nothing and the place stays empty.
  const reicht = nachtanken && absatz(nachtanken.text);
  return karte(
    verbraucher,
    `Verbraucher. Name auf dem Schalter: ${kurz}${zusatz}`,
    schalter(verbraucher, ort, verbraucherSchalten),
    laeuftMit && absatz(`Läuft mit ${laeuftMit}.`),
    nachtanken?.warnung ? warnkarte('warnung', null, reicht) : reicht,
    cockpitwahl(verbraucher, ort),
    betriebsstunden(verbraucher) ?? absatz(ZAEHLT_AB_NULL),
    letzteLaeufe(verbraucher, ort),
  );
}

export function kilometerKarte(
  strecke: Streckenzaehler | null,
  fahrzeugAdresse: string,
): HTMLElement {
  return block(
    'Kilometer',
    hilfe(
      'Die Kilometer trägst du von Hand ein. GPS kann später eine weitere Quelle sein, ist aber nie Voraussetzung. Ein Handeintrag hat Vorrang.',
    ),
    strecke
      ? kilometer(strecke)
      : ohneZaehler('Noch kein Kilometer-Zähler. Lege ihn mit dem Tachostand an.', fahrzeugAdresse),
  );
}

function karte({ komponenteId, name }: Schaltereintrag, beschriftung: string, ...inhalt: Kind[]) {
  // `verweis` can yield null, in which case the title is the bare name instead of a link.
  const titel = h(
    'h2',
    null,
    verweis(name, komponentenAdresse(komponenteId), 'kartentitel') ?? name,
  );
  return h(
    'section',
    { class: 'block', 'aria-label': name },
    h('div', null, titel, hilfe(beschriftung)),
    inhalt,
  );
}

/**
 * Takes the function that switches as a parameter, so engines and consumers share state line and
 * button. `beiTipp` has to return the promise, because `motorKnopf` blocks further taps until it
 * settles.
 */
function schalter(eintrag: Schaltereintrag, ort: Schaltort, schalten: typeof motorSchalten): Kind {
  const beiTipp = () => {
    // Set before switching, so that the activity opens on its cockpit tab when the user goes back.
    if (ort.aktivitaetId) reiterWahl.set(ort.aktivitaetId, 'cockpit');
    return schalten(eintrag, ort.aktivitaetId);
  };
  const zustand = h('p', { class: 'laufzustand', text: zustandText(eintrag) });
  // Only a running entry has a text that changes with time. The update replaces just the words in
  // the paragraph; the button beside it is left as it was drawn.
  if (eintrag.laeuft) {
    jedeMinute(zustand, NACH_MS, async () => {
      zustand.textContent = zustandText(eintrag);
    });
  }
  return [zustand, motorKnopf(eintrag, 'gross', beiTipp)];
}

function zustandText({ seit }: Schaltereintrag): string {
  if (!seit) return 'Aus';
  // Both instants are parsed to milliseconds: a start at 10:00 seen at 10:45 hands 2,700,000 to
  // `dauerText`. When that gives an empty text, the brackets are dropped as well.
  const dauer = Motoren.dauerText(Date.parse(daten().jetzt()) - Date.parse(seit));
  return `Läuft seit ${Motoren.ortszeit(seit)} Uhr${dauer && ` (${dauer})`}`;
}

function cockpitwahl({ komponenteId, imCockpit }: Verbraucherschalter, ort: Schaltort): Kind {
  if (istNurLesen()) return null;
  // Asks for the opposite of what was drawn. `knopf` is declared further down, which works because
  // this runs only after a tap.
  const wechseln = async () => {
    const ergebnis = await daten().verbraucherImCockpit(ort.fahrzeugId, komponenteId, !imCockpit);
    // If the button has left the page during the wait, the user is looking at something else, so
    // neither a message nor a redraw follows. The choice has been handed to storage by then.
    if (!knopf.isConnected) return;
    if (!ergebnis.ok) melden(absageText(ergebnis), { gelungen: false });
    // Runs after a refusal too, so that the page shows what is really stored.
    await zeigeAnOrt();
  };
  const text = imCockpit ? 'Nicht im Cockpit zeigen' : 'Im Cockpit zeigen';
  const knopf = aktionsknopf(text, 'knopf leise klein', wechseln);
  return [
    absatz(imCockpit ? 'Der Schalter steht im Cockpit.' : 'Der Schalter steht nicht im Cockpit.'),
    knopfreihe(knopf),
  ];
}

function betriebsstunden({ zaehler }: Schaltereintrag): Kind {
  // The test is for the reading as an object, so a counter standing at 0 still shows its hours.
  // Both a missing counter and a missing reading give null, on which the `??` of the callers
  // depends.
  if (!zaehler?.stand) return null;
  const { id, stand, einheit } = zaehler;
  return mitStand(
    id,
    'Betriebsstunden',
    Hilfen.zahlMit(stand.wert, einheit),
    Hilfen.datum(stand.datum),
  );
}

/**
 * Tells two cases apart: an existing counter gets a link for entering its reading, a missing one a
 * link for creating it on the component.
 */
function motorOhneStand({ zaehler, komponenteId }: Schaltereintrag): Kind {
  if (zaehler) return ohneStand(zaehler.id, ZAEHLT_AB_NULL);
  return ohneZaehler(
    'Noch kein Zähler. Er entsteht beim ersten Start und zählt dann ab 0. Du kannst ihn auch vorher mit dem echten Stand anlegen.',
    komponentenAdresse(komponenteId),
  );
}

function kilometer({ id, stand, einheit }: Streckenzaehler): Kind {
  if (!stand) {
    return ohneStand(
      id,
      'Noch kein Kilometerstand. Trage den Stand von Hand ein, zum Beispiel den Tachostand.',
    );
  }
  // `mitStand` places this text after “Stand vom”, so the date has to come first and the source
  // second.
  const herkunft = `${Hilfen.datum(stand.datum)}, ${Motoren.quelleText(stand.quelle, true)}`;
  return mitStand(id, 'Kilometer', Hilfen.zahlMit(stand.wert, einheit), herkunft);
}

function mitStand(zaehlerId: string, was: string, wert: string, vom: string): Kind {
  return [
    absatz(`${was}: `, h('strong', { text: wert }), ` (Stand vom ${vom})`),
    knopfreihe(vonHand(zaehlerId), kleinerVerweis('Zähler öffnen', zaehlerAdresse(zaehlerId))),
  ];
}

function ohneStand(zaehlerId: string, satz: string): Kind {
  return [absatz(satz), knopfreihe(vonHand(zaehlerId))];
}

/**
 * The address must be that of the vehicle's or component's own page, without a slash at the end,
 * since the path of the form is appended to it.
 */
function ohneZaehler(satz: string, besitzerAdresse: string): Kind {
  const anlegen = kleinerVerweis('Zähler mit Stand anlegen', `${besitzerAdresse}/zaehler/neu`);
  return [absatz(satz), knopfreihe(anlegen)];
}

function letzteLaeufe({ laeufe }: Schaltereintrag, ort: Schaltort): Kind {
  // Without runs there is no fold at all, rather than one that opens on an empty list.
  if (laeufe.length === 0) return null;
  const zeilen = laeufe.map((lauf) => laufZeile(lauf, ort));
  return klappe(
    `Letzte Läufe (${laeufe.length})`,
    h('ol', { class: listenklasse('messreihe', zeilen.length) }, zeilen),
  );
}

function laufZeile(lauf: LetzterLauf, { fahrzeugId, aktivitaetId }: Schaltort): HTMLElement {
  // The vehicle and the activity travel along in the link, because the correction form needs them
  // to find the run and to lead back here.
  const korrigieren = `#/lauf/${enc(lauf.id)}/korrigieren${rueckweg(fahrzeugId, aktivitaetId)}`;
  // The end shows only the time of day. The reading is tested by type and not by truth, so a
  // reading of 0 is still printed, while a missing one leaves its part out.
  return h(
    'li',
    null,
    absatz(`${Hilfen.zeitpunkt(lauf.start)} bis ${Motoren.ortszeit(lauf.stopp)} Uhr`),
    hilfe(
      laufdauer(lauf.stunden),
      typeof lauf.standNachher === 'number' &&
        `, Stand danach ${Hilfen.zahlMit(lauf.standNachher, 'h')}`,
      lauf.korrigiert && ', Stoppzeit korrigiert',
    ),
    lauf.korrigierbar && knopfreihe(kleinerVerweis('Stoppzeit korrigieren', korrigieren)),
  );
}

function vonHand(zaehlerId: string): HTMLElement | null {
  return kleinerVerweis('Stand von Hand eintragen', `${zaehlerAdresse(zaehlerId)}/stand`);
}

function kleinerVerweis(text: string, adresse: string): HTMLElement | null {
  return verweis(text, adresse, 'knopf leise klein');
}
