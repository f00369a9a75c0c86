/*
 * Opens the form for a vehicle's value, its loss of value and the price of renting for comparison.
 * Vehicle and stored values are read together; saving writes through `daten()` and leads back to
 * the costs of the vehicle.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { absatz } from '../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { stammFelder } from '../regeln/kosten/felder.ts';
import { KR_KOSTEN, kostenAdresse } from './adressen.ts';

export async function kostenstammFormular(fahrzeugId: string): Promise<void> {
  const [fahrzeug, stamm] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().kostenstammLaden(fahrzeugId),
  ]);
  if (!fahrzeug) return nichtGefunden('Fahrzeug nicht gefunden');
  const zurueck = kostenAdresse(fahrzeugId);
  const felder = stammFelder();
  // The start of the key decides the group, so a new field lands under value unless its key begins
  // with `vergleich`.
  const vergleich = felder.filter(({ key }) => key.startsWith('vergleich'));
  einfachFormular({
    titel: 'Kostenstammdaten',
    krumen: krumen([...KR_KOSTEN, [nameVon(fahrzeug), zurueck], ['Kostenstammdaten']]),
    zurueck,
    werte: stamm?.aktuell.werte ?? { vergleichGrundlage: 'geschaetzt' },
    intro: absatz(
      'Alles freiwillig. Ohne Wert und Wertverlust rechnet die App ohne Wertveränderung. Der Vergleichspreis ist die Grundlage für den Vergleich mit Mieten oder Chartern.',
    ),
    gruppen: () => [
      { titel: 'Wert und Wertverlust', felder: felder.filter((feld) => !vergleich.includes(feld)) },
      { titel: 'Vergleich mit Mieten oder Chartern', felder: vergleich },
    ],
    // The values from opening go along, so that entries made meanwhile in another window are kept.
    speichern: (werte) => daten().kostenstammSetzen(fahrzeugId, werte, stamm?.aktuell.werte ?? {}),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}
