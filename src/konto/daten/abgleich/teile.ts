import type { Satz } from '../../../kern/regeln/saetze.ts';
import { beideVersionen, type Vereintes } from '../../regeln/vereint/teile.ts';
import { verschlossenerBlock } from './stand.ts';

/** What comes of an entry of a settings document that has changed both here and at the service. */
export function teilVereinen(eigener: Satz, dortiger: Satz): Vereintes<Satz> {
  // What was typed here lies beside the block until that can be opened.
  if (verschlossenerBlock(dortiger)) return { gilt: dortiger, eigenes: null };
  return beideVersionen(eigener, dortiger);
}
