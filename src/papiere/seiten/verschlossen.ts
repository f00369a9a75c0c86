import type { Eintrag } from '../../kern/regeln/verlauf.ts';
import { hilfe } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { istUnversiegelt, istVerschlossen } from '../../konto/regeln/dienstform/ungesehen.ts';

/** Why values that others can read are missing here; nothing when nobody knows more. */
export function verschlossenes(aktuell: Eintrag): HTMLElement | null {
  if (istVerschlossen(aktuell)) {
    return hilfe(
      'Weitere Angaben sind verschlüsselt. Gib das Schlüsselwort ein (dasselbe wie auf deinem ersten Gerät), dann öffnen sie sich beim nächsten Abgleich. ',
      verweis('Zum Konto', '#/konto'),
    );
  }
  if (!istUnversiegelt(aktuell)) return null;
  return hilfe(
    'Weitere Angaben können auf dem Gerät liegen, auf dem sie eingetragen wurden. Sie kommen erst mit einem Schlüsselwort hierher. ',
    verweis('Zum Konto', '#/konto'),
  );
}
