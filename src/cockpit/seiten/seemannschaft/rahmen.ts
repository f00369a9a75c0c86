/** What the pages on course and tacking share. */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { unterAktivitaet } from '../../../aktivitaeten/seiten/krumen.ts';
import { frischePosition, frischerKurs } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { Kurslage } from '../../regeln/kurswechsel.ts';

/**
 * Reads the GPS state at the time of the call, so call it when saving and do not keep the result.
 */
export function lageJetzt(): Kurslage {
  return { position: frischePosition(), ...frischerKurs() };
}

/**
 * For pages that can only explain why nothing may be entered; the trail and the way back both come
 * from unterAktivitaet.
 */
export function ohneFormular(a: AktivitaetGeladen, titel: string, ...inhalt: Kind[]): void {
  const { krumen, zurueck } = unterAktivitaet(a, titel);
  seite(titel, [krumen, h('h1', { text: titel }), inhalt], leiste(verweis('Zurück', zurueck)));
}
