/*
 * Shows the forms for the two steps that move a case on: making work out of a fault, and entering
 * it as done. Both load the case first and end on a not-found page if it is missing or in the
 * wrong state. After that they combine the common frame from `rahmen` with their own fields and
 * their own write.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { VorgangGeladen } from '../../daten/vorgaenge.ts';
import { istOffen, istOffeneStoerung } from '../../regeln/vorgang/einsatz.ts';
import { FELDER_ABSCHLUSS, FELDER_ARBEIT } from '../../regeln/vorgang/felder.ts';
import { adressFeld } from '../adressen/adressFeld.ts';
import { bezugKrumen } from '../bezug.ts';
import { vorgangAdresse } from './bereich.ts';

export async function vorgangZuArbeitFormular(id: string): Promise<void> {
  const [geladen, adressen] = await Promise.all([
    daten().vorgangLaden(id),
    daten().adressenListe(),
  ]);
  if (!geladen) return nichtGefunden('Vorgang nicht gefunden');
  // The address can be opened directly, so the state is checked here too, although the action bar
  // offers this step only for an open fault.
  if (!istOffeneStoerung(geladen.aktuell.werte))
    return nichtGefunden('Aus diesem Vorgang lässt sich keine Arbeit machen.');
  einfachFormular({
    ...rahmen(
      geladen,
      'Arbeit daraus machen',
      'Die Störung bleibt im Verlauf sichtbar. Die Einschränkung des Fahrzeugs bleibt, bis die Arbeit erledigt ist.',
    ),
    werte: {},
    // The address field is built from the list loaded above, while the other fields are fixed.
    gruppen: () => [{ felder: [...FELDER_ARBEIT, adressFeld(adressen)] }],
    speichern: (werte) => daten().vorgangZuArbeit(id, werte),
    meldung: () => 'Aus der Störung ist eine Arbeit geworden.',
  });
}

export async function vorgangErledigtFormular(id: string): Promise<void> {
  const geladen = await daten().vorgangLaden(id);
  if (!geladen) return nichtGefunden('Vorgang nicht gefunden');
  // A case that is already done is refused before the form appears, so its completion is not
  // entered a second time here.
  if (!istOffen(geladen.aktuell.werte)) return nichtGefunden('Dieser Vorgang ist schon erledigt.');
  einfachFormular({
    ...rahmen(
      geladen,
      'Erledigt eintragen',
      'Danach bremst dieser Vorgang das Fahrzeug nicht mehr. Der Vorgang bleibt sichtbar, und du kannst ihn wieder öffnen.',
    ),
    werte: { datum: daten().heute() },
    gruppen: () => [{ felder: FELDER_ABSCHLUSS }],
    speichern: (werte) => daten().vorgangErledigen(id, werte),
    meldung: () => 'Erledigt eingetragen.',
  });
}

/** Both steps begin and end on the page of their case. */
function rahmen(geladen: VorgangGeladen, titel: string, folge: string) {
  const name = nameVon(geladen);
  const adresse = vorgangAdresse(geladen.vorgang.id);
  return {
    titel,
    krumen: bezugKrumen(geladen, [name, adresse], [titel]),
    intro: absatz(`${name}: ${folge}`),
    zurueck: adresse,
    // Leaving the form and saving it lead to the same address, as the case keeps its id in both
    // steps.
    danach: () => adresse,
  };
}
