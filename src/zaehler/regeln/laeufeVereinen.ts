import { alsListe, alsText, istTafel } from '../../kern/regeln/werte.ts';
import type { Lauf, Laufdokument } from './lauf.ts';

/**
 * Two devices that had not heard of each other can switch on the same engine. It runs once, so an open
 * run that begins within another one goes; its hours would count twice.
 */
export function laeufeVereinen(dokument: Laufdokument): Laufdokument {
  const alle = alsListe(dokument.laeufe).filter(istTafel) as unknown as Lauf[];
  const doppelt = (lauf: Lauf) =>
    !lauf.stopp && alle.some((anderer) => anderer !== lauf && umfasst(anderer, lauf));
  return alle.some(doppelt)
    ? { ...dokument, laeufe: alle.filter((lauf) => !doppelt(lauf)) }
    : dokument;
}

/** Of two versions of one run: it was over at its first stop, or where the last correction says so. */
export function geltenderLauf(einer: Lauf, anderer: Lauf): Lauf {
  const [eine, andere] = [einer, anderer].map(({ korrekturen }) =>
    alsText(alsListe(korrekturen).filter(istTafel).at(-1)?.['korrigiertAm']),
  ) as [string, string];
  if (eine !== andere) return eine > andere ? einer : anderer;
  return einer.stopp && !(anderer.stopp && anderer.stopp <= einer.stopp) ? einer : anderer;
}

function umfasst(anderer: Lauf, { komponenteId, start, id }: Lauf): boolean {
  if (anderer.komponenteId !== komponenteId) return false;
  const frueher = anderer.start < start || (anderer.start === start && anderer.id < id);
  return frueher && (!anderer.stopp || anderer.stopp > start);
}
