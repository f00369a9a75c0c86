import { enc } from '../../../kern/seiten/wegweiser.ts';
import { STANDARD_SPRACHE } from '../../regeln/handbuch/sprache.ts';

/** The address of a chapter, or of the contents. Only another language than German is named in it. */
export function handbuchLink(kap?: string | null, sp?: string | null): string {
  const seite = kap ? `#/handbuch/${enc(kap)}` : '#/handbuch';
  return sp && sp !== STANDARD_SPRACHE ? `${seite}?sprache=${enc(sp)}` : seite;
}
