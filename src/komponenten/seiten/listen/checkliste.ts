/*
 * Builds the checklist block of the lists page: a row for each entry and, while some entries are
 * still marked as new, a card above them that counts these. A row is drawn at once with its switch
 * for hiding; for the user's own entries a lookup runs afterwards and changes the row that is
 * already drawn, adding either a delete button or a note.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { listenknopf } from '../../../kern/seiten/schaltliste.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Checkeintrag } from '../../regeln/komponenten/index.ts';
import { listenblock, listenzeile } from './bausteine.ts';

export function checklistenblock(eintraege: readonly Checkeintrag[]): HTMLElement {
  // Zero leaves the slot above the rows empty. With one new entry the card appears without a
  // button, since the row has its own „Annehmen“; from two on it also offers to accept all at
  // once.
  const neue = eintraege.filter(({ neu }) => neu).length;
  return listenblock({
    titel: 'Komponentenliste (Checkliste bei der Fahrzeuganlage)',
    hinweis:
      'Diese Komponenten schlägt die Checkliste vor, wenn du ein Fahrzeug anlegst. Welche zu welcher Fahrzeugart angeboten werden, ist ein Vorschlag von Drovalin (nur beim Motor gilt deine Einstellung je Art). Eigene Einträge erscheinen bei jeder Art. Ausgeblendet erscheint ein Eintrag nicht mehr in der Checkliste. Eigene Einträge, die noch nicht benutzt sind, kannst du löschen. Mitgelieferte und benutzte Einträge lassen sich nur ausblenden, damit Historie und Berechnungen heil bleiben.',
    oben: neue > 0 && neuigkeit(neue),
    zeilen: eintraege.map(zeile),
    neu: ['Neue Komponente für die Liste', 'komponente/neu'],
  });
}

function neuigkeit(anzahl: number): HTMLElement {
  return warnkarte(
    'warnung',
    null,
    absatz(
      `Neu in der Vorlage: ${Hilfen.pluralisiert(anzahl, 'Eintrag', 'Einträge')}. Neue Einträge erscheinen erst in der Checkliste, wenn du sie annimmst. Deine eigenen, angepassten und ausgeblendeten Einträge bleiben, wie sie sind.`,
    ),
    anzahl > 1 &&
      knopfreihe(
        listenknopf('Alle neuen annehmen', () => daten().komponentenListeAnnehmen('alle')),
      ),
  );
}

function zeile(eintrag: Checkeintrag): HTMLElement {
  const { wert, label, verbraucher } = eintrag;
  const element = listenzeile(
    eintrag,
    `${label}${verbraucher === 'ja' ? ', Verbraucher' : ''}`,
    (ja) => daten().komponentenListeAusblenden(wert, ja),
    eintrag.neu && listenknopf('Annehmen', () => daten().komponentenListeAnnehmen(wert)),
  );
  // The page does not wait for this; without an answer the row only lacks its button.
  if (eintrag.eigen) loeschenAnbieten(element, eintrag).catch(() => {});
  // The row goes out before the lookup has answered. `loeschenAnbieten` holds the same element and
  // completes it later, so the list must keep this element and not a copy.
  return element;
}

async function loeschenAnbieten(zeile: HTMLElement, { wert, label }: Checkeintrag): Promise<void> {
  const verwendung = await daten().komponentenListeVerwendung(wert);
  // A failed lookup says nothing about use, so neither the note nor the button is added.
  if (!verwendung.ok) return;
  // The two outcomes exclude each other: a used entry gets the reason in the first child of its
  // row, an unused one gets the button after everything else in the row.
  if (verwendung.benutzt) {
    const text = ' Schon benutzt, deshalb nur ausblenden.';
    zeile.firstElementChild?.append(h('small', { class: 'hilfe', text }));
    return;
  }
  zeile.append(
    meldeknopf('Löschen', 'knopf gefahr klein', {
      frage: `„${label}“ aus der Komponentenliste löschen?\n\nDas lässt sich nicht rückgängig machen. Der Eintrag ist noch nicht benutzt.`,
      tun: () => daten().komponentenListeLoeschen(wert),
      meldung: () => 'Der Eintrag ist gelöscht.',
    }),
  );
}
