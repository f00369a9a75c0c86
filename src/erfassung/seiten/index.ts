/** The pages on which a photo of a paper becomes a person's proof, a vehicle or a cost post. */

import { eingabeMerken } from '../../kern/seiten/ablauf/eingabe.ts';
import { kameraStoppen } from './aufnahme/kamera.ts';
import { seiteErgebnis } from './ergebnis/seite.ts';
import { sitzungBeenden, sitzungOffen } from './sitzung.ts';
import { seiteStart, seiteWeiter } from './start.ts';

export { bildUrteil } from './aufnahme/bildurteil.ts';
export { kameraStoppen } from './aufnahme/kamera.ts';
export { vorgabeSetzen } from './sitzung.ts';

/** Builds the page of an address below `#/erfassung`. */
export async function zeige([, seite]: readonly string[]): Promise<void> {
  kameraStoppen();
  if (seite === 'ergebnis' || seite === 'weiter') {
    eingabeMerken();
    return seite === 'weiter' ? seiteWeiter() : seiteErgebnis();
  }
  // The tile leads to what was photographed and not saved yet.
  if (seite === 'neu' && !sitzungOffen()) sitzungBeenden();
  return seiteStart();
}
