import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';

/** By key, how to read what stands on the page. */
const stehende = new Map<string, () => unknown>();

/**
 * What was typed on a page and not yet stored: every action builds the page anew, and only leaving it
 * gives that up. `lesen` gives it, or nothing when all is stored. The answer is what stands there now,
 * up to the last letter, since the old page works until the new one takes its place.
 */
export function entwurf<T>(schluessel: string, lesen: () => T | undefined): T | undefined {
  const adresse = location.hash;
  const bisher = stehende.get(schluessel)?.() as T | undefined;
  stehende.set(schluessel, lesen);
  beimVerlassen(() => {
    if (location.hash !== adresse) stehende.clear();
  });
  return bisher;
}
