/*
 * Shows what an import would do with each row, and creates the vehicles when the user confirms.
 * The counts and rows arrive already classified; here they become a summary, a table and a button.
 * Confirming sends the same choices to the data layer, and the outcome replaces the preview with a
 * report. If the user has left the step meanwhile, a short message tells of the success instead.
 */
import { befund } from '../../../aktivitaeten/seiten/pruefung/befunde.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  type Chipzustand,
  chip,
  fehlerzeile,
  hilfe,
  knopfreihe,
} from '../../../kern/seiten/bloecke.ts';
import { gefuellte } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Importergebnis } from '../../daten/tabellen.ts';
import type { Importzeile, Zeilenstatus } from '../../regeln/import/einordnen.ts';
import type { Importbild } from '../../regeln/import/vorschau.ts';
import type { Importangaben } from '../../regeln/import/wahl.ts';
import { ausloeser, ergebnisblock, fehlerMelden, nichtGeklappt } from '../bausteine.ts';
import type { Schrittfolge } from '../schrittfolge.ts';
import { wahlMerken } from './angefangen.ts';

/** The most rows that the preview shows. */
export const MAX_ZEIGEN = 200;

/**
 * The record is keyed by the status type, so a new status won't compile until it has a text and a
 * colour here. The summary takes its colours from the same entries as the table, which keeps the
 * two in step.
 */
export const IMPORT_STATUS: Readonly<
  Record<Zeilenstatus, { readonly text: string; readonly zustand: Chipzustand }>
> = {
  neu: { text: 'Neu', zustand: 'gut' },
  vorhanden: { text: 'Gibt es schon', zustand: 'warnung' },
  doppelt: { text: 'Doppelt in der Tabelle', zustand: 'warnung' },
  fehler: { text: 'Fehler', zustand: 'gefahr' },
};

/** The last step before vehicles are created: what becomes of each row. */
export function vorschauZeigen(
  schritte: Schrittfolge,
  angaben: Importangaben,
  { zeilen, zaehlung, nichtVerwendet }: Importbild,
  zurueck: () => void,
): void {
  const fehler = fehlerzeile();
  // The button names the number of new vehicles, not of rows: with 5 rows of which 2 already
  // exist, it offers 3. At 0 it is locked.
  const knopf = aktionsknopf(`${fahrzeuge(zaehlung.neu)} übernehmen`, 'knopf', einspielen);
  knopf.disabled = zaehlung.neu === 0;
  schritte.zeigen(
    h('h2', { tabindex: -1, text: 'Vorschau' }),
    zusammenfassung(zaehlung),
    nichtVerwendet.length > 0 &&
      hilfe(`Nicht übernommen, weil es zur Fahrzeugart nicht passt: ${nichtVerwendet.join(', ')}.`),
    zeilentabelle(zeilen.slice(0, MAX_ZEIGEN)),
    zeilen.length > MAX_ZEIGEN &&
      hilfe(`Gezeigt werden die ersten ${MAX_ZEIGEN} Zeilen. Übernommen werden alle neuen.`),
    ausloeser(
      fehler,
      knopf,
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: 'Zurück zur Zuordnung',
        onclick: zurueck,
      }),
    ),
  );

  // Sends `angaben`, not the rows on display, so the limit of the table doesn't limit the import:
  // with 350 new rows 200 are shown and 350 are taken over.
  async function einspielen(): Promise<void> {
    fehler.textContent = '';
    try {
      const ergebnis = await daten().importFahrzeuge(angaben);
      // The choice is forgotten as soon as the import has succeeded, even if the user is on
      // another page by then. Otherwise coming back would offer the same table again. After a
      // failure it is kept for another try.
      if (ergebnis.ok) wahlMerken(null);
      if (!ergebnis.ok) fehlerMelden(fehler, ergebnis.fehler);
      else if (fehler.isConnected) ergebnisZeigen(schritte, ergebnis);
      else kurzMeldung(`${fahrzeuge(ergebnis.anzahl)} übernommen`);
    } catch (ursache) {
      fehlerMelden(fehler, nichtGeklappt(ursache));
    }
  }
}

/**
 * The sentence on new vehicles is there even at 0, so that the summary is never empty. The other
 * three appear only above 0: with 2 new, 1 existing and no other counts there are two sentences.
 */
function zusammenfassung({ neu, vorhanden, doppelt, fehler }: Importbild['zaehlung']): HTMLElement {
  const saetze: [Zeilenstatus, string | false][] = [
    [
      'neu',
      neu === 1 ? '1 neues Fahrzeug wird übernommen.' : `${neu} neue Fahrzeuge werden übernommen.`,
    ],
    [
      'vorhanden',
      vorhanden > 0 &&
        `${vorhanden} gibt es schon (gleiches Kennzeichen, gleiche Nummer oder gleiche Bezeichnung). Sie werden übersprungen und nicht verändert.`,
    ],
    [
      'doppelt',
      doppelt > 0 &&
        `${pluralisiert(doppelt, 'Zeile steht', 'Zeilen stehen')} in der Tabelle doppelt. Nur die erste wird übernommen.`,
    ],
    [
      'fehler',
      fehler > 0 &&
        `${pluralisiert(fehler, 'Zeile hat', 'Zeilen haben')} einen Fehler und werden nicht übernommen. Berichtige sie in der Tabelle und übernimm sie später noch einmal.`,
    ],
  ];
  // A `false` in place of a sentence passes through the `&&`, so no finding is built for it.
  return h(
    'div',
    { class: 'importbilanz' },
    saetze.map(([status, satz]) => satz && befund(IMPORT_STATUS[status].zustand, satz)),
  );
}

function zeilentabelle(zeilen: readonly Importzeile[]): HTMLElement {
  return h(
    'table',
    { class: 'importzeilen' },
    h(
      'thead',
      null,
      h(
        'tr',
        null,
        ['Nr.', 'Ergebnis', 'Fahrzeug'].map((text) => h('th', { scope: 'col', text })),
      ),
    ),
    h('tbody', null, zeilen.map(tabellenzeile)),
  );
}

/**
 * A row with errors may lack a name or a kind: the name is then replaced by a dash and the line
 * with the kind is left out. The errors are listed in the same cell, so they stand beside the
 * vehicle they belong to.
 */
function tabellenzeile(zeile: Importzeile): HTMLElement {
  const { nr, status, bezeichnung, artName, kennung, fehlerListe } = zeile;
  const { text, zustand } = IMPORT_STATUS[status];
  return h(
    'tr',
    null,
    h('td', { text: nr }),
    h('td', null, chip(text, zustand)),
    h(
      'td',
      null,
      h('strong', { text: bezeichnung || '–' }),
      artName && hilfe(aufgezaehlt([artName, kennung])),
      wertezeile(zeile),
      fehlerListe.length > 0 &&
        h(
          'ul',
          { class: 'fehler' },
          fehlerListe.map((meldung) => h('li', { text: meldung })),
        ),
    ),
  );
}

/** The values as they will be stored, so that a wrong unit or column is seen in time. */
function wertezeile({ artId, werte }: Importzeile): Kind {
  // The name is taken out because the row already shows it in bold. A row without a kind or
  // without values falls back to empty ones, and the line is dropped if no filled field remains.
  const felder = Fahrzeugarten.felder(artId ?? '').filter(({ key }) => key !== 'bezeichnung');
  const angaben = gefuellte(felder, werte ?? {}).map(({ label, text }) => `${label}: ${text}`);
  return angaben.length > 0 && hilfe(angaben.join(' · '));
}

/**
 * The counts come from the import itself and not from the preview, so the report tells what was
 * really stored. A count of 0 adds no part to the list: 2 existing and 1 faulty row give two
 * parts, and duplicates go unmentioned.
 */
function ergebnisZeigen(schritte: Schrittfolge, ergebnis: Importergebnis): void {
  const { anzahl, vorhanden, doppelt, fehler } = ergebnis;
  const uebersprungen = aufgezaehlt([
    vorhanden > 0 && `${vorhanden} schon vorhanden`,
    doppelt > 0 && `${doppelt} doppelt in der Tabelle`,
    fehler > 0 && `${fehler} mit Fehler`,
  ]);
  const bericht = ergebnisblock(
    `${fahrzeuge(anzahl)} übernommen`,
    uebersprungen && absatz(`Übersprungen: ${uebersprungen}.`),
    absatz(
      'Die Fahrzeuge stehen jetzt in deiner Fahrzeugliste. Weitere Angaben, Komponenten und Fristen trägst du dort nach.',
    ),
    hilfe('Mache am besten jetzt eine Sicherung, damit die Daten nicht verloren gehen.'),
    knopfreihe(
      verweis('Zu meinen Fahrzeugen', '#/fahrzeuge', 'knopf'),
      verweis('Sicherung erstellen', '#/einstellungen/sichern'),
    ),
  );
  schritte.zeigen(bericht);
}

/**
 * Shared by the button, the short message and the report heading, so all three word the number
 * alike: 1 gives "1 Fahrzeug", 0 gives "0 Fahrzeuge".
 */
function fahrzeuge(n: number): string {
  return pluralisiert(n, 'Fahrzeug', 'Fahrzeuge');
}
