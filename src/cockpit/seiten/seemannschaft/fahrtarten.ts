/*
 * Shows how a trip divides into kinds of travel such as engine and sail: one line for the cockpit,
 * and a block with sums and sections. Both draw on the same `Fahrtverlauf`, which is computed
 * elsewhere and only laid out here. In the block each section can be given another kind by hand;
 * that choice is stored and the page is then built again from the new data.
 */
import { labelVon } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, eintraege, hilfe, klappe, zeile } from '../../../kern/seiten/bloecke.ts';
import { nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { ortszeit } from '../../../logbuch/regeln/logbuch/herkunft.ts';
import type { Fahrtverlauf } from '../../regeln/seemann/fahrtverlauf.ts';
import { FAHRTARTEN } from '../../regeln/seemann/index.ts';
import { cockpitZeile } from '../zeile.ts';

type Abschnitt = Fahrtverlauf['abschnitte'][number];

/**
 * Only a kind that is still going on gets a line; without a trip record, or once nothing runs,
 * there is none.
 */
export function fahrtartZeile(fahrt: Fahrtverlauf | null): HTMLElement | null {
  return fahrt?.laufend ? cockpitZeile('Fahrtart', labelVon(FAHRTARTEN, fahrt.laufend)) : null;
}

/**
 * The sums of a trip under sail and under engine, and its sections. Where the logbook shows one day, those of
 * the others don't stand in the way to it.
 */
export function fahrtartenBlock(
  id: string,
  fahrt: Fahrtverlauf | null,
  storniert: boolean,
  tag?: string,
): HTMLElement | null {
  if (!fahrt?.abschnitte.length) return null;
  const { abschnitte, summen, marken = [] } = fahrt;
  const zeilen = abschnitte.map((abschnitt) => {
    const [beginn, ende] = [ortszeit(abschnitt.von, marken), ortszeit(abschnitt.bis, marken)];
    // The first ten characters are the local date, and dates in this form compare correctly as
    // text. A section counts as elsewhere only if it lies wholly before or after the day: one from
    // 23:00 on the 2nd to 01:00 on the 3rd stays in view on both days. Without `tag` none is
    // elsewhere.
    const anderswann = !!tag && (beginn.slice(0, 10) > tag || ende.slice(0, 10) < tag);
    const inhalt = zeile({
      titel: spanneText(beginn, ende),
      angaben: [abschnittText(abschnitt)],
      rechts: !storniert && artWahl(id, abschnitt),
    });
    return { anderswann, inhalt };
  });
  const liste = (teil: typeof zeilen) => eintraege(teil.map(({ inhalt }) => inhalt));
  const andere = zeilen.filter(({ anderswann }) => anderswann);
  // Time decides, not distance: a kind that lasted a while without covering any miles is still
  // listed.
  const strecken = FAHRTARTEN.filter(({ wert }) => summen[wert].ms > 0).map(
    ({ wert, label }) => `${label} ${Hilfen.zahlMit(summen[wert].sm, 'sm')}`,
  );
  const [motor, segel] = [summen.motorStunden, summen.segelStunden].map(Hilfen.zahl);
  return h(
    'section',
    { class: 'fahrtarten', 'aria-label': 'Fahrtarten' },
    h('h3', { text: 'Fahrtarten' }),
    absatz(h('strong', { text: strecken.join(' · ') })),
    absatz(`Unter Motor ${motor} h, unter Segel ${segel} h (Motorsegeln zählt bei beiden).`),
    liste(zeilen.filter(({ anderswann }) => !anderswann)),
    andere.length > 0 && klappe(`Andere Tage (${andere.length})`, liste(andere)),
    hilfe(
      'Aus „Segel setzen/bergen“, Motor Start/Stopp und Ablegen/Anlegen/Anker. Die Strecke kommt aus dem aufgezeichneten GPS-Weg.',
    ),
  );
}

/**
 * The end repeats its date only when it falls on another day than the beginning; otherwise the
 * text from the twelfth character on, the time, is enough.
 */
function spanneText(beginn: string, ende: string): string {
  const gleicherTag = beginn.slice(0, 10) === ende.slice(0, 10);
  const bisText = gleicherTag ? ende.slice(11) : Hilfen.zeitpunkt(ende);
  return `${Hilfen.zeitpunkt(beginn)} Uhr bis ${bisText} Uhr`;
}

function abschnittText({ art, sm, geaendert }: Abschnitt): string {
  const text = `${labelVon(FAHRTARTEN, art)}, ${Hilfen.zahlMit(sm, 'sm')}`;
  return geaendert ? `${text} (von Hand geändert)` : text;
}

/**
 * The section is addressed by its stored `von` and `bis`, not by the local times on display. The
 * way back to the automatic kind is offered only where a section has been changed by hand.
 */
function artWahl(id: string, { von, bis, art, geaendert }: Abschnitt): HTMLElement {
  const aendern = async () => {
    // Set before the write, so that the rebuild shows the logbook again and `cockpitNeuZeichnen`,
    // which leaves this tab alone, does not build over it meanwhile.
    reiterWahl.set(id, 'logbuch');
    const ergebnis = await daten().fahrtartAendern(id, von, bis, wahl.value);
    const text = ergebnis.ok ? 'Fahrtart geändert.' : Object.values(ergebnis.fehler).join(' ');
    // If the select has left the page during the write, only a short message appears. Building
    // anew would disturb whatever stands there now. Otherwise the rebuild follows a refusal too,
    // so the select shows the stored kind again.
    if (!wahl.isConnected) return kurzMeldung(text);
    melden(text, { gelungen: ergebnis.ok });
    await zeigeAnOrt();
  };
  const wahl: HTMLSelectElement = h(
    'select',
    { 'aria-label': 'Fahrtart ändern', onchange: () => nurEinmal(wahl, aendern) },
    FAHRTARTEN.map(({ wert, label }) =>
      h('option', { value: wert, selected: wert === art }, label),
    ),
    geaendert && h('option', { value: '' }, 'Wieder automatisch'),
  );
  return h('span', { class: 'feld' }, wahl);
}
