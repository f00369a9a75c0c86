/*
 * Draws the page of one counter: its current reading, its owner, all its readings and its history.
 * The data is loaded once, and every block is built from that same object without asking the store
 * again. The readings are cut into portions, each of which carries a closed fold that draws the
 * next one when it is opened.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import {
  absatz,
  chip,
  hilfe,
  klappe,
  knopfreihe,
  kopfkarte,
  listenklasse,
} from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { wegZu } from '../../komponenten/seiten/krumen.ts';
import type { ZaehlerGeladen } from '../daten/zaehler.ts';
import * as Motoren from '../regeln/motoren/index.ts';
import type { Zaehlerstand } from '../regeln/staende.ts';
import { besitzerAdresse, zaehlerAdresse } from './adressen.ts';

/** An hour counter gets a reading with every stop; older ones are drawn only when asked for. */
const STAENDE_AUF_EINMAL = 100;

/**
 * An unknown id ends at the page for things not found. The history is shown only from its second
 * entry on.
 */
export async function seiteZaehler(id: string): Promise<void> {
  const geladen = await daten().zaehlerLaden(id);
  if (!geladen) return nichtGefunden('Zähler nicht gefunden');
  const { bezeichnung, verlauf } = geladen;
  seite(
    bezeichnung,
    [
      krumen([...wegZu(geladen), [bezeichnung]]),
      kopf(geladen),
      staendeBlock(geladen),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(
      verweis('Zurück', besitzerAdresse(geladen)),
      verweis('Neuen Stand eintragen', `${zaehlerAdresse(id)}/stand`, 'knopf'),
    ),
  );
}

function kopf(geladen: ZaehlerGeladen): HTMLElement {
  const { zaehler, bezeichnung, art, stand, einheit } = geladen;
  // A counter at a component is named after that component, any other after its vehicle.
  const besitzer = nameVon({ aktuell: geladen.komponenteAktuell ?? geladen.fahrzeugAktuell });
  return kopfkarte(
    `${art.label} an: ${besitzer}`,
    bezeichnung,
    h('p', {
      class: 'zaehlerstand',
      text: stand ? Hilfen.zahlMit(stand.wert, einheit) : 'Noch kein Stand',
    }),
    hilfe(
      stand
        ? `Stand vom ${Hilfen.datum(stand.datum)}, ${Motoren.quelleText(stand.quelle, true)}`
        : 'Trage den ersten Zählerstand ein. Dann rechnen die Fristen damit.',
    ),
    knopfreihe(verweis('Name ändern', `${zaehlerAdresse(zaehler.id)}/aendern`)),
  );
}

function staendeBlock(geladen: ZaehlerGeladen): HTMLElement {
  const { length } = geladen.staende;
  const liste = klappe(`Zählerstände (${length})`, length > 0 && staendeAb(0, geladen));
  // Without readings the fold stays closed.
  liste.open = length > 0;
  return h('section', { class: 'block' }, liste);
}

/**
 * With 102 readings the first call draws 0 to 99 and a fold; opening it calls this again with 100,
 * which draws the last two and no further fold.
 */
function staendeAb(erster: number, geladen: ZaehlerGeladen): HTMLElement[] {
  const { staende, einheit } = geladen;
  const ende = erster + STAENDE_AUF_EINMAL;
  // Compares objects, not values: the mark for the current reading appears only if geladen.stand
  // is the very object from the list.
  const zeilen = staende
    .slice(erster, ende)
    .map((s) => standZeile(s, einheit, s === geladen.stand));
  const liste = h('ol', { class: listenklasse('messreihe', zeilen.length) }, zeilen);
  // Exactly 100 readings therefore leave no empty fold behind.
  if (ende >= staende.length) return [liste];
  const aeltere = klappe('Ältere Zählerstände');
  // The fold gives way to its contents, so it cannot load the same portion twice.
  aeltere.addEventListener('toggle', () => aeltere.replaceWith(...staendeAb(ende, geladen)));
  return [liste, aeltere];
}

/**
 * The reason for a refusal may be missing; trimEnd then removes the space left after the sentence.
 */
function standZeile(stand: Zaehlerstand, einheit: string, aktuell: boolean): HTMLElement {
  return h(
    'li',
    null,
    absatz(
      h('strong', { text: Hilfen.zahlMit(stand.wert, einheit) }),
      `, ${Hilfen.datum(stand.datum)}`,
      aktuell && [' ', chip('aktuell')],
      stand.nichtAngenommen && [' ', chip('zählt nicht', 'warnung')],
    ),
    stand.nichtAngenommen &&
      hilfe(`Beim Besitzer nicht übernommen. ${stand.nichtWeil ?? ''}`.trimEnd()),
    stand.gast && hilfe(`eingetragen von ${stand.gast.name}`),
    [stand.notiz, stand.gast?.anmerkung].map((notiz) => notiz && hilfe(notiz)),
  );
}
