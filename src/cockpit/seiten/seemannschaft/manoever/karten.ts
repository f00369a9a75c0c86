/*
 * Turns the logbook events whose manoeuvre still runs into cards for the cockpit. Drawing has side
 * effects: it may resume a measurement, close one that is too old, or take up the search for a
 * person over board again. The measuring itself is done in lauf.ts, which holds one current
 * measurement for the window, and the buttons on the cards end a manoeuvre through it.
 */
import { aktivitaetAdresse } from '../../../../aktivitaeten/seiten/krumen.ts';
import { enc } from '../../../../kern/seiten/wegweiser.ts';
import { jetztMs } from '../../../../kern/seiten/zustand.ts';
import type { Ereigniszeile, ManoeverLauf } from '../../../../logbuch/regeln/zeilen.ts';
import { ENDE_NACH_MS } from '../../../regeln/segeln/index.ts';
import { abgesagt, type Bedienung } from '../../bedienung.ts';
import { fragekarte } from '../../karten/karte.ts';
import type { Cockpitdaten } from '../../laden.ts';
import {
  endeText,
  manoeverBeobachten,
  manoeverLauf,
  manoeverSchliessen,
  manoeverVonHand,
} from './lauf.ts';

/** A card for every manoeuvre that still runs. */
export function manoeverKarten(
  { id: aktivitaetId, ereignisse, mob: { fortsetzen } }: Cockpitdaten,
  b: Bedienung,
): HTMLElement[] {
  return ereignisse.flatMap((zeile) => {
    const lauf = zeile.manoeverLauf;
    if (!lauf) return [];
    if (lauf.mob) {
      // Neither awaited nor allowed to fail loudly, so the urgent card appears in any case.
      fortsetzen(aktivitaetId, zeile.id).catch(() => {});
      return mobKarte(zeile, mobAdresse(aktivitaetId, zeile.id), b);
    }
    const vonHand = lauf.art === 'hand';
    // The order of the test keeps manoeuvres ended by hand away from weiterMessen, and so from its
    // time limit.
    return vonHand || weiterMessen(aktivitaetId, zeile, lauf) ? laufKarte(zeile, vonHand, b) : [];
  });
}

/** The search for a person over board. */
export function mobAdresse(aktivitaetId: string, ereignisId: string): string {
  return aktivitaetAdresse(aktivitaetId, `cockpit/mob/${enc(ereignisId)}`);
}

/** After a restart a young measurement is taken up again, and an old one is closed. */
function weiterMessen(
  aktivitaetId: string,
  { id, artName }: Ereigniszeile,
  lauf: ManoeverLauf,
): boolean {
  const { art, startMs } = lauf;
  if (!art || startMs === null || jetztMs() - startMs > ENDE_NACH_MS) {
    // The write is not awaited; the card goes at once.
    manoeverSchliessen(id, { status: 'nicht erkannt' });
    return false;
  }
  // If another measurement is running, this event still gets its card but does not displace it.
  if (!manoeverLauf) {
    manoeverBeobachten(aktivitaetId, { ...lauf, id, name: artName, art, startMs }).catch(() => {});
  }
  return true;
}

function laufKarte(zeile: Ereigniszeile, vonHand: boolean, b: Bedienung): HTMLElement {
  // The status is fixed when the card is drawn; the inner function runs on the tap.
  const beenden = (status: 'erkannt' | 'abgebrochen') => async () => {
    const ergebnis = await manoeverVonHand(zeile, status);
    return ergebnis.ok ? { text: endeText(zeile.artName, status) } : abgesagt(ergebnis);
  };
  const karte = fragekarte(
    `${zeile.artName} läuft${seit(zeile)} …`,
    null,
    vonHand && b.taste('Fertig', 'taste', beenden('erkannt')),
    b.taste('Abbrechen', 'taste leise', beenden('abgebrochen')),
  );
  karte.setAttribute('role', 'status');
  return karte;
}

function mobKarte(zeile: Ereigniszeile, adresse: string, b: Bedienung): HTMLElement {
  const zurueck = b.wegKnopf(adresse, 'Richtung und Abstand zurück', 'taste gefahr');
  const karte = fragekarte(zeile.artName + seit(zeile), null, zurueck);
  karte.setAttribute('role', 'alert');
  karte.classList.add('dringend');
  return karte;
}

function seit({ zeit }: Ereigniszeile): string {
  return zeit ? ` seit ${zeit} Uhr` : '';
}
