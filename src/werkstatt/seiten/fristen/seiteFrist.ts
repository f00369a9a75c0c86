/*
 * Shows one deadline: its state, its rule, when it was last done, all completions and its history.
 * Everything is drawn from the single object that fristLaden returns, so the parts of the page
 * agree with each other. The delicate part is the readings: the deadline may have changed its
 * counter, and old readings must keep the unit they were taken in.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import {
  absatz,
  block,
  hilfe,
  klappe,
  knopfreihe,
  kopfkarte,
} from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { besitzerAdresse } from '../../../zaehler/seiten/adressen.ts';
import type { Durchfuehrung } from '../../regeln/frist/frist.ts';
import { type FristGeladen, zaehlerDamals } from '../../regeln/frist/status.ts';
import { fristZeilen, regelText, vorwarnungText } from '../../regeln/frist/texte.ts';
import { zaehlerIn } from '../../regeln/frist/zaehler.ts';
import * as Fristen from '../../regeln/fristen.ts';
import { mitStatus, statusChip } from '../bausteine.ts';
import { bezugKrumen, bezugName } from '../bezug.ts';
import { fristAdresse } from './bereich.ts';

export async function seiteFrist(id: string): Promise<void> {
  const geladen = await daten().fristLaden(id);
  if (!geladen) return nichtGefunden('Frist nicht gefunden');
  const name = geladen.aktuell.werte.bezeichnung;
  seite(
    name,
    [
      bezugKrumen(geladen, [name]),
      kopf(geladen),
      regel(geladen),
      block('Zuletzt erledigt', absatz(zuletztText(geladen))),
      knopfreihe(verweis('Angaben ändern', `${fristAdresse(id)}/aendern`)),
      erledigungen(geladen),
      verlaufBlock(geladen.verlauf),
    ],
    leiste(
      verweis('Zurück', besitzerAdresse(geladen)),
      verweis('Erledigt eintragen', `${fristAdresse(id)}/erledigt`, 'knopf'),
    ),
  );
}

function kopf(geladen: FristGeladen): HTMLElement {
  const { aktuell, status, zaehler } = geladen;
  // A category without a label falls back to the plain word, so the head does not start with an
  // empty space.
  const art = Fristen.labelVon(Fristen.KATEGORIEN, aktuell.werte.kategorie) ?? 'Frist';
  return kopfkarte(
    `${art} an: ${bezugName(geladen)}`,
    aktuell.werte.bezeichnung,
    statusChip(Fristen.STATUS_TEXT[status.status], status.status),
    fristZeilen(status, zaehler?.einheit).map((zeile) =>
      mitStatus(h('p', { class: 'statuszeile', text: zeile.text }), zeile.status),
    ),
  );
}

/**
 * The counter goes in because the limits are bare numbers that need its unit; for a deadline by
 * time only it is empty.
 */
function regel({ aktuell: { werte }, zaehler }: FristGeladen): HTMLElement {
  return block(
    'Regel',
    fakten([
      { label: 'Fällig', text: regelText(werte, zaehler) },
      { label: 'Wirkung', text: Fristen.labelVon(Fristen.WIRKUNGEN, werte.wirkung) },
      { label: 'Vorwarnung', text: vorwarnungText(werte, zaehler?.einheit) },
    ]),
  );
}

function zuletztText({ letzte, zaehler, durchfuehrungen }: FristGeladen): string {
  if (!letzte) return 'Noch nichts eingetragen.';
  // The reading as it was taken, also from a counter that has been replaced since.
  const abgelesen = letzte.zaehlerstand === null ? letzte : (durchfuehrungen[0] ?? letzte);
  // With a counter, date and reading both come from abgelesen. Without one only the date of letzte
  // is shown, even if a reading was stored back then.
  const wann = zaehler ? wannUndBei(abgelesen, zaehler.einheit) : Hilfen.datum(letzte.datum);
  // The starting value given on creation is kept like a completion, so it is marked, or it would
  // read as work that was done.
  return letzte.art === 'ausgangswert' ? `${wann} (Ausgangswert bei Anlage der Frist)` : wann;
}

function erledigungen({
  durchfuehrungen,
  verlauf,
  zaehler,
  zaehlerListe,
}: FristGeladen): HTMLElement {
  // reverse() works in place, but here on the new array that map made. The history block draws
  // from the same verlauf afterwards and must find its order unchanged.
  const eintraege = verlauf.map(({ eintrag }) => eintrag).reverse();
  // Hours stay hours when the deadline has moved to a counter of kilometres since.
  const einheit = (d: Durchfuehrung) =>
    zaehler ? (zaehlerIn(zaehlerListe, zaehlerDamals(d, eintraege)) ?? zaehler).einheit : null;
  // The first entry is marked as the current one, so the list has to arrive with the newest first.
  // zuletztText relies on the same order when it takes durchfuehrungen[0]. Each row asks for its
  // own unit, since neighbouring completions may come from different counters.
  const zeilen = durchfuehrungen.map((d, i) =>
    h(
      'li',
      { class: i === 0 && 'aktuell' },
      h('p', { class: 'wann', text: wannUndBei(d, einheit(d)) }),
      d.nichtAngenommen && hilfe('Beim Besitzer nicht übernommen. Das zählt hier nicht.'),
      d.gast && hilfe(`eingetragen von ${d.gast.name}`),
      d.notiz && absatz(d.notiz),
    ),
  );
  const liste = klappe(`Erledigungen (${durchfuehrungen.length})`, h('ol', null, zeilen));
  liste.classList.add('verlauf');
  return liste;
}

/**
 * The type is checked instead of the value, so a reading of 0 is still shown as 'bei 0'. A
 * completion without a reading yields false there, and the date stands alone.
 */
function wannUndBei({ datum, zaehlerstand }: Durchfuehrung, einheit: string | null): string {
  const bei = typeof zaehlerstand === 'number' && `bei ${Hilfen.zahlMit(zaehlerstand, einheit)}`;
  return aufgezaehlt([Hilfen.datum(datum), bei]);
}
