/*
 * Shows the form for the sailing settings: it reads the stored values, offers them in a fixed list
 * of fields and hands the entries back to the same store. Saving, going back and the breadcrumb
 * lead to the general settings.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { krumen } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { WIND_EINHEITEN } from '../../regeln/segeln/index.ts';

const EINSTELLUNGEN = '#/einstellungen';

/**
 * Each `key` names a value in the settings that are read and written below, so renaming one here
 * alone would cut the field off from its value. The ranges and starting values in `hilfe` are
 * plain text and have to be kept in step by hand.
 */
const FELDER: readonly Feld[] = [
  {
    key: 'windEinheit',
    label: 'Windstärke angeben in',
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: WIND_EINHEITEN,
  },
  {
    key: 'ruhigSek',
    label: 'Kurs gilt als ruhig nach',
    typ: 'zahl',
    einheit: 's',
    hilfe: '5 bis 120 Sekunden. Damit erkennt die App das Ende eines Manövers.',
  },
  {
    key: 'ruhigGrad',
    label: 'Dabei höchstens Kursschwankung',
    typ: 'zahl',
    einheit: '°',
    hilfe: '3 bis 45 Grad. Bei Welle eher mehr.',
  },
  {
    key: 'treibKn',
    label: 'Beidrehen: Fahrt gering unter',
    typ: 'zahl',
    einheit: 'kn',
    hilfe: '0,5 bis 5 Knoten.',
  },
  {
    key: 'driftProzent',
    label: 'Person über Bord: Winddrift',
    typ: 'zahl',
    einheit: '%',
    hilfe:
      'Anteil der Windgeschwindigkeit, 0,1 bis 10. Startwert 1,2: eine Schätzung, kein amtlicher Wert.',
  },
  {
    key: 'driftWinkel',
    label: 'Person über Bord: Außenlinien',
    typ: 'zahl',
    einheit: '°',
    hilfe: '5 bis 90 Grad nach jeder Seite. Startwert 30.',
  },
];

export async function seiteEinstellungenSegeln(): Promise<void> {
  // The form is built only once the stored settings have arrived, and it works on a shallow copy
  // of them.
  einfachFormular({
    titel: 'Segeln',
    krumen: krumen([HAUPTMENUE, ['Einstellungen', EINSTELLUNGEN], ['Segeln']]),
    zurueck: EINSTELLUNGEN,
    werte: { ...(await daten().segelEinstellungen()) },
    gruppen: () => [{ felder: FELDER }],
    speichern: (werte) => daten().segelEinstellungenSetzen(werte),
    meldung: () => 'Gespeichert.',
    danach: () => EINSTELLUNGEN,
  });
}
