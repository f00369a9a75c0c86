/*
 * Draws the block of deadlines for the pages of vehicles and components, and the short hint for
 * the list of vehicles. Colours, chips and the choice of the most pressing line all follow the
 * order that Fristen.rang gives the statuses. The callers decide which deadlines count and which
 * rest; nothing is loaded here.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import {
  block,
  eintraege,
  hilfe,
  klappe,
  knopfreihe,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import type { Fristenzahlen, Friststand } from '../../regeln/frist/status.ts';
import { fristZeilen } from '../../regeln/frist/texte.ts';
import * as Fristen from '../../regeln/fristen.ts';
import { mitStatus, statusChip } from '../bausteine.ts';

export function fristAdresse(id: string): string {
  return `#/frist/${enc(id)}`;
}

/** What the list of vehicles says about the deadlines of one; nothing while none presses. */
export function fristHinweis(zahlen?: Fristenzahlen | null): HTMLElement | null {
  const fristen = (n: number) => pluralisiert(n, 'Frist', 'Fristen');
  // Overdue hides what is merely due soon: with ueberfaellig 2 and bald 3 only the two overdue
  // ones are mentioned. A zero falls through to the next case.
  if (zahlen?.ueberfaellig)
    return statusChip(`${fristen(zahlen.ueberfaellig)} überfällig`, 'ueberfaellig');
  return zahlen?.bald ? statusChip(`${fristen(zahlen.bald)} bald fällig`, 'bald') : null;
}

export function fristenDraengen(fristen: readonly Friststand[]): boolean {
  // Everything ranked from 'bald' upwards presses, so a status added to the ranking above it
  // counts here too. An empty list does not press.
  return fristen.some(({ status }) => Fristen.rang(status.status) >= Fristen.rang('bald'));
}

type Besitzer = (stand: Friststand) => string | null;

/**
 * The page's own address comes in as neuHash and gets '/frist/neu' appended, so it must not end in
 * a slash. Without besitzerVon the rows name no owner.
 */
export function fristenBereich(
  fristen: readonly Friststand[],
  neuHash: string,
  besitzerVon?: Besitzer,
  ruhende: readonly Friststand[] = [],
): HTMLElement {
  return block(
    'Fristen',
    eintraege(fristen.map((stand) => fristZeile(stand, besitzerVon?.(stand)))) ??
      hilfe('Noch keine Frist. Zum Beispiel Ölwechsel, Feuerlöscher oder Hauptuntersuchung.'),
    ruhende.length > 0 && ruhendeFristen(ruhende, besitzerVon),
    knopfreihe(verweis('Frist hinzufügen', `${neuHash}/frist/neu`)),
  );
}

/** Whoever has replaced an engine looks for its deadlines here. */
function ruhendeFristen(fristen: readonly Friststand[], besitzerVon?: Besitzer): HTMLElement {
  const zeilen = fristen.map((stand) => {
    const besitzer = besitzerVon?.(stand);
    const titel = stand.aktuell.werte.bezeichnung;
    return zeile({
      href: fristAdresse(stand.frist.id),
      titel,
      angaben: [besitzer && `an: ${besitzer}`],
    });
  });
  return klappe(
    `Ruhende Fristen (${fristen.length})`,
    hilfe(
      'Ihr Teil ist ausgebaut oder ausgeblendet, darum zählen sie nicht mehr. Gelten sie auch für das neue Teil, lege sie dort neu an.',
    ),
    eintraege(zeilen),
  );
}

export function fristZeile(
  { frist, aktuell, zaehler, status }: Friststand,
  besitzer?: string | null,
): HTMLElement {
  // A deadline by time and by counter can have several lines, and the row has room for one: the
  // highest rank wins. With no lines dringendste is undefined, hence the optional access below.
  const [dringendste] = fristZeilen(status, zaehler?.einheit).sort(
    (a, b) => Fristen.rang(b.status) - Fristen.rang(a.status),
  );
  const element = zeile({
    href: fristAdresse(frist.id),
    titel: aktuell.werte.bezeichnung,
    angaben: [dringendste?.text, besitzer && `an: ${besitzer}`],
    rechts: statusChip(Fristen.STATUS_TEXT[status.status], status.status),
  });
  return mitStatus(element, status.status);
}
