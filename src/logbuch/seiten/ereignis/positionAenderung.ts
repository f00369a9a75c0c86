/*
 * Turns the history of an entry into a list of sentences about its position changes. The block
 * asks the sentence function about each step and gets null for a step without such a change.
 */
import { zeitpunkt } from '../../../kern/regeln/hilfen/index.ts';
import type { Eintrag, Verlaufsschritt } from '../../../kern/regeln/verlauf.ts';
import { absatz, block } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { type PositionAenderung, positionAenderungText } from '../../regeln/logbuch/index.ts';

/** Who moved the position of an event, when and why; nothing when nobody did. */
export function positionAenderungBlock(verlauf: readonly Verlaufsschritt[]): HTMLElement | null {
  // An empty array makes flatMap drop the step, so no empty list item is left behind.
  const zeilen = verlauf.flatMap(({ eintrag }) => {
    const satz = positionAenderungSatz(eintrag);
    return satz ? [h('li', null, satz)] : [];
  });
  // With no sentence the heading goes too.
  return zeilen.length > 0 ? block('Änderungen der Position', h('ul', null, zeilen)) : null;
}

export function positionAenderungSatz({
  positionAenderung,
}: Eintrag & { readonly positionAenderung?: PositionAenderung }): HTMLElement | null {
  return positionAenderung ? absatz(positionAenderungText(positionAenderung, zeitpunkt)) : null;
}
