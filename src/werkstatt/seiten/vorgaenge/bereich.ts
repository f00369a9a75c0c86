/*
 * Draws cases as rows and as the workshop section on the page of a vehicle or component, and knows
 * their addresses. The chip decides the status, and the row takes it over, so text and status of a
 * case have one source. The section lists open cases and merely counts the finished ones in the
 * link to the full list.
 */
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { block, eintraege, hilfe, knopfreihe, zeile } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Faelligkeit } from '../../regeln/fristen.ts';
import { istOffen } from '../../regeln/vorgang/einsatz.ts';
import type { VorgangEintrag } from '../../regeln/vorgang/liste.ts';
import type { Vorgangswerte } from '../../regeln/vorgang/vorgang.ts';
import * as Werkstatt from '../../regeln/werkstatt.ts';
import { mitStatus, statusChip } from '../bausteine.ts';

/**
 * The keys are the levels that Werkstatt.einsatz can return besides 'ok'; vorgangChip looks them
 * up directly, so a new level needs an entry here. The status decides how the chip is marked.
 */
export const VG_EINSTUFUNG = {
  nicht: { text: 'Nicht einsatzfähig', status: 'ueberfaellig' },
  bedingt: { text: 'Nur bedingt einsatzfähig', status: 'bald' },
} as const;

export function vorgangAdresse(id: string): string {
  return `#/vorgang/${enc(id)}`;
}

export function werkstattAdresse(fahrzeugId: string): string {
  return fahrzeugAdresse(fahrzeugId, 'werkstatt');
}

/**
 * The order matters: finished comes first, so a case that once blocked the vehicle no longer shows
 * that. Then comes the effect on its use, and the kind of case is named only when there is no such
 * effect.
 */
export function vorgangChip(werte: Vorgangswerte): { text: string; status: Faelligkeit } {
  if (werte.status === 'erledigt') return { text: 'Erledigt', status: 'ok' };
  // einsatz rates a list of cases; with a list of one it gives the level of this case alone.
  const stufe = Werkstatt.einsatz([werte]);
  if (stufe !== 'ok') return VG_EINSTUFUNG[stufe];
  return { text: werte.art === 'arbeit' ? 'Arbeit offen' : 'Störung offen', status: 'unbekannt' };
}

/** The open cases, on the page of a vehicle or of a component. */
export function werkstattBereich(
  liste: readonly VorgangEintrag[],
  neuHash: string,
  alleHash: string | null = null,
  mitBesitzer = false,
): HTMLElement {
  const offene = liste.filter(({ aktuell }) => istOffen(aktuell.werte));
  // With five cases, two of them open, this is 3, and the link reads "Alle Vorgänge (davon 3
  // erledigt)".
  const erledigte = liste.length - offene.length;
  const alle = erledigte > 0 ? `Alle Vorgänge (davon ${erledigte} erledigt)` : 'Alle Vorgänge';
  // With no open case the hint depends on whether there were earlier ones. The link to the full
  // list needs an address and at least one case. neuHash is the page's own address, to which the
  // paths of the two forms are added.
  return block(
    'Werkstatt',
    eintraege(offene.map((eintrag) => vorgangZeile(eintrag, mitBesitzer))) ??
      hilfe(
        erledigte > 0
          ? 'Nichts offen.'
          : 'Noch kein Vorgang. Hier meldest du Störungen und planst Arbeiten.',
      ),
    alleHash &&
      liste.length > 0 &&
      h('p', { class: 'nebenweg' }, h('a', { href: alleHash, text: alle })),
    knopfreihe(
      verweis('Störung melden', `${neuHash}/stoerung/neu`),
      verweis('Arbeit planen', `${neuHash}/arbeit/neu`),
    ),
  );
}

/**
 * mitBesitzer adds which component the case belongs to. That helps on the vehicle's page, where
 * cases from several components meet.
 */
export function vorgangZeile(
  { vorgang, aktuell, besitzer }: VorgangEintrag,
  mitBesitzer = false,
): HTMLElement {
  const { text, status } = vorgangChip(aktuell.werte);
  const element = zeile({
    href: vorgangAdresse(vorgang.id),
    titel: aktuell.werte.bezeichnung,
    angaben: [
      kurzinfo(aktuell.werte),
      mitBesitzer && besitzer && `an: ${besitzer}`,
      vorgang.gast && `gemeldet von ${vorgang.gast.name}`,
    ],
    rechts: statusChip(text, status),
  });
  // The row gets the same status as its chip, so the two cannot disagree.
  return mitStatus(element, status);
}

function kurzinfo(werte: Vorgangswerte): string {
  const offen = istOffen(werte);
  // Chosen in advance, but used only if the case is open and has a date for the repair.
  const bis = Werkstatt.ueberfaellig(werte, daten().heute()) ? 'überfällig seit' : 'bis';
  // An open case shows when it was reported, a finished one when it was done. With today at
  // 20.02.2026 and a repair date of 19.02.2026, an open case ends in "überfällig seit 19.02.2026".
  return aufgezaehlt([
    Werkstatt.labelVon(Werkstatt.ARTEN, werte.art),
    Werkstatt.labelVon(Werkstatt.AUSFUEHRUNGEN, werte.ausfuehrung),
    offen
      ? `seit ${Hilfen.datum(werte.gemeldetAm)}`
      : `erledigt am ${Hilfen.datum(werte.erledigtAm)}`,
    offen && werte.reparierenBis && `${bis} ${Hilfen.datum(werte.reparierenBis)}`,
  ]);
}
