/*
 * Opens the form for a new address or for changing an existing one. Both ways hand
 * `einfachFormular` the fields, a save callback and the page to go to afterwards; changing first
 * loads the address and ends at a not-found page if there is none.
 */
import { ANZEIGEN } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { adressFelder } from '../../regeln/adresse.ts';
import { adresseHash, UNTER_ADRESSEN } from './wegmarken.ts';

/**
 * `adressFelder` does not supply the name, so both forms put this field in front.
 */
const NAME: Feld = {
  key: 'bezeichnung',
  label: 'Name',
  typ: 'text',
  hilfe: 'Zum Beispiel „Autohaus Müller“ oder „Bootsbedarf Nord“',
};

/**
 * `id` matters only for 'aendern'.
 */
export async function adresseFormular(modus: 'neu' | 'aendern', id = ''): Promise<void> {
  return modus === 'neu' ? anlegen() : aendern(id);
}

function anlegen(): void {
  const titel = 'Adresse anlegen';
  einfachFormular({
    titel,
    krumen: krumen([...UNTER_ADRESSEN, [titel]]),
    zurueck: '#/adressen',
    werte: {},
    intro: absatz(
      'Name und Art genügen. Alles andere ist freiwillig. Die Adresse gilt für alle deine Fahrzeuge.',
    ),
    gruppen: () => [{ felder: [NAME, ...adressFelder()] }],
    speichern: (werte) => daten().adresseAnlegen(werte),
    meldung: () => 'Adresse angelegt.',
    // The id exists only once saving is done, so the target is built from the result of
    // `speichern`.
    danach: ({ id }) => adresseHash(id),
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().adresseLaden(id);
  if (!geladen) return nichtGefunden('Adresse nicht gefunden');
  const titel = 'Adresse ändern';
  einfachFormular({
    titel,
    krumen: krumen([
      ...UNTER_ADRESSEN,
      [geladen.aktuell.werte.bezeichnung, adresseHash(id)],
      [titel],
    ]),
    zurueck: adresseHash(id),
    werte: geladen.aktuell.werte,
    // Only an existing address gets the field for hiding it.
    gruppen: () => [{ felder: [NAME, ...adressFelder(), ANZEIGEN] }],
    // Passes on the state the form was filled from, so the change refers to what the user saw.
    speichern: (werte) => daten().adresseAendern(id, werte, geladen.aktuell),
    meldung: aenderungsmeldung,
    danach: () => adresseHash(id),
  });
}
