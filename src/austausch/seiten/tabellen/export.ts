/*
 * Lets the user pick tables and a format and turns them into one file to save or share. The form
 * and the finished file are two steps of the same sequence: submitting reads the form, has the
 * data layer build the file and, on success, replaces the form with a report. A refusal or an
 * error leaves the form in place with a message. Saving and sharing both use the bytes already
 * built.
 */
import { WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { alsListe } from '../../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { dateiSpeichern } from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { formularLesen, nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Exportdatei } from '../../daten/tabellen.ts';
import { arbeitszeile, ausloeser, ergebnisblock, nichtGeklappt } from '../bausteine.ts';
import { type Schrittfolge, schrittfolge } from '../schrittfolge.ts';
import { teilenKnopf } from '../teilenKnopf.ts';

const FORMATE = [
  { wert: 'xlsx', label: 'Excel (.xlsx), mit einem Blatt je Tabelle' },
  { wert: 'csv', label: 'CSV (.csv), nur eine Tabelle' },
];

/** Gives vehicles, costs and places out as tables. */
export function seiteExport(): void {
  const schritte = schrittfolge();
  seite(
    'Als Excel oder CSV ausgeben',
    [
      krumen([...WEG_FAHRZEUGE, ['Export als Excel oder CSV']]),
      h('h1', { text: 'Daten als Excel oder CSV ausgeben' }),
      schritte.element,
    ],
    leiste(verweis('Zurück', '#/fahrzeuge')),
  );
  schritte.zeigen(wahl(schritte));
}

function wahl(schritte: Schrittfolge): HTMLElement {
  const optionen = daten().exportAuswahl();
  // Every table is ticked at first. That suits Excel, but CSV takes a single table, so the user
  // has to untick the others or `exportDatei` refuses.
  const alle = optionen.map(({ wert }) => wert);
  const status = arbeitszeile();
  const fehler = fehlerzeile();
  const knopf = h('button', { type: 'submit', class: 'knopf', text: 'Datei erstellen' });
  const formular = h(
    'form',
    {
      class: 'formular',
      novalidate: true,
      // Without `preventDefault` the browser would submit the form itself and load the page anew.
      // `nurEinmal` receives the button along with the work, to keep a second click from starting
      // a second export.
      onsubmit: (ereignis: Event) => {
        ereignis.preventDefault();
        nurEinmal(knopf, erstellen);
      },
    },
    hilfe('Gib deine Daten als Tabelle aus, zum Beispiel zum Auswerten in Excel.'),
    feldElement({ key: 'was', label: 'Was soll in die Datei?', typ: 'mehrfach', optionen }, alle),
    feldElement(
      { key: 'format', label: 'Format', typ: 'auswahl', darstellung: 'wahl', optionen: FORMATE },
      'xlsx',
    ),
    hilfe(
      'Das ist keine Sicherung. Zum Sichern aller Daten nimm die Sicherungsdatei unter Einstellungen. Die Tabelle ist nicht verschlüsselt. Gib sie nur weiter, wenn du es willst.',
    ),
    ausloeser([fehler, status], knopf),
  );
  return formular;

  async function erstellen(): Promise<void> {
    // The form is read at the moment of submitting, so the file follows what is ticked then. The
    // values come back loosely typed and are turned into a list of strings and a string.
    const { was, format } = formularLesen(formular);
    fehler.textContent = '';
    status.textContent = 'Die Datei wird erstellt …';
    try {
      const datei = await daten().exportDatei(alsListe(was).map(String), String(format));
      // There are two ways to fail: a refusal comes back as a value with its own message, such as
      // several tables for CSV, while an unexpected error is thrown and handled below.
      if (datei.ok) schritte.zeigen(...fertig(datei));
      else fehler.textContent = datei.fehler;
    } catch (ursache) {
      fehler.textContent = nichtGeklappt(ursache, '');
    }
    // Reached after success, refusal and error alike, so the working message doesn't stay behind
    // beside an error.
    status.textContent = '';
  }
}

/**
 * Returns several elements because the caller spreads them into `zeigen`. The report lists the
 * rows of each table, even a table with 0 rows.
 */
function fertig({ bytes, name, groesse, mime, tabellen }: Exportdatei): HTMLElement[] {
  const inhalt = tabellen.map((t) => `${t.name}: ${pluralisiert(t.anzahl, 'Zeile', 'Zeilen')}`);
  const bericht = ergebnisblock(
    'Die Datei ist fertig',
    fakten([
      { label: 'Datei', text: name },
      { label: 'Größe', text: Hilfen.groesse(groesse) },
      { label: 'Enthält', text: inhalt.join('; ') },
    ]),
    knopfreihe(
      aktionsknopf('Auf dem Gerät speichern', 'knopf', async () =>
        dateiSpeichern(bytes, name, mime),
      ),
      teilenKnopf(bytes, name, mime),
    ),
  );
  return [
    bericht,
    hilfe('Die Tabelle ist nicht verschlüsselt und keine Sicherung.'),
    absatz(verweis('Fertig', '#/fahrzeuge')),
  ];
}
