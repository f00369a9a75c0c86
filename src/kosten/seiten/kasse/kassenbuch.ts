/*
 * Shows the cash boxes of all activities on one page. Activities are loaded first, then their
 * boxes in one request, and the two are joined by id. Those with a box form the main list; the
 * others go into a fold-out below it. Tapping an entry in either list leads to the kitty of that
 * activity.
 */
import { AK_KLASSE, AK_STATUS, zeitraumText } from '../../../aktivitaeten/regeln/anzeige.ts';
import type { Aktivitaetsstand } from '../../../aktivitaeten/regeln/geladen.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { chip, eintraege, hilfe, klappe, leer, zeile } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { funktionenSeite } from '../../../kern/seiten/menueSeite.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Kassenansicht } from '../../regeln/kassen.ts';
import { reisekasseAdresse } from '../adressen.ts';
import { kassenstandText } from './kasseBlock.ts';

/**
 * An activity as listed, joined with its boxes; an empty list means that it has none.
 */
interface Reise extends Aktivitaetsstand {
  readonly kassen: readonly Kassenansicht[];
}

export async function seiteKassenbuch(): Promise<void> {
  const aktivitaeten = await daten().aktivitaetenListe();
  // Needs the ids from the step before, so the two calls cannot run side by side. One call covers
  // all activities instead of one for each.
  const kassen = await daten().kassenListen(aktivitaeten.map(({ objekt }) => objekt.id));
  // An activity without an entry in the map gets an empty list, so the split below can rely on
  // `length`.
  const reisen = aktivitaeten.map((a) => ({ ...a, kassen: kassen.get(a.objekt.id) ?? [] }));
  const mitKasse = reisen.filter((reise) => reise.kassen.length > 0);
  const ohneKasse = reisen.filter((reise) => reise.kassen.length === 0);
  const weitere = klappe(
    `Aktivitäten ohne Kasse (${ohneKasse.length})`,
    eintraege(ohneKasse.map(reiseZeile)),
  );
  // Without any box the main list is empty and its hint sends the user to the activities below, so
  // the fold-out must already be open.
  weitere.open = mitKasse.length === 0;
  funktionenSeite(
    'Kassenbuch',
    [
      hilfe(
        'Eine Kasse gehört immer zu einer Aktivität. Hier siehst du die Kassen aller Aktivitäten. Tippe auf eine Aktivität, um ihre Reisekasse zu öffnen.',
      ),
      eintraege(mitKasse.map(reiseZeile)) ??
        leer(
          reisen.length > 0
            ? 'Noch keine Kasse angelegt. Öffne eine Aktivität unten und lege dort den Anfangsbestand fest.'
            : 'Noch keine Aktivität, also auch noch keine Kasse. Plane zuerst eine Aktivität, zum Beispiel einen Urlaub oder einen Törn.',
        ),
      ohneKasse.length > 0 && weitere,
    ],
    verweis('Zu den Aktivitäten', '#/aktivitaeten'),
  );
}

/**
 * Serves both lists: three boxes give three balances in the entry, none gives „Noch keine Kasse“.
 * Missing names of kind or vehicle are filtered out, so no stray comma remains.
 */
function reiseZeile(reise: Reise): HTMLElement {
  const staende = reise.kassen.map((kasse) => h('b', null, kassenstandText(kasse)));
  const element = zeile({
    href: reisekasseAdresse(reise.objekt.id),
    titel: nameVon(reise),
    angaben: [
      [reise.artName, reise.fahrzeugName].filter(Boolean).join(', '),
      zeitraumText(reise.aktuell.werte),
      ...(staende.length > 0 ? staende : ['Noch keine Kasse']),
    ],
    rechts: chip(AK_STATUS[reise.status], AK_KLASSE[reise.status]),
  });
  element.classList.add('geldzeile');
  return element;
}
