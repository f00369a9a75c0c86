/*
 * Draws a field made of cost rows, each with a known kind, a new kind and an amount, and the sum
 * below them. Adding and removing are left to the caller through `hinzu` and `weg`. The inputs
 * have no handler here, so the sum covers the amounts passed in for this drawing, not what is
 * typed afterwards.
 */
import type { Feld } from '../../regeln/feld.ts';
import * as Hilfen from '../../regeln/hilfen/index.ts';
import { zahlAus } from '../../regeln/pruefung.ts';
import { ohneTausenderpunkte } from '../../regeln/zahl.ts';
import { h } from '../h.ts';
import { auswahlliste, kleinerKnopf, type Meldung, zeileneditor } from './bausteine.ts';

/** One cost as typed: a known kind or a new one, and the amount. */
export interface Kostenzeile {
  readonly kostenart?: string;
  readonly neueKostenart?: string;
  readonly betrag?: string;
}

export function kostenzeilenElement(
  feld: Feld,
  zeilen: readonly Kostenzeile[],
  fehler: Meldung,
  hinzu: () => void,
  weg: (index: number) => void,
): HTMLElement {
  return zeileneditor(feld, fehler, {
    klasse: 'zeilen-editor-kz kostenzeilen',
    zeilen: zeilen.map((zeile, index) => zeileElement(feld, zeile, index, weg)),
    darunter: summe(feld, zeilen),
    hinzuText: 'Zeile hinzufügen',
    hinzu,
  });
}

function zeileElement(
  feld: Feld,
  zeile: Kostenzeile,
  index: number,
  weg: (index: number) => void,
): HTMLElement {
  // Labels count from 1, while `weg` gets the index counted from 0.
  const nr = index + 1;
  return h(
    'div',
    { class: 'zeile-edit kz-edit' },
    auswahlliste(
      { class: 'kz-art', 'aria-label': `Art der Kosten ${nr}` },
      feld.optionen ?? [],
      zeile.kostenart ?? '',
      '– Art wählen –',
    ),
    h('input', {
      type: 'text',
      class: 'kz-neu',
      autocomplete: 'off',
      placeholder: 'oder neue Art, z. B. Kurtaxe',
      'aria-label': `Neue Art ${nr}`,
      value: zeile.neueKostenart,
    }),
    h('input', {
      type: 'text',
      class: 'kz-betrag',
      autocomplete: 'off',
      inputmode: 'decimal',
      placeholder: 'Betrag',
      'aria-label': `Betrag ${nr}`,
      value: zeile.betrag,
    }),
    kleinerKnopf('Entfernen', () => weg(index)),
  );
}

function summe(feld: Feld, zeilen: readonly Kostenzeile[]): HTMLElement | null {
  // Text that gives no number counts as 0 and drops out along with zero and negative amounts: `1
  // 234,50`, `0,5` and `viel` leave 1234.5 and 0.5.
  const betraege = zeilen
    .map((zeile) => zahlAus(String(ohneTausenderpunkte(zeile.betrag) ?? '')) ?? 0)
    .filter((betrag) => betrag > 0);
  if (betraege.length === 0) return null;
  const gesamt = Hilfen.euro(betraege.reduce((bisher, betrag) => bisher + betrag, 0));
  // Nothing is converted: 20 with the unit DKK reads `Summe: 20,00 € (in DKK)`.
  const waehrung = feld.einheit && feld.einheit !== '€' ? ` (in ${feld.einheit})` : '';
  return h('p', { class: 'hilfe summe', text: `Summe: ${gesamt}${waehrung}` });
}
