import type { Satz } from '../../../kern/regeln/saetze.ts';
import { inhaltVon } from '../../regeln/dokumentteile.ts';
import { beideVersionen } from '../../regeln/vereint/teile.ts';
import { type Satzstand, verschlossenerBlock } from './stand.ts';

/** What comes of an entry of a settings document that has changed both here and at the service. */
export function teilVereinen(
  eigener: Satz,
  dortiger: Satz,
  stand: Satzstand | null,
): { readonly satz: Satz; readonly t: unknown; readonly verdraengt: Satz | null } {
  // What was typed here lies beside the block until that can be opened.
  if (verschlossenerBlock(dortiger)) return { satz: dortiger, t: stand?.t, verdraengt: null };
  const { gilt, eigenes } = beideVersionen(eigener, dortiger, stand?.t);
  return { satz: gilt, t: inhaltVon(dortiger)?.wert, verdraengt: eigenes };
}
