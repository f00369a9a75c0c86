/*
 * Runs the forms for creating and changing a kind of proof. Both draw on the one list `FELDER` and
 * leave out the field that does not fit: hiding when creating, the owner type when changing.
 * Changing first converts the stored values into the shape that the fields work with, and both
 * forms end on the page of the kind.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { artAusblendenFeld, istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { BESITZER, hatAblauf, JA_NEIN, zeilenAus } from '../../regeln/nachweise.ts';
import { artAdresse, WEG_ARTEN } from './bausteine.ts';

/**
 * `as const` keeps the literal types, so that the fields which spread this still match `Feld`.
 */
const WAHL = { typ: 'auswahl', darstellung: 'wahl' } as const;

const FELDER: readonly Feld[] = [
  {
    key: 'bezeichnung',
    label: 'Name der Art',
    typ: 'text',
    hilfe: 'Zum Beispiel „Segelschein“ oder „Impfpass Pferd“',
  },
  { key: 'gehoertZu', label: 'Wofür gilt der Nachweis?', ...WAHL, optionen: BESITZER },
  { key: 'hatAblauf', label: 'Hat der Nachweis ein Ablaufdatum?', ...WAHL, optionen: JA_NEIN },
  { key: 'land', label: 'Land', typ: 'text', hilfe: 'Freiwillig, zum Beispiel DE oder EU' },
  { key: 'beschreibung', label: 'Beschreibung', typ: 'text', hilfe: 'Freiwillig' },
  artAusblendenFeld(
    'Ausgeblendete Arten sind für neue Nachweise nicht mehr auswählbar. Vorhandene Nachweise bleiben.',
  ),
  {
    key: 'felder',
    label: 'Weitere Angaben',
    typ: 'zeilen',
    hilfe:
      'Zum Beispiel „Geburtsdatum“ als Datum. Die Stelle auf dem Papier hilft später beim automatischen Einlesen.',
  },
];

export async function nachweisartFormular(modus: 'neu' | 'aendern', id = ''): Promise<void> {
  // Being async, the function gives the caller a promise in both cases, although `anlegen` itself
  // returns nothing. `id` matters just for changing.
  return modus === 'neu' ? anlegen() : aendern(id);
}

function anlegen(): void {
  einfachFormular({
    titel: 'Eigene Art anlegen',
    krumen: krumen([...WEG_ARTEN, ['Eigene Art anlegen']]),
    zurueck: '#/nachweisarten',
    werte: { gehoertZu: 'person', hatAblauf: 'nein', felder: [] },
    intro: absatz(
      'Lege eine Art von Nachweis an, die es noch nicht gibt, zum Beispiel einen ausländischen Bootsführerschein. Jeder Nachweis hat immer Nummer, Aussteller, Ausstellungsdatum und Notiz. Hier legst du weitere Angaben fest.',
    ),
    // A kind that is only being created has no proofs and nothing to hide yet, so the switch for
    // it is dropped. The filter goes by key, so renaming the key of that field would bring it back
    // into this form.
    gruppen: () => [{ felder: FELDER.filter(({ key }) => key !== 'ausgeblendet') }],
    speichern: (roh) => daten().nachweisartAnlegen(roh),
    meldung: () => 'Art angelegt.',
    // The id exists only after saving, so the target is worked out from the saved result.
    danach: ({ id }) => artAdresse(id),
  });
}

async function aendern(id: string): Promise<void> {
  const art = await daten().nachweisartLaden(id);
  if (!art) return nichtGefunden('Art nicht gefunden');
  // In `werte` the stored values are spread first and three of them are then replaced: the two
  // yes-or-no answers become "ja" or "nein" to suit the choice fields, and `felder` becomes rows
  // for the row editor. With the spread last, the stored forms would win again.
  einfachFormular({
    titel: 'Art ändern',
    krumen: krumen([...WEG_ARTEN, [nameVon(art), artAdresse(id)], ['Art ändern']]),
    zurueck: artAdresse(id),
    werte: {
      ...art.werte,
      hatAblauf: hatAblauf(art.werte) ? 'ja' : 'nein',
      ausgeblendet: istAusgeblendet(art) ? 'ja' : 'nein',
      felder: zeilenAus(art.werte['felder']),
    },
    intro: absatz(
      'Du kannst die Art jederzeit ändern. Bereits eingetragene Angaben gehen dabei nicht verloren.',
    ),
    // Who the kind is for cannot be changed here. The stored value is still in `werte` through the
    // spread, but no field offers it.
    gruppen: () => [{ felder: FELDER.filter(({ key }) => key !== 'gehoertZu') }],
    // `art.aktuell` is the entry that the form was filled from, handed over together with the
    // input.
    speichern: (roh) => daten().nachweisartAendern(id, roh, art.aktuell),
    meldung: aenderungsmeldung,
    danach: () => artAdresse(id),
  });
}
