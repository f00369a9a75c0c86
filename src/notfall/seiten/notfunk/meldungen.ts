import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, block } from '../../../kern/seiten/bloecke.ts';
import type { Funknotiz } from '../../regeln/notfunk/dokumente.ts';

/** The distress calls of a boat that no logbook holds. */
export function notfunkMeldungen(notizen: readonly Funknotiz[]): HTMLElement | null {
  if (notizen.length === 0) return null;
  return block(
    'Notfunk-Meldungen',
    notizen.map(({ datum, text }) => absatz(`${Hilfen.datum(datum)}: ${text}`)),
  );
}
