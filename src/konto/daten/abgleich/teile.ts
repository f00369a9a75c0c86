import type { Satz } from '../../../kern/regeln/saetze.ts';
import { istTeil, type Teil } from '../../regeln/dokumentteile.ts';
import { beideVersionen, inFolgeVon, type Vereintes } from '../../regeln/vereint/teile.ts';
import { verschlossenerBlock } from './stand.ts';

/** What comes of an entry of a settings document that has changed both here and at the service. */
export function teilVereinen(eigener: Satz, dortiger: Satz): Vereintes<Satz> {
  // What was typed here lies beside the block until that can be opened.
  if (verschlossenerBlock(dortiger)) return { gilt: dortiger, eigenes: null };
  const { geheim: _, ...getippter } = eigener as Satz & { readonly geheim?: string };
  return beideVersionen<Satz>(getippter, dortiger);
}

/** Law 6: what takes the place of an entry that is closed to this device stands beside its block. */
export function anStelleVon<T extends Satz | Teil>(neuer: T, bisheriger: Satz | null = null): T {
  if (!bisheriger || !istTeil(neuer.id)) return neuer;
  const block = verschlossenerBlock(bisheriger);
  return { ...inFolgeVon(neuer, bisheriger), ...(block && { geheim: block }) };
}
