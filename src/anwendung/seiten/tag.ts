import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { istStorniert } from '../../logbuch/regeln/absagen.ts';
import type { TagGeladen } from '../../logbuch/regeln/geladen.ts';
import { tagText } from '../../logbuch/regeln/logbuch/index.ts';
import { logbuchKrumen, tagAdresse } from '../../logbuch/seiten/krumen.ts';
import { ereignisseBlock, tagKopf } from '../../logbuch/seiten/tag/bloecke.ts';
import { tagesPruefungBlock } from '../../logbuch/seiten/tag/pruefung.ts';

/** One day of a trip: its plan, its check and its events. */
export async function seiteTagesabschnitt(id: string): Promise<void> {
  const tag = await daten().abschnittLaden(id);
  if (!tag) return nichtGefunden('Tag nicht gefunden');
  // TODO(routen): reiseZusammenfassung, then etaZumZiel and tagRouteAnsicht, whose failure only leaves their block out
  tagesseiteZeigen(tag);
}

function tagesseiteZeigen(tag: TagGeladen): void {
  const { abschnitt, aktivitaet } = tag;
  const { id, aktivitaetId } = abschnitt.objekt;
  const titel = tagText(abschnitt.aktuell.werte);
  seite(
    titel,
    [
      logbuchKrumen(aktivitaet, [[titel]]),
      // TODO(routen): hand tagKopf the day's row of the summary
      tagKopf(tag),
      // TODO(routen): the stage block when the summary has a row, the day route, the arrival estimate unless cancelled

      tagesPruefungBlock(tag),
      ereignisseBlock(tag),
      abschnitt.verlauf.length > 1 && verlaufBlock(abschnitt.verlauf),
    ],
    leiste(
      verweis('Zur Aktivität', aktivitaetAdresse(aktivitaetId)),
      !istStorniert(aktivitaet) &&
        verweis('Ereignis eintragen', tagAdresse(id, 'ereignis/neu'), 'knopf'),
    ),
  );
}
