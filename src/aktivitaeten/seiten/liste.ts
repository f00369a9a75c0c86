/*
 * Shows the list of activities, with current ones open at the top and earlier ones folded away by
 * status. One rule, istAktuell, sorts them, and the folded groups apply its opposite, so that no
 * activity is listed twice. The rows come from aktivitaetZeile(), which other pages can use too.
 */
import { chip, eintraege, klappe, leer, zeile } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { funktionenSeite } from '../../kern/seiten/menueSeite.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { type Aktivitaetsstatus, dauertAn } from '../regeln/aktivitaeten/index.ts';
import { AK_KLASSE, AK_STATUS, zeitraumText } from '../regeln/anzeige.ts';
import type { Aktivitaetsstand } from '../regeln/geladen.ts';
import { aktivitaetAdresse } from './krumen.ts';

export async function seiteAktivitaeten(): Promise<void> {
  const alle = await daten().aktivitaetenListe();
  // Read once, so that every activity in this display is measured against the same day, even
  // around midnight.
  const heute = daten().heute();
  // Whoever is still out in the night after the last day finds his cockpit, and a search, at once.
  const istAktuell = (stand: Aktivitaetsstand) =>
    ['laeuft', 'geplant'].includes(stand.status) || dauertAn(stand, heute);
  // An activity that is over but still goes on by dauertAn() belongs to the top list and is left
  // out here. The number in the heading counts what remains: of five past activities with one
  // still going on, it says 4. An empty group gives false and shows nothing.
  const fruehere = (gesucht: Aktivitaetsstatus) => {
    const liste = alle
      .filter((stand) => stand.status === gesucht && !istAktuell(stand))
      .map(aktivitaetZeile);
    return liste.length > 0 && klappe(`${AK_STATUS[gesucht]} (${liste.length})`, eintraege(liste));
  };
  funktionenSeite(
    'Aktivitäten',
    [
      alle.length === 0 &&
        leer(
          'Noch keine Aktivität. ',
          'Plane zum Beispiel einen Törn oder einen Urlaub. Du brauchst dafür ein Fahrzeug und eine Person.',
        ),
      eintraege(alle.filter(istAktuell).map(aktivitaetZeile)),
      fruehere('vorbei'),
      fruehere('storniert'),
      h(
        'p',
        { class: 'nebenweg nebenwege' },
        verweis('Arten von Aktivitäten verwalten', '#/aktivitaetsarten', ''),
        verweis('Arten von Ereignissen im Logbuch verwalten', '#/ereignisarten', ''),
      ),
    ],
    verweis('Aktivität planen', '#/aktivitaet/neu'),
    verweis('Logbuch jetzt starten', '#/logbuch/start', 'knopf'),
  );
}

/**
 * Needs no further loading, as the names of kind and vehicle come with the entry. A missing name
 * is dropped before joining, so no stray comma remains. The warning about overlaps appears from
 * one conflict on and gives their number.
 */
export function aktivitaetZeile(stand: Aktivitaetsstand): HTMLElement {
  const { objekt, aktuell, artName, fahrzeugName, status, konflikte } = stand;
  return zeile({
    href: aktivitaetAdresse(objekt.id),
    titel: aktuell.werte.bezeichnung,
    angaben: [[artName, fahrzeugName].filter(Boolean).join(', '), zeitraumText(aktuell.werte)],
    rechts: [
      chip(AK_STATUS[status], AK_KLASSE[status]),
      konflikte.length > 0 && chip(`Überschneidet sich mit ${konflikte.length} anderen`, 'warnung'),
    ],
  });
}
