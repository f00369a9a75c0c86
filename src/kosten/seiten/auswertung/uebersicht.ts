/*
 * Fills the page that compares the vehicles by their costs in one year. The year comes from the
 * address, a single query delivers the rows, and these are split by whether the vehicle was handed
 * over. Both groups run through the same row builder, and a row links on with its year, so the
 * choice survives the step to the vehicle.
 */
import { abgabeSatz } from '../../../fahrzeuge/seiten/abgabe.ts';
import { fahrzeugZeile } from '../../../fahrzeuge/seiten/zeile.ts';
import { absatz, eintraege, klappe, leer } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { funktionenSeite } from '../../../kern/seiten/menueSeite.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Kostenuebersicht } from '../../regeln/fahrzeugkosten.ts';
import { kostenAdresse } from '../adressen.ts';
import { euro } from '../betraege.ts';
import { kostenJahrLeiste, kostenJahrWahl } from './jahr.ts';

export async function seiteKostenUebersicht(): Promise<void> {
  const jahr = kostenJahrWahl();
  const alle = await daten().kostenUebersicht(jahr);
  const aktive = alle.filter(({ fahrzeug }) => !fahrzeug.abgabe);
  const abgegebene = alle.filter(({ fahrzeug }) => fahrzeug.abgabe);
  // When eintraege returns null, a hint takes the place of the active list. Its wording depends on
  // alle, not aktive: with two handed-over vehicles and no active one it points to the fold below
  // instead of asking for a first vehicle.
  funktionenSeite(
    'Kosten',
    [
      absatz(
        'Was deine Fahrzeuge kosten: Fixkosten, variable Kosten, Instandhaltung und Wertverlust. Wähle das Fahrzeug.',
      ),
      kostenJahrLeiste('#/kosten', jahr),
      eintraege(aktive.map(kostenZeile(alle))) ??
        leer(
          alle.length > 0
            ? 'Es gibt kein aktives Fahrzeug. Die abgegebenen stehen unten.'
            : 'Hier ist noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.',
        ),
      abgegebene.length > 0 &&
        klappe(
          `Abgegebene Fahrzeuge (${abgegebene.length})`,
          eintraege(abgegebene.map(kostenZeile(alle))),
        ),
    ],
    verweis('Kostenarten und Zahlungsmittel', '#/kosten/listen'),
  );
}

/**
 * Takes the undivided list first and returns the function that map calls per row. Thus
 * fahrzeugZeile receives vehicles of both groups as unter, not just those of the row's own group.
 */
function kostenZeile(alle: readonly Kostenuebersicht[]) {
  return (stand: Kostenuebersicht): HTMLElement => {
    const { id, abgabe } = stand.fahrzeug;
    const { jahr, proJahr, proMonat } = stand.auswertung;
    const kosten =
      proJahr > 0
        ? [betrag(proJahr), ' im Jahr, ', betrag(proMonat), ' pro Monat']
        : `Für ${jahr} noch nichts eingetragen`;
    return fahrzeugZeile(stand, {
      unter: alle,
      href: `${kostenAdresse(id)}?jahr=${jahr}`,
      zusatz: abgabe && `abgegeben (${abgabeSatz(abgabe)})`,
      hinweise: [h('span', null, kosten)],
    });
  };
}

function betrag(wert: number): HTMLElement {
  return h('b', { class: 'betrag', text: euro(wert) });
}
