/*
 * Draws the page of one day from the loaded section and the trip around it. Summary, route and
 * arrival are worked out in parallel; the latter two may fail without taking the page along.
 * Section and activity then travel together as `tag` through the blocks.
 */
import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { etaLive } from '../../cockpit/seiten/unterwegs.ts';
import { spalten } from '../../kern/seiten/bloecke.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { istStorniert } from '../../logbuch/regeln/absagen.ts';
import { tagText } from '../../logbuch/regeln/logbuch/index.ts';
import { logbuchKrumen, tagAdresse } from '../../logbuch/seiten/krumen.ts';
import { ereignisseBlock, tagKopf } from '../../logbuch/seiten/tag/bloecke.ts';
import { tagesPruefungBlock } from '../../logbuch/seiten/tag/pruefung.ts';
import { tagesroutenansicht } from '../../routen/regeln/tagplanung.ts';
import { etaBlock } from '../../routen/seiten/etappen/ankunft.ts';
import { etappeBlock } from '../../routen/seiten/etappen/etappe.ts';
import { tagRouteBlock } from '../../routen/seiten/etappen/tagroute.ts';

/** One day of a trip: its plan, its check and its events. */
export async function seiteTagesabschnitt(id: string): Promise<void> {
  const geladen = await daten().etappeLaden(id);
  if (!geladen) return nichtGefunden('Tag nicht gefunden');
  const { basis, tag: abschnitt } = geladen;
  const { aktivitaet } = basis.lb;
  const { aktivitaetId } = abschnitt.objekt;
  // For a cancelled activity the arrival is not computed at all and stays `false`. The async
  // function around `tagRouteBlock` turns an error thrown while building into a rejected promise,
  // which `entbehrlich` can catch.
  const [zusammenfassung, route, ankunft] = await Promise.all([
    daten().reiseZusammenfassung(basis),
    entbehrlich(async () => tagRouteBlock(tagesroutenansicht(basis, abschnitt))),
    !istStorniert(aktivitaet) &&
      entbehrlich(async () =>
        etaBlock(await daten().etaZumZiel(basis, id, { live: etaLive(aktivitaetId) })),
      ),
  ]);
  const tag = { abschnitt, aktivitaet };
  // Finds this day's row in the summary of the whole trip. Without a summary or a matching row it
  // is undefined: the stage block is left out, and the head of the day gets undefined.
  const etappe = zusammenfassung?.tage.find((zeile) => zeile.id === id);
  const titel = tagText(abschnitt.aktuell.werte);
  // The history shows from its second entry on, since a single one records no change. A cancelled
  // activity loses the button for new events but keeps those already entered.
  seite(
    titel,
    [
      logbuchKrumen(aktivitaet, [[titel]]),
      spalten(
        [
          tagKopf(tag, etappe),
          etappe && etappeBlock(etappe, tag),
          route,
          ankunft,
          tagesPruefungBlock(tag),
        ],
        [ereignisseBlock(tag), abschnitt.verlauf.length > 1 && verlaufBlock(abschnitt.verlauf)],
      ),
    ],
    leiste(
      verweis('Zur Aktivität', aktivitaetAdresse(aktivitaetId)),
      !istStorniert(aktivitaet) &&
        verweis('Ereignis eintragen', tagAdresse(id, 'ereignis/neu'), 'knopf'),
    ),
  );
}

/** The events of the day stay readable when a block of its planning fails. */
function entbehrlich(bauen: () => Promise<Kind>): Promise<Kind> {
  // A failure becomes null, so the block is missing without a message.
  return bauen().catch(() => null);
}
