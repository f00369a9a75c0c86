/*
 * Draws the page that tells its reader to call for help for one alarm and lets him note that the
 * call was made. The alarm is taken from the shared maps of pruefen.ts; if its data are not there
 * yet they are asked for once, and if none come the page offers another check instead. Later
 * changes reach the page through the callback given to notrufNeuSetzen, which refreshes the status
 * and the script in place. A tap on the button goes to the data layer and comes back through the
 * same drawing function.
 */
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { uhr } from '../../regeln/mob/grundlage.ts';
import type { Notrufdaten } from '../../regeln/notruf.ts';
import {
  notrufFehler,
  notrufGesehen,
  notrufLagen,
  notrufMerker,
  notrufMerkerLaden,
  notrufMitMerker,
  notrufNeuSetzen,
  notrufPruefen,
  notrufSchonGesucht,
} from './pruefen.ts';
import { notrufzettel } from './zettel.ts';

const TITEL = 'Person über Bord';
const BEENDET = 'Das Manöver wurde beendet.';
const BEFEHL = 'Du setzt jetzt den Notruf ab.';
const GEDULD_MS = 1000;

/** The call for help on a device that learned of the alarm, made from the alarm alone. */
export async function seiteNotruf(kennung: string): Promise<void> {
  await notrufMerkerLaden();
  notrufMitMerker(kennung);
  // An alarm whose data are already known is shown without waiting for this check.
  if (!notrufLagen.get(kennung)?.daten) await notrufPruefen();
  const alarm = notrufLagen.get(kennung)?.daten;
  // Clears the callback before the paths part; each of them sets its own once its elements exist.
  notrufNeuSetzen(null);
  if (!alarm) return ohneAlarm(kennung);
  notrufGesehen.add(kennung);
  const auftrag = h('strong');
  const stand = statusbereich(kennung, alarm, auftrag);
  const zettel = notrufzettel({
    // Looked up on each call, so that a corrected place or time reaches the script. The alarm of
    // the first drawing serves when the entry is gone or has no data.
    alarm: () => notrufLagen.get(kennung)?.daten ?? alarm,
    wahl: { sprache: 'de', km: '' },
    kilometer: { id: 'notruf-km', label: 'Stromkilometer (steht am Ufer)' },
  });
  seite(
    TITEL,
    [
      h('h1', {
        class: 'notfunk-titel',
        text: `PERSON ÜBER BORD${alarm.uebung ? ' – ÜBUNG' : ''}${alarm.name && ` · ${alarm.name}`}`,
      }),
      h('p', null, auftrag),
      zettel.element,
      stand.element,
      hilfe('Drovalin setzt selbst keinen Notruf ab. Die Vorlage ersetzt kein Funkzeugnis.'),
    ],
    leiste(verweis('Zurück', '#/auswahl')),
  );
  notrufNeuSetzen(() => {
    stand.zeichnen();
    zettel.folgen();
  });
  bildschirmHalten();
}

/** Drawn anew only when something in it has changed: a button must not vanish under the finger. */
function statusbereich(kennung: string, alarm: Notrufdaten, auftrag: HTMLElement) {
  const element = h('div', { class: 'notruf-stand', role: 'status' });
  let meldung = '';
  let gezeigt = '';
  // Has to come after the two variables above, because zeichnen reads both and a `let` read before
  // its own line throws.
  zeichnen();
  return { element, zeichnen };

  function zeichnen(): void {
    const lage = notrufLagen.get(kennung);
    const { abgesetztAm = null, beendet = false } = lage ?? {};
    // Neither an exercise nor a search that is over may send anybody to the radio.
    const befehl = !alarm.uebung && !(lage && notrufSchonGesucht(lage)) ? BEFEHL : '';
    // The order stands outside this element, so it is set before the comparison below can return.
    // That the manoeuvre is over outranks the order to call.
    textSetzen(auftrag, beendet ? BEENDET : befehl);
    const merker = notrufMerker.get(kennung);
    const wartet = Boolean(merker?.abgesetztAm && !merker.gesendet);
    // Holds what the block below depends on. As `gezeigt` starts as an empty text, which no array
    // in JSON equals, the first call draws. If only the order changes, the button stays untouched.
    const jetzt = JSON.stringify([abgesetztAm, beendet, wartet, meldung]);
    if (jetzt === gezeigt) return;
    gezeigt = jetzt;
    element.replaceChildren(
      h(
        'div',
        null,
        beendet && absatz(BEENDET),
        abgesetztAm && absatz(`Notruf als abgesetzt vermerkt um ${uhr(abgesetztAm)} Uhr.`),
        wartet &&
          hilfe(
            'Auf diesem Gerät gemerkt. Es wird übertragen, sobald hier Internet da ist und dasselbe Konto angemeldet ist.',
          ),
        !abgesetztAm && !beendet && aktionsknopf('Notruf abgesetzt', 'knopf gefahr', abgesetzt),
        meldung && warnzeile('gefahr', meldung),
      ),
    );
  }

  // If saving takes longer than 1000 ms, the timer draws what the device has noted so far, and the
  // end of the function draws once more. If it is quicker, the timer is cleared and there is one
  // drawing, after success and failure alike.
  async function abgesetzt(): Promise<void> {
    const geraet = notrufLagen.get(kennung)?.geraet ?? '';
    // The tap is noted at once, but a network may take long to say that it is none.
    const zwischenstand = setTimeout(gemerktes, GEDULD_MS);
    try {
      const { abgesetztAm } = await daten().mobQrAbgesetzt({ kennung, geraet, daten: alarm });
      // Read again after the wait, since the entry may have been replaced meanwhile and spreading
      // an older one would undo that.
      const lage = notrufLagen.get(kennung);
      if (lage) notrufLagen.set(kennung, { ...lage, abgesetztAm });
      meldung = '';
    } catch {
      // The message is part of the compared state, so a first failure is drawn although nothing
      // else has changed.
      meldung = 'Das konnte nicht gespeichert werden. Bitte noch einmal antippen.';
    }
    clearTimeout(zwischenstand);
    await gemerktes();
  }

  async function gemerktes(): Promise<void> {
    await notrufMerkerLaden();
    notrufMitMerker(kennung);
    zeichnen();
  }
}

function ohneAlarm(kennung: string): void {
  // The end of the alarm is told before a failed request: it explains the empty page even if the
  // last check went wrong.
  const text = notrufLagen.get(kennung)?.beendet
    ? 'Dieser Alarm ist beendet.'
    : notrufFehler
      ? `Der Alarm konnte nicht geholt werden: ${notrufFehler}`
      : 'Es gibt gerade keinen Alarm zum Anzeigen.';
  const nochmal = async () => {
    await notrufPruefen();
    // The check may take a while. Once the button has left the document, the reader is elsewhere
    // and must not have his page redrawn.
    if (knopf.isConnected) await zeige();
  };
  const knopf = aktionsknopf('Noch einmal prüfen', 'knopf', nochmal);
  seite(
    TITEL,
    [h('h1', { text: TITEL }), absatz(text), knopfreihe(knopf)],
    leiste(verweis('Zurück', '#/auswahl')),
  );
  // The next answer may bring what this one lacked, and nobody should have to ask for it.
  notrufNeuSetzen(() => {
    // Unlike the button, this waits for data: an answer that still brings none leaves the page as
    // it is.
    if (knopf.isConnected && notrufLagen.get(kennung)?.daten) zeige();
  });
}
