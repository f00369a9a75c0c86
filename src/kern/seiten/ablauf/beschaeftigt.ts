import { istNotseite } from '../notfunk.ts';
import { teileVon } from '../wegweiser.ts';
import { formularOffen } from './eingabe.ts';

/** Pages that record, that somebody looks at from the helm, or that hold what was photographed. */
const VERSCHONTE = ['aktivitaet', 'erfassung'];

/** A button at work, a code that is shown only once, an open question. */
const HALTENDE = 'main [aria-busy], main [data-einmalig], dialog[open]';

/**
 * The one question before a page is opened, built anew or loaded again by itself: is somebody doing
 * something here that would be lost? What there is to tell then waits, see `spaeterMelden`.
 */
export function beschaeftigt(): boolean {
  const teile = teileVon(location.hash);
  const tageskarte = teile[0] === 'tagesabschnitt' && teile[2] === 'karte';
  const verschont = VERSCHONTE.includes(teile[0] ?? '') || tageskarte || istNotseite(teile);
  return verschont || formularOffen() || document.querySelector(HALTENDE) !== null;
}
