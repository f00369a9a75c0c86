/*
 * Draws the step in which table columns are matched to fields and leads on to the preview. One
 * Importwahl value holds the whole state: the controls are built from it, and each handler hands a
 * changed copy to aendern, which stores it and draws again. The sheet, the header row and the
 * vehicle type come first, because the column fields below depend on them. Weiter turns the choice
 * into import data, asks for a preview and passes both on, with a way back to this step.
 */
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { meldungVon, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, fehlerzeile, hilfe } from '../../../kern/seiten/bloecke.ts';
import { auswahlFeld, feldElement, kaestchen } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { ART_ZIEL } from '../../regeln/austausch/index.ts';
import {
  beispiele,
  datenzeilen,
  type Importwahl,
  importangaben,
  istLeer,
  mitArt,
  neuGeraten,
  spaltentitel,
  zugeordnet,
} from '../../regeln/import/wahl.ts';
import { ausloeser } from '../bausteine.ts';
import type { Schrittfolge } from '../schrittfolge.ts';
import { wahlMerken } from './angefangen.ts';
import { vorschauZeigen } from './vorschau.ts';

/** The step in which each column of the table gets its field. */
export function zuordnungZeigen(
  schritte: Schrittfolge,
  anfang: Importwahl,
  andereDatei: () => void,
): void {
  let wahl = anfang;
  // Told here and again in aendern, so that the remembered choice is never behind the one on
  // screen.
  wahlMerken(wahl);
  const angaben = h('div', { class: 'formular' });
  const fehler = fehlerzeile();
  zeichnen();
  schritte.zeigen(
    angaben,
    ausloeser(
      fehler,
      aktionsknopf('Weiter zur Vorschau', 'knopf', weiter),
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: 'Andere Datei',
        onclick: andereDatei,
      }),
    ),
  );

  // Rebuilds the controls as a whole, since one change can alter others: the vehicle type, for
  // example, decides which target fields are offered. Replacing the elements drops the focus, so
  // the id of the focused one is kept and its successor is focused without scrolling. This needs
  // ids that stay the same from one drawing to the next.
  function zeichnen(): void {
    const fokus = document.activeElement?.id;
    angaben.replaceChildren(...tabellenwahl(wahl, aendern), ...spaltenwahl(wahl, aendern));
    if (fokus) document.getElementById(fokus)?.focus({ preventScroll: true });
  }

  function aendern(neue: Importwahl): void {
    wahl = neue;
    wahlMerken(wahl);
    // An error from an earlier attempt belongs to the choice before this change.
    fehler.textContent = '';
    zeichnen();
  }

  async function weiter(): Promise<void> {
    fehler.textContent = '';
    // What is created is what the preview showed, whatever is chosen while it comes.
    const angaben = importangaben(wahl);
    try {
      const vorschau = await daten().importVorschau(angaben);
      // A refusal is written into the error line. A preview that arrives after this step has left
      // the page is dropped, so it can't push aside what the user has opened since. The way back
      // starts from the current wahl, not from the data sent, so changes made while waiting are
      // kept.
      if (!vorschau.ok) fehler.textContent = vorschau.fehler;
      else if (fehler.isConnected) {
        vorschauZeigen(schritte, angaben, vorschau, () =>
          zuordnungZeigen(schritte, wahl, andereDatei),
        );
      }
    } catch (ursache) {
      fehler.textContent = meldungVon(ursache) || NICHT_GEKLAPPT;
    }
  }
}

/**
 * Takes a complete new choice, not a single change. Handlers build it from the wahl they were
 * drawn with, which is current because every change draws them again.
 */
type Aendern = (neue: Importwahl) => void;

/** Which rows there are, and of what kind their vehicles are. */
function tabellenwahl(wahl: Importwahl, aendern: Aendern): HTMLElement[] {
  const anzahl = datenzeilen(wahl).length;
  // Only exactly one row takes the singular; 0 rows are 'Zeilen' too.
  const zeilen = anzahl === 1 ? 'Zeile' : 'Zeilen';
  const kopf = kaestchen('Die erste Zeile enthält die Überschriften', wahl.hatKopf);
  // A fixed id lets zeichnen find the new checkbox and give it the focus back.
  kopf.eingabe.id = 'hat-kopf';
  kopf.eingabe.addEventListener('change', () =>
    aendern(neuGeraten({ ...wahl, hatKopf: kopf.eingabe.checked })),
  );
  return [
    absatz(h('strong', { text: anzahl }), ` ${zeilen} mit Daten in der Tabelle.`),
    ...(wahl.blaetter.length > 1 ? [blattwahl(wahl, aendern)] : []),
    kopf.zeile,
    feldElement(
      {
        key: 'artId',
        label: 'Fahrzeugart für alle Zeilen',
        typ: 'auswahl',
        optionen: Fahrzeugarten.alle().map(({ id, name }) => ({ wert: id, label: name })),
        leerText: '– steht in einer Spalte der Tabelle –',
        hilfe:
          'Sind in der Tabelle verschiedene Fahrzeugarten, wähle „steht in einer Spalte“ und ordne die Spalte „Fahrzeugart“ zu.',
      },
      wahl.artId,
      null,
      (ereignis) => aendern(mitArt(wahl, gewaehlt(ereignis))),
    ),
  ];
}

function blattwahl(wahl: Importwahl, aendern: Aendern): HTMLElement {
  // The position serves as the option value, so two sheets can't be confused whatever their names.
  // The third sheet has the value '2', which Number turns back into the index 2.
  const blaetter = wahl.blaetter.map(({ name }, i) => ({ wert: String(i), label: name }));
  const { feld, eingabe } = auswahlFeld('blatt', 'Blatt der Excel-Datei', blaetter, wahl.blatt);
  eingabe.addEventListener('change', () =>
    aendern(neuGeraten({ ...wahl, blatt: Number(eingabe.value) })),
  );
  return feld;
}

function spaltenwahl(wahl: Importwahl, aendern: Aendern): HTMLElement[] {
  const ziele = daten()
    .importZielfelder(wahl.artId)
    .map(({ key, label }) => ({ wert: key, label }));
  // Empty columns are left out, but spalte stays the position in the table. If column 1 of 0 to 2
  // is empty, the fields are spalte-0 and spalte-2, and a choice in the latter still changes
  // column 2.
  const felder = wahl.zuordnung.flatMap((ziel, spalte) => {
    if (istLeer(wahl, spalte)) return [];
    const titel = spaltentitel(wahl, spalte);
    const inhalt = beispiele(wahl, spalte);
    return feldElement(
      {
        key: `spalte-${spalte}`,
        label: titel,
        ansage: `Wohin kommt ${titel}?`,
        typ: 'auswahl',
        optionen: ziele,
        leerText: '– nicht übernehmen –',
        ...(inhalt && { hilfe: `z. B. ${inhalt}` }),
      },
      ziel,
      null,
      (ereignis) => aendern(zugeordnet(wahl, spalte, gewaehlt(ereignis))),
    );
  });
  // The type has to come from somewhere: one for all rows, or a column assigned to ART_ZIEL. The
  // hint goes away as soon as either is chosen, and the button stays usable meanwhile.
  const artFehlt = !wahl.artId && !wahl.zuordnung.includes(ART_ZIEL);
  return [
    h('h2', { text: 'Welche Spalte gehört wohin?' }),
    hilfe(
      'Die App hat die Spalten nach ihren Überschriften zugeordnet. Prüfe es und ändere, was nicht stimmt. Spalten, die du nicht brauchst, lässt du auf „nicht übernehmen“.',
    ),
    ...felder,
    ...(artFehlt
      ? [
          h('p', {
            class: 'hinweis',
            text: 'Bitte oben die Fahrzeugart wählen oder eine Spalte der Fahrzeugart zuordnen.',
          }),
        ]
      : []),
  ];
}

/**
 * Must be called while the event is being handled, because the browser resets currentTarget to
 * null afterwards.
 */
function gewaehlt({ currentTarget }: Event): string {
  return (currentTarget as HTMLSelectElement).value;
}
