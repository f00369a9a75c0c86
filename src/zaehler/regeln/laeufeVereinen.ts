import { alsListe, alsText, istTafel } from '../../kern/regeln/werte.ts';
import type { Lauf, Laufdokument } from './lauf.ts';
import * as Motoren from './motoren/index.ts';

/**
 * Two devices that had not heard of each other can switch on the same engine. It runs once, so an open
 * run that begins within another one goes; its hours would count twice. As long as nobody knows when that
 * other one ends, it keeps what has gone.
 */
export function laeufeVereinen(dokument: Laufdokument): Laufdokument {
  const gelesene = alsListe(dokument.laeufe).filter(istTafel) as unknown as Lauf[];
  const alle = gelesene.some(({ wiederStopp }) => wiederStopp !== undefined)
    ? getrennt(gelesene)
    : gelesene;
  const umfassender = (lauf: Lauf) =>
    lauf.stopp ? undefined : alle.find((anderer) => anderer !== lauf && umfasst(anderer, lauf));
  const doppelte = alle.filter(umfassender);
  if (doppelte.length === 0) return alle === gelesene ? dokument : { ...dokument, laeufe: alle };
  const laeufe = alle
    .filter((lauf) => !doppelte.includes(lauf))
    .map((lauf) => {
      const wieder = !lauf.stopp && doppelte.find((einer) => umfassender(einer) === lauf);
      return wieder ? { ...lauf, wieder } : lauf;
    });
  return { ...dokument, laeufe };
}

/** Of two versions of one run: it was over at its first stop, or where the last correction says so. */
export function geltenderLauf(einer: Lauf, anderer: Lauf): Lauf {
  const [gilt, weicht] = endetZuerst(einer, anderer) ? [einer, anderer] : [anderer, einer];
  const { wieder, stopp } = weicht;
  if (!wieder || gilt.wieder) return gilt;
  return { ...gilt, wieder, ...(gilt.stopp && { wiederStopp: stopp }) };
}

function endetZuerst(einer: Lauf, anderer: Lauf): boolean {
  // Whoever has taken two for one has corrected the later.
  const [eine, andere] = [einer, anderer].map(({ korrekturen, wieder }) =>
    wieder ? '' : alsText(alsListe(korrekturen).filter(istTafel).at(-1)?.['korrigiertAm']),
  ) as [string, string];
  if (eine !== andere) return eine > andere;
  return !!einer.stopp && !(anderer.stopp && anderer.stopp <= einer.stopp);
}

/** Where a run was over before the engine was switched on again, those are two. */
function getrennt(laeufe: readonly Lauf[]): Lauf[] {
  const jeId = new Map<string, Lauf>();
  const dazu = (lauf: Lauf) => {
    const bisheriger = jeId.get(lauf.id);
    jeId.set(lauf.id, bisheriger ? geltenderLauf(lauf, bisheriger) : lauf);
  };
  for (const { wieder, wiederStopp, ...lauf } of laeufe) {
    if (!wieder || wiederStopp === undefined) dazu(wieder ? { ...lauf, wieder } : lauf);
    else {
      dazu(lauf);
      const stunden = wiederStopp && Motoren.laufStunden(wieder.start, wiederStopp);
      const zweiter = { ...wieder, stopp: wiederStopp, stunden: stunden || null };
      if (lauf.stopp && lauf.stopp < wieder.start) dazu(zweiter);
    }
  }
  return [...jeId.values()];
}

function umfasst(anderer: Lauf, { komponenteId, start, id }: Lauf): boolean {
  if (anderer.komponenteId !== komponenteId) return false;
  const frueher = anderer.start < start || (anderer.start === start && anderer.id < id);
  return frueher && (!anderer.stopp || anderer.stopp > start);
}
