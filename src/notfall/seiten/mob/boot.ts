import {
  type FrischePosition,
  frischePosition,
  gpsFix,
} from '../../../kern/seiten/geraet/position.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';

/** A boat under way makes less between two fixes. */
const MERKLICH_M = 20;

/**
 * Where the boat is at a tap. A phone that has just been woken knows only where it was when it fell
 * asleep, and whoever steers back must see by how much that may be off.
 */
export function bootsposition(): FrischePosition | null {
  const position = frischePosition();
  const { zeitMs = 0, geschwindigkeit } = gpsFix ?? {};
  const seitherM = Math.round(((jetztMs() - zeitMs) / 1000) * (geschwindigkeit ?? 0));
  if (!position || seitherM < MERKLICH_M) return position;
  return { ...position, genauigkeit: (position.genauigkeit ?? 0) + seitherM };
}
