import type { Daten } from '../../../kern/daten/daten.ts';
import type { Dienstantwort } from '../../../konto/daten/senden.ts';

/** This device, while it is signed in. */
export async function mobAngemeldet(tuer: Daten): Promise<string | null> {
  const [{ kontoToken }, geraet] = await Promise.all([tuer.rcGeraet(), tuer.geraetKennung()]);
  return kontoToken ? geraet : null;
}

/**
 * A network that answers everything with a page of its own has told nobody: only an answer that
 * holds what its call was promised counts.
 */
export function erfuellt(antwort: Dienstantwort, feld: string): Dienstantwort {
  if (!antwort.ok || feld in antwort.json) return antwort;
  const fehler = 'Der Dienst hat nicht geantwortet.';
  return { ok: false, fehler, status: undefined, feld: undefined, anmeldung: null };
}
