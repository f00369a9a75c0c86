import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { ausblendText } from '../../kern/seiten/schaltliste.ts';

type Setzen = (ausblenden: boolean) => Promise<Ergebnis>;

/** Hides or shows again; the page says on top what that means. */
export function ausblendknopf(
  ausgeblendet: boolean,
  klasse: string,
  setzen: Setzen,
  meldungen: { readonly aus: string; readonly ein: string },
): HTMLElement {
  return meldeknopf(ausblendText(ausgeblendet), klasse, {
    tun: () => setzen(!ausgeblendet),
    meldung: () => meldungen[ausgeblendet ? 'ein' : 'aus'],
  });
}
