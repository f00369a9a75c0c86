/*
 * Turns a loaded logbook into short display rows. Entries other than an 'ereignis' that lie after
 * the current minute are dropped before the newest are picked, so they take up none of the
 * requested places.
 */
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import { letzteEreignisse } from '../../logbuch/regeln/logbuch/index.ts';

export const KEIN_EINTRAG = 'Noch kein Eintrag.';

/**
 * The newest entries of all days, each as its moment and what happened. A handover that is planned has
 * not.
 */
export function letzteEintraege(
  lb: LogbuchGeladen,
  anzahl: number,
): { wann: string; was: string }[] {
  const jetzt = weltMinute(daten().jetzt());
  const abschnitte = lb.abschnitte.map((tag) => ({
    ...tag,
    ereignisse: tag.ereignisse.filter(
      ({ art, geschehen }) => art === 'ereignis' || weltMinute(geschehen) <= jetzt,
    ),
  }));
  return letzteEreignisse(abschnitte, anzahl).map((zeile) => {
    // Today's entries yield false here, which the filter below removes: one at 14:05 reads "14:05
    // Uhr", an older one has the shortened date in front.
    const tag = zeile.datum !== daten().heute() && datum(zeile.datum).slice(0, 6);
    return {
      wann: [tag, zeile.zeit && `${zeile.zeit} Uhr`].filter(Boolean).join(' '),
      was: zeile.text ? `${zeile.artName}: ${zeile.text}` : zeile.artName,
    };
  });
}
