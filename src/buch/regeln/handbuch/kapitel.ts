/*
 * Joins the chapter titles with their texts into one bilingual list and cuts a single chapter out
 * of it in the language asked for. KAPITEL is built once, when the module loads, in the order of
 * TITEL. kapitel() looks up the position of an id there and reads the same position in the names
 * from inhaltsliste(), so both lists must keep one order. The blocks then pass through
 * inSprache(), which turns a block with both languages into a view with plain text, points or a
 * picture id.
 */
import type { BildId, Block } from './bloecke.ts';
import { TEXTE } from './kapitel/index.ts';
import { type JeSprache, sprache } from './sprache.ts';
import { inhaltsliste, type Kapitelname, TITEL } from './titel.ts';

export interface Kapitel {
  /**
   * The key that ties a title to its blocks in TEXTE, and the value that kapitel() compares with.
   */
  readonly id: string;
  readonly titel: JeSprache;
  readonly bloecke: readonly Block[];
}

/** The manual. The texts cite each other by their place in this list. */
export const KAPITEL: readonly Kapitel[] = TITEL.map(({ id, ...titel }) => ({
  id,
  titel,
  bloecke: TEXTE[id],
}));

/** A block in one language. */
export type Blockansicht =
  | { readonly typ: 'p' | 'kopf' | 'hinweis'; readonly text: string }
  | { readonly typ: 'liste' | 'schritte'; readonly punkte: readonly string[] }
  | { readonly typ: 'bild'; readonly text: string; readonly bild: BildId };

export interface Kapitelansicht extends Kapitelname {
  readonly bloecke: readonly Blockansicht[];
  /**
   * Null in the first chapter, as naechstes is in the last; a page can tell from this that there
   * is nothing to turn to.
   */
  readonly vorher: Kapitelname | null;
  readonly naechstes: Kapitelname | null;
}

/** A chapter in one language, with its neighbours; nothing when none has that identifier. */
export function kapitel(id: unknown, s?: unknown): Kapitelansicht | null {
  // The id may be of any type. The strict comparison lets a number or undefined match nothing, and
  // findIndex then gives -1.
  const i = KAPITEL.findIndex((k) => k.id === id);
  const namen = inhaltsliste(s);
  // With i = -1 this reads namen[-1], which is undefined in an array, so an unknown id ends in the
  // null below without a check of its own.
  const name = namen[i];
  if (!name) return null;
  // The neighbours need no bounds check: for i = 0 vorher reads namen[-1], and in a list of 20 the
  // last chapter, i = 19, reads namen[20]; both are undefined and become null. The raw s goes to
  // inhaltsliste() for the names and through sprache() for the blocks, so title and text share a
  // language only while both read s alike.
  return {
    ...name,
    bloecke: (KAPITEL[i]?.bloecke ?? []).map((block) => inSprache(block, sprache(s))),
    vorher: namen[i - 1] ?? null,
    naechstes: namen[i + 1] ?? null,
  };
}

/**
 * The tests on typ narrow the union step by step: pictures first, because they carry an id besides
 * their text, then the two types whose language entry is an array. What is left has a single
 * string per language. A new block type that holds an array needs a branch before the last return.
 */
function inSprache(block: Block, s: keyof JeSprache): Blockansicht {
  if (block.typ === 'bild') return { typ: block.typ, text: block[s], bild: block.id };
  if (block.typ === 'liste' || block.typ === 'schritte') {
    // The array is handed on, not copied. The view shares it with KAPITEL, so a caller that
    // changed it would change the manual itself.
    return { typ: block.typ, punkte: block[s] };
  }
  return { typ: block.typ, text: block[s] };
}
