/*
 * Draws the page of one kind of proof: a head card, the details that each such proof asks for, the
 * source and the history. `seiteNachweisart` loads the kind once and the helpers below turn its
 * values into blocks. Optional parts come out falsy when they do not apply.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import {
  absatz,
  block,
  hilfe,
  knopfreihe,
  kopfkarte,
  warnkarte,
} from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { NachweisartGeladen } from '../../regeln/nachweisart.ts';
import { besitzerLabel, felderFuer, hatAblauf, mitEinemEnde } from '../../regeln/nachweise.ts';
import {
  artAdresse,
  geprueftAmText,
  herkunftText,
  pruefwort,
  quelle,
  WEG_ARTEN,
} from './bausteine.ts';

export async function seiteNachweisart(id: string): Promise<void> {
  const art = await daten().nachweisartLaden(id);
  if (!art) return nichtGefunden('Art nicht gefunden');
  const { werte, verlauf } = art;
  const aendern = `${artAdresse(id)}/aendern`;
  // The source block is for kinds that came from a suggestion; one that the user entered has none.
  // The history needs at least two entries to appear.
  seite(
    nameVon(art),
    [
      krumen([...WEG_ARTEN, [nameVon(art)]]),
      kopf(art),
      angabenBlock(werte),
      werte['herkunft'] === 'vorschlag' && quellenBlock(werte),
      knopfreihe(verweis('Art ändern', aendern)),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(verweis('Zur Liste', '#/nachweisarten'), verweis('Art ändern', aendern, 'knopf')),
  );
}

function kopf(art: NachweisartGeladen): HTMLElement {
  const { werte } = art;
  const beschreibung = alsText(werte['beschreibung']);
  // The count is turned into text before the empty facts are filtered out. "0" is a non-empty
  // string, so a kind without proofs still shows its zero, whereas a missing country disappears.
  const angaben = [
    { label: 'Herkunft', text: herkunftText(werte) },
    { label: 'Ablaufdatum', text: hatAblauf(werte) ? 'ja' : 'nein' },
    { label: 'Land', text: alsText(werte['land']) },
    { label: 'Nachweise', text: String(art.anzahlNachweise) },
  ];
  return kopfkarte(
    `Art von Nachweis, ${besitzerLabel(werte['gehoertZu'])}`,
    nameVon(art),
    istAusgeblendet(art) &&
      warnkarte(
        'warnung',
        null,
        absatz(
          'Ausgeblendet: Für neue Nachweise nicht mehr auswählbar. Vorhandene Nachweise bleiben.',
        ),
      ),
    fakten(angaben.filter(({ text }) => text)),
    beschreibung && hilfe(beschreibung),
  );
}

function angabenBlock(werte: Werte): HTMLElement {
  // The page describes a kind and not a single proof, so there are no entered values to pass and
  // the second argument is empty. A field labelled "Geburtsdatum" with `papier` "3" reads
  // "Geburtsdatum (Papier: 3)".
  const zeilen = mitEinemEnde(felderFuer(werte), {}).map(({ label, papier }) =>
    h('li', null, label, papier && ` (Papier: ${papier})`),
  );
  return block('Angaben je Nachweis', h('ul', null, zeilen));
}

function quellenBlock(werte: Werte): HTMLElement {
  // `quelle` turns an empty text into null, which is what lets `??` bring in the fallback
  // sentence. The two parts of the hint form one sentence: `geprueftAmText` starts with its own
  // comma, or is empty when there is no date.
  return block(
    'Quelle',
    h(
      'p',
      { class: 'quelle' },
      quelle(werte['quelleTitel'], werte['quelleUrl']) ?? 'Noch keine geprüfte Quelle.',
    ),
    hilfe(pruefwort(werte), geprueftAmText(werte)),
  );
}
