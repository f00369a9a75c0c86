/*
 * Shows the list of trips, each as a line that leads to the book of that trip. The trips are
 * loaded before anything is drawn, and where the list comes to nothing a hint on how to get a
 * first trip takes its place.
 */
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../kern/regeln/werte.ts';
import { absatz, eintraege, leer, zeile } from '../../kern/seiten/bloecke.ts';
import { funktionenSeite } from '../../kern/seiten/menueSeite.ts';
import { satzAdresse } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Reisebuch } from '../daten/reise.ts';
import { TEXT_EINLEITUNG } from '../regeln/rizirevov/texte.ts';

/** The trips that a book can be made of. */
export async function seiteReisebuecher(): Promise<void> {
  const reisen = await daten().reisebuecherListe();
  funktionenSeite('Rizirevov', [
    absatz(TEXT_EINLEITUNG),
    eintraege(reisen.map(reisezeile)) ??
      leer(
        'Noch keine Reise.',
        'Plane zuerst eine Aktivität und halte sie im Logbuch fest. Daraus entsteht dein Rizirevov.',
      ),
  ]);
}

function reisezeile({ id, name, artName, fahrzeugName, vonDatum, bisDatum }: Reisebuch) {
  // For a trip of a single day this is false, so the same date is not given a second time after
  // "bis".
  const ende = bisDatum !== vonDatum && datum(bisDatum);
  return zeile({
    href: satzAdresse('rizirevov', id),
    titel: name,
    angaben: [
      aufgezaehlt([artName, fahrzeugName]),
      vonDatum && aufgezaehlt([datum(vonDatum), ende], ' bis '),
    ],
  });
}
