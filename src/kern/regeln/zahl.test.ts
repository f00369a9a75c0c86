/*
 * Holds `runden` to its edges: halves that binary digits put slightly low, and negative halves,
 * which go up.
 */
import { expect, test } from 'vitest';
import { runden } from './zahl.ts';

test.each([
  [5 * 1.799, 2, 9],
  [1.005, 2, 1.01],
  [0.1 + 0.2, 1, 0.3],
  [8.9949, 2, 8.99],
  [-2.5, 0, -2],
  [-1.005, 2, -1],
  [1_234_567.894_9, 2, 1_234_567.89],
])('%d with %i decimals is %d', (x, stellen, gerundet) => {
  expect(runden(x, stellen)).toBe(gerundet);
});
