/** The short blocks on the pages of a trip and of a vehicle. They read nothing. */
import { block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';

/**
 * A cancelled trip changes only the wording of the link, from opening to looking at it. The
 * address stays the same, so the page of its checks remains within reach.
 */
export function reisecheckKurzBlock(aktivitaetId: string, storniert: boolean): HTMLElement {
  return block(
    'Reisecheck',
    hilfe(
      'Prüft online, was für diese Reise nötig ist, und vergleicht es mit deiner Besatzung, deinen Nachweisen und deinem Fahrzeug.',
    ),
    knopfreihe(
      verweis(storniert ? 'Ansehen' : 'Reisecheck öffnen', `#/reisecheck/${enc(aktivitaetId)}`),
    ),
  );
}

/**
 * The address names no check, so the page behind it shows the newest one. The id is encoded, as it
 * becomes part of a path.
 */
export function grundcheckKurzBlock(id: string): HTMLElement {
  return block(
    'Grundcheck',
    hilfe(
      'Zeigt, was dieses Fahrzeug an seinem Heimatort an Papieren und Grundausrüstung braucht, und vergleicht es mit deinen Eintragungen.',
    ),
    knopfreihe(verweis('Grundcheck öffnen', `#/fahrzeug/${enc(id)}/grundcheck`)),
  );
}
