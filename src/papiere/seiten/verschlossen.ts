/*
 * Picks the hint for an entry whose values are locked or not yet sealed, and adds a link to the
 * account page. The locked case is asked first, so it wins if both hold.
 */
import type { Eintrag } from '../../kern/regeln/verlauf.ts';
import { hilfe } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { istUnversiegelt, istVerschlossen } from '../../konto/regeln/dienstform/ungesehen.ts';

/** Why values that others can read are missing here; nothing when nobody knows more. */
export function verschlossenes(aktuell: Eintrag): HTMLElement | null {
  const warum = istVerschlossen(aktuell)
    ? 'Weitere Angaben sind verschlüsselt. Gib das Schlüsselwort ein (dasselbe wie auf deinem ersten Gerät), dann öffnen sie sich beim nächsten Abgleich.'
    : istUnversiegelt(aktuell) &&
      'Weitere Angaben können auf dem Gerät liegen, auf dem sie eingetragen wurden. Sie kommen erst mit einem Schlüsselwort hierher.';
  // When neither case holds, warum is false and not a text, and the test turns it into null.
  return warum ? hilfe(warum, ' ', h('a', { href: '#/konto', text: 'Zum Konto' })) : null;
}
