/*
 * Runs the form that adds or changes a person or an animal. Titles, fields and the load and save
 * calls come from `BESITZER[typ]`, so one pair of functions serves both types. Adding starts empty
 * and may offer a scan as another way in; changing starts from the loaded state and hands that
 * state back when saving.
 */
import type { Scanbereich } from '../../../erfassung/regeln/scanbereich.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  einfachFormular,
  type Feldgruppe,
} from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import {
  BESITZER,
  besitzerAdresse,
  besitzerKrumen,
  listenKrumen,
  type Mitreisender,
} from './tabelle.ts';

/**
 * `id` counts only for `aendern` and `scanBereich` only for `anlegen`; the other mode ignores it.
 */
export async function besitzerFormular(
  typ: Mitreisender,
  modus: 'neu' | 'aendern',
  id = '',
  scanBereich?: Scanbereich,
): Promise<void> {
  return modus === 'neu' ? anlegen(typ, scanBereich) : aendern(typ, id);
}

async function anlegen(typ: Mitreisender, scanBereich?: Scanbereich): Promise<void> {
  const art = BESITZER[typ];
  // The intro takes the negated answer: only someone who is not signed in reads that the details
  // stay on the device.
  const angemeldet = await daten().istAngemeldet();
  einfachFormular({
    titel: art.titelNeu,
    krumen: krumen([...listenKrumen(typ), [art.titelNeu]]),
    zurueck: art.liste,
    werte: {},
    intro: [
      absatz(art.intro(!angemeldet)),
      scanBereich?.({
        gehoertZu: 'person',
        artId: 'DE_PAUSWG_PERSONALAUSWEIS',
        titel: 'Mit dem Ausweis beginnen',
        hilfe:
          'Erstes Dokument ist der Personalausweis. Danach kommen die Befähigungen (Führerschein, Bootsführerschein, Funkzeugnis). Geburtsdatum und Geburtsort stehen danach beim Nachweis, nicht bei der Person.',
      }),
    ],
    gruppen: () => gruppen(typ),
    speichern: art.anlegen,
    meldung: () => `${art.schale} angelegt.`,
    // The id exists only once saving is done, so the address of the new page is built from the
    // result of `speichern`.
    danach: ({ id }) => besitzerAdresse(typ, id),
  });
}

async function aendern(typ: Mitreisender, id: string): Promise<void> {
  const art = BESITZER[typ];
  const geladen = await art.laden(id);
  if (!geladen) return nichtGefunden(`${art.schale} nicht gefunden`);
  const zurueck = besitzerAdresse(typ, id);
  einfachFormular({
    titel: art.titelAendern,
    krumen: krumen([...besitzerKrumen(typ, id, nameVon(geladen)), [art.titelAendern]]),
    zurueck,
    werte: geladen.aktuell.werte,
    gruppen: () => gruppen(typ),
    // Passes the state shown in the form along with the new input, as `gezeigt` in the table's
    // save call.
    speichern: (roh) => art.aendern(id, roh, geladen.aktuell),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}

/**
 * The name is put in front here because neither `personFelder` nor `tierFelder` contains it,
 * although `pruefePerson` and `pruefeTier` have a message for its absence.
 */
function gruppen(typ: Mitreisender): Feldgruppe[] {
  return [
    { felder: [{ key: 'bezeichnung', label: 'Name', typ: 'text' }, ...BESITZER[typ].felder()] },
  ];
}
