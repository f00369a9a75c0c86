import { fehlerSeite } from '../../kern/seiten/ablauf/fehlerseite.ts';
import { block, hilfe } from '../../kern/seiten/bloecke.ts';

const GEDULD_MS = 100;

/**
 * For a block whose first reading of many years takes long: the page waits a moment for it, then
 * opens with its heading alone, and the block takes that place when it is ready.
 */
export async function nachreichen(
  titel: string,
  bau: Promise<HTMLElement | null>,
): Promise<HTMLElement | null> {
  const platz = block(titel, hilfe('Wird geladen …'));
  const zuSpaet = new Promise<HTMLElement>((weiter) => setTimeout(weiter, GEDULD_MS, platz));
  const erstes = await Promise.race([bau, zuSpaet]);
  if (erstes === platz) {
    bau.then(
      (fertig) => platz.replaceWith(fertig ?? ''),
      (fehler) => platz.isConnected && fehlerSeite(fehler),
    );
  }
  return erstes;
}
