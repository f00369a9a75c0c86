// „Das hat die App getan“: shown once, at the address of the questions.
import { labelVon } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, block, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import * as Werkstatt from '../../../werkstatt/regeln/werkstatt.ts';
import * as Motoren from '../../../zaehler/regeln/motoren/index.ts';
import { laufdauer, OHNE_LAENGE } from '../../../zaehler/seiten/schalter.ts';
import * as Aktionen from '../../regeln/aktionen.ts';
import type { Ablaufergebnis } from '../../regeln/baukasten/ablauf.ts';

/**
 * Everything in here is fixed at the moment of saving, so the result page can be drawn after the
 * address has changed without working anything out again.
 */
export interface Getan {
  readonly ergebnis: Ablaufergebnis;
  readonly meldung: string;
  /** The block of the estimated arrival. */
  readonly eta: Kind;
  /** Hands the target to a navigation application. */
  readonly link: string | null;
}

/**
 * One slot for the whole module. Each new result replaces the one before it, and because it lives
 * only in memory, reloading the page loses it.
 */
let baukastenErgebnis: Getan | null = null;

/** Whether there is more to tell than the one message in the cockpit can. */
export function hatMehrZuZeigen(e: Ablaufergebnis): boolean {
  // A tank with empty lists counts as nothing to tell. One hint without any line is enough, and so
  // is a booking that had already been made.
  const zumTank = e.tank?.zeilen.length || e.tank?.hinweise.length || e.tankSchonGebucht;
  const zumLauf = e.lauf || e.laufSchonGebucht;
  return Boolean(e.ziel || e.zielOrt?.name || zumTank || zumLauf || e.vorgang || e.vorgangSchonDa);
}

/**
 * The navigation link is worked out here once, from the target and the browser's user agent. The
 * automatic opening and the link on the page therefore use the same address.
 */
export function ergebnisMerken(ergebnis: Ablaufergebnis, meldung: string, eta: Kind): void {
  baukastenErgebnis = {
    ergebnis,
    meldung,
    eta,
    link: Aktionen.naviLink(ergebnis.ziel, navigator.userAgent),
  };
}

/**
 * The slot is emptied before the id is compared. A second call gets null, and a result that
 * belongs to another event is dropped as well, so it cannot turn up later on the wrong page.
 */
export function ergebnisAbholen(ereignisId: string): Getan | null {
  const getan = baukastenErgebnis;
  baukastenErgebnis = null;
  return getan?.ergebnis.id === ereignisId ? getan : null;
}

export function ergebnisInhalt({ ergebnis, meldung, eta, link }: Getan): Kind {
  const { zielOrt, tank, vorgangId, kostenId } = ergebnis;
  // The list begins with a fixed sentence, then the summary message. The remaining parts spread in
  // as empty lists when they do not apply, so no blank item appears.
  const zeilen = [
    'Wo und Wann: gespeichert.',
    meldung,
    ...(zielOrt?.neu ? [`Neuer Ort „${zielOrt.name}“ angelegt.`] : []),
    ...(tank?.zeilen ?? []),
    ...vorgangZeilen(ergebnis),
    ...laufZeilen(ergebnis),
  ];
  // Hints from the tank stand before the arrival block, and notes on what had already been booked
  // stand after it. The links need their ids: without vorgangId or kostenId the matching one is
  // left out.
  return [
    block(
      'Das hat die App getan',
      h(
        'ul',
        null,
        zeilen.map((text) => h('li', { text })),
      ),
    ),
    hinweiskarte(tank?.hinweise ?? []),
    eta,
    hinweiskarte(schonGetan(ergebnis)),
    knopfreihe(
      vorgangId && verweis('Zum Vorgang in der Werkstatt', `#/vorgang/${enc(vorgangId)}`),
      kostenId && verweis('Zum Kostenposten', `#/kosten/${enc(kostenId)}`),
    ),
    link && navigation(link),
  ];
}

export function navigationOeffnen({ link }: Getan): void {
  if (!link) return;
  // An address that opens a map app replaces the current location, so no empty tab is left behind.
  // Other addresses go to a new tab that gets no handle on this page.
  if (Aktionen.oeffnetKartenApp(link)) location.assign(link);
  else window.open(link, '_blank', 'noopener,noreferrer');
}

function vorgangZeilen({ vorgang }: Ablaufergebnis): string[] {
  // Without a new fault there is no line at all. One that was already there is told by schonGetan
  // instead.
  if (!vorgang) return [];
  const einschraenkung = labelVon(Werkstatt.AUSWIRKUNGEN, vorgang.einschraenkung);
  return [
    `Störung in der Werkstatt angelegt. Einschränkung: ${einschraenkung}.`,
    ...(vorgang.frist ? [`Reparieren bis ${Hilfen.datum(vorgang.frist)}.`] : []),
  ];
}

function laufZeilen({ lauf }: Ablaufergebnis): string[] {
  if (!lauf) return [];
  // The presence of start tells a run that has just begun from one that has ended. This check has
  // to come first, because the lines below read hours and a meter reading that belong to the ended
  // run.
  if ('start' in lauf) return [`${lauf.name} läuft seit ${Motoren.ortszeit(lauf.start)} Uhr.`];
  // The addition goes behind the meter reading only when the run had no reading at its start,
  // because the figure then counts from 0.
  const abNull = lauf.ohneStartstand
    ? ' (der Zähler zählt ab 0, bis du den echten Stand einträgst)'
    : '';
  return [
    `${lauf.name} ist aus. Lauf: ${laufdauer(lauf.stunden)}.`,
    ...(lauf.startInZukunft ? [OHNE_LAENGE] : []),
    `Betriebsstunden jetzt: ${Hilfen.zahlMit(lauf.stand, 'h')}${abNull}.`,
  ];
}

function schonGetan({
  laufSchonGebucht,
  tankSchonGebucht,
  vorgangSchonDa,
}: Ablaufergebnis): string[] {
  // Each flag yields either its sentence or false, and the filter removes exactly false. A flag
  // that could be undefined or null would slip through as an entry.
  return [
    laufSchonGebucht &&
      'Das Ein oder Aus war schon verbucht. Der Lauf wurde nicht noch einmal gebucht.',
    tankSchonGebucht &&
      'Das Tanken war schon verbucht. Füllstand, Verbrauch und Reichweite wurden nicht noch einmal gerechnet.',
    vorgangSchonDa &&
      'Die Störung stand schon in der Werkstatt. Der Vorgang wurde nicht noch einmal angelegt.',
  ].filter((satz) => satz !== false);
}

/**
 * A real link for the case that the automatic opening shows nothing. The user's own tap opens the
 * same address in a new tab.
 */
function navigation(href: string): HTMLElement {
  const oeffnen = h('a', {
    class: 'knopf leise',
    href,
    target: '_blank',
    rel: 'noopener noreferrer',
    text: 'Navigation öffnen',
  });
  const satz =
    'Das Ziel steht beim Eintrag. Öffnet sich keine Navigations-App, tippe auf den Link.';
  return warnkarte('neutral', null, absatz(satz), knopfreihe(oeffnen));
}

/**
 * An empty list gives false instead of a card, so callers can pass their hints without checking
 * them first.
 */
function hinweiskarte(saetze: readonly string[]): Kind {
  return (
    saetze.length > 0 &&
    warnkarte(
      'neutral',
      null,
      saetze.map((satz) => absatz(satz)),
    )
  );
}
