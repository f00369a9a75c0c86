/*
 * Shows the two forms for the kinds of vehicles: one adds a kind below a chosen node, the other
 * renames or hides an existing one. Both hand `einfachFormular` the start values, a function that
 * builds the fields, the data call that saves, and the address to go to afterwards. What the data
 * call returns reaches `meldung` and `danach`.
 */
import { artAusblendenFeld } from '../../../kern/regeln/ausblenden.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { enc, hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Fahrzeugarten from '../../regeln/fahrzeugarten/index.ts';
import { ART_WEG } from '../krumen.ts';

/** Changes a kind; without an identifier it makes a new one. */
export function fahrzeugartFormular(id?: string): void {
  if (id === undefined) neueArt();
  else artAendern(id);
}

/** The address may name the node that the new kind stands under. */
function neueArt(): void {
  const titel = 'Neue Art anlegen';
  einfachFormular({
    titel,
    krumen: krumen([...ART_WEG, [titel]]),
    zurueck: '#/fahrzeugarten',
    intro: absatz(
      'Die neue Art übernimmt die Felder und die Ereignisse der Gruppe, unter der sie steht. Ereignisse kannst du danach bei den Arten von Ereignissen anpassen.',
    ),
    werte: { name: '', eltern: hashParam('eltern') },
    gruppen: () => [
      {
        felder: [
          {
            key: 'name',
            label: 'Name',
            typ: 'text',
            hilfe: 'Zum Beispiel „Trimaran“ oder „Aufsitzrasenmäher“',
          },
          { key: 'eltern', label: 'Steht unter', typ: 'auswahl', optionen: moeglicheEltern() },
        ],
      },
    ],
    // The result of this call carries the new identifier, which `danach` needs to open the page of
    // the kind.
    speichern: (werte) => daten().fahrzeugartAnlegen(werte),
    meldung: () => 'Art angelegt.',
    danach: ({ id }) => artAdresse(id),
  });
}

function artAendern(id: string): void {
  const art = Fahrzeugarten.art(id);
  // Nodes directly below the root are answered like an unknown identifier, so an address typed by
  // hand cannot open the form for them.
  if (!art || art.eltern === Fahrzeugarten.WURZEL) {
    nichtGefunden('Fahrzeugart nicht gefunden');
    return;
  }
  const titel = 'Art ändern';
  einfachFormular({
    titel,
    krumen: krumen([...ART_WEG, [art.name, artAdresse(id)], [titel]]),
    zurueck: artAdresse(id),
    werte: { name: art.name, ausgeblendet: art.ausgeblendet ? 'ja' : 'nein' },
    gruppen: () => [
      {
        felder: [
          { key: 'name', label: 'Name', typ: 'text' },
          artAusblendenFeld(
            'Ausgeblendete Arten (und alles darunter) sind für neue Fahrzeuge nicht mehr auswählbar. Bestehende Fahrzeuge bleiben unverändert.',
          ),
        ],
      },
    ],
    speichern: (werte) => daten().fahrzeugartAendern(id, werte),
    // Saving untouched values is no error: the message differs, but the way back to the kind is
    // the same.
    meldung: ({ geaendert }) => (geaendert ? 'Gespeichert.' : KEINE_AENDERUNG),
    danach: () => artAdresse(id),
  });
}

/** Every node below the root, hidden ones too, indented by its depth. */
function moeglicheEltern() {
  return Fahrzeugarten.baum(true)
    .filter(({ id }) => id !== Fahrzeugarten.WURZEL)
    .map(({ id, name, tiefe }) => ({ wert: id, label: '– '.repeat(tiefe - 1) + name }));
}

function artAdresse(id: string): string {
  return `#/fahrzeugart/${enc(id)}`;
}
