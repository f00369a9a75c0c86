/*
 * Ticked entries keep their stored order, unticked ones drop out, new ones follow, and a missing
 * stored list changes nothing.
 */
import { expect, test } from 'vitest';
import { inGespeicherterFolge } from './ungezeigtes.ts';

test.each([
  [
    ['a', 'b'],
    ['b', 'x', 'a'],
    ['b', 'a'],
  ],
  [['a', 'b', 'c'], ['c'], ['c', 'a', 'b']],
  [['a'], null, ['a']],
])('the boxes %j of the stored list %j give %j', (gewaehlt, gespeichert, liste) => {
  expect(inGespeicherterFolge(gewaehlt, gespeichert)).toEqual(liste);
});
