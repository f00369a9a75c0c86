// The switch of an engine or a consumer, as the cockpit and the engines page share it.
import { type Absage, type Ergebnis, NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { geheZu, nurEinmal } from '../../kern/seiten/formular/index.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import { h } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { istNurLesen } from '../../kern/seiten/nurLesen.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../kern/seiten/zustand.ts';
import type { Schaltoptionen } from '../daten/schalten.ts';
import type { Gestartet, Gestoppt } from '../regeln/lauf.ts';
import * as Motoren from '../regeln/motoren/index.ts';
import type { Schaltereintrag } from '../regeln/schaltereintrag.ts';
import { versorgungText } from '../regeln/versorgungswahl.ts';

/** A tap is taken once, until what `beiTipp` does is done. */
export function motorKnopf(
  eintrag: Schaltereintrag,
  klasse: string,
  beiTipp: () => Promise<unknown>,
  uhr: (instant: string) => string = lokaleDatumZeit,
): HTMLButtonElement {
  const { name, aktion, zustand } = Motoren.schalter(eintrag);
  const gesprochen = eintrag.laeuft ? 'läuft, tippen zum Stoppen' : 'aus, tippen zum Starten';
  const seit = eintrag.seit ? ` · seit ${uhr(eintrag.seit).slice(-5)}` : '';
  const knopf: HTMLButtonElement = h(
    'button',
    {
      type: 'button',
      class: `motorknopf ${zustand} ${klasse}`.trim(),
      // What still runs can be stopped.
      hidden: istNurLesen() && !eintrag.laeuft,
      // Begins with the words that it shows, by which it is called by voice.
      'aria-label': `${name} ${aktion}${seit} – ${eintrag.name}: ${gesprochen}`,
      onclick: () => nurEinmal(knopf, beiTipp),
    },
    h('strong', { text: name }),
    ' ',
    h('span', null, aktion, seit),
  );
  return knopf;
}

/** Gets the confirmation as soon as the run is safe; the page built anew tells it too. */
type Vorab = (satz: string) => void;

/** Does what the switch said when it was drawn, so a stale one never does the opposite. */
export function motorSchalten(
  { komponenteId: id, laeuft }: Schaltereintrag,
  aktivitaetId?: string | null,
  vorab?: Vorab,
): Promise<void> {
  const zeile = logbuchzeile(aktivitaetId);
  return laeuft
    ? schalten((dann) => daten().motorStopp(id, zeile, dann), stoppMeldung, 'gestoppt', vorab)
    : schalten((dann) => daten().motorStart(id, zeile, dann), startMeldung, 'gestartet', vorab);
}

export function verbraucherSchalten(
  { komponenteId: id, laeuft, versorgungWahl }: Schaltereintrag,
  aktivitaetId?: string | null,
  vorab?: Vorab,
): Promise<void> {
  if (!laeuft && versorgungWahl) {
    return geheZu(`#/verbraucher/${enc(id)}/einschalten?zurueck=${enc(location.hash)}`);
  }
  const zeile = logbuchzeile(aktivitaetId);
  return laeuft
    ? schalten(
        (dann) => daten().verbraucherStopp(id, zeile, dann),
        stoppMeldung,
        'ausgeschaltet',
        vorab,
      )
    : schalten(
        (dann) => daten().verbraucherStart(id, zeile, dann),
        startMeldung,
        'eingeschaltet',
        vorab,
      );
}

/** The options with which a switch gets its line in the logbook of an activity. */
export function logbuchzeile(aktivitaetId?: string | null): Schaltoptionen {
  return aktivitaetId ? { aktivitaetId, position: frischePosition() } : {};
}

export function startMeldung(lauf: Gestartet, wort: string): string {
  const womit = versorgungText(lauf.versorgung, lauf.stromQuelle);
  return `${lauf.name} ${wort}${womit ? ` mit ${womit}` : ''}, ${Motoren.ortszeit(lauf.start)} Uhr.`;
}

export function stoppMeldung(lauf: Gestoppt, wort: string): string {
  const saetze = [
    `${lauf.name} ${wort}. Lief ${laufdauer(lauf.stunden)}, Stand ${Hilfen.zahlMit(lauf.stand, 'h')}.`,
    lauf.startInZukunft && OHNE_LAENGE,
    lauf.ohneStartstand && 'Es fehlt noch ein Startstand, der Zähler zählt ab 0.',
  ];
  return saetze.filter(Boolean).join(' ');
}

export const OHNE_LAENGE =
  'Der Start lag in der Zukunft, darum hat der Lauf keine Länge. Trage den Zählerstand von Hand ein, wenn er nicht stimmt.';

export function laufdauer(stunden: number | null): string {
  return Motoren.stundenText(stunden) || 'unter einer Minute';
}

export function absageText({ fehler }: Absage): string {
  return fehler['allgemein'] ?? fehler['zeit'] ?? NICHT_GEKLAPPT;
}

/** Whoever left the page while the switch was working keeps what he has typed on the next one. */
async function schalten<E>(
  schaltung: (gesichert: (lauf: E) => void) => Promise<Ergebnis<E>>,
  meldung: (lauf: E, wort: string) => string,
  wort: string,
  vorab?: Vorab,
): Promise<void> {
  const adresse = location.hash;
  const ergebnis = await schaltung((lauf) => vorab?.(meldung(lauf, wort)));
  const satz = ergebnis.ok ? meldung(ergebnis, wort) : absageText(ergebnis);
  if (location.hash !== adresse) return kurzMeldung(satz);
  melden(satz, { gelungen: ergebnis.ok });
  await zeige();
}
