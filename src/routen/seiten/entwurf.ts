import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';

const entwuerfe = new Map<string, unknown>();

/**
 * What was typed on a page and not yet stored: every action builds the page anew, and only leaving it
 * gives that up. `lesen` gives it shortly before such a build, or nothing when all is stored; the answer
 * is what the build before has left.
 */
export function entwurf<T>(schluessel: string, lesen: () => T | undefined): T | undefined {
  const adresse = location.hash;
  const bisher = entwuerfe.get(schluessel) as T | undefined;
  beimVerlassen(() => {
    if (location.hash !== adresse) return entwuerfe.clear();
    const wert = lesen();
    if (wert === undefined) entwuerfe.delete(schluessel);
    else entwuerfe.set(schluessel, wert);
  });
  return bisher;
}
