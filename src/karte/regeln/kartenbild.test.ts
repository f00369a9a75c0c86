/*
 * Checks that the zoom follows the content up to maxZoom.
 */
import { expect, test } from 'vitest';
import { bildausschnitt, imBild } from './kartenbild.ts';

test('a rescue within a few boat lengths fills its picture, and a trip keeps its surroundings', () => {
  const marker = [54.5, 54.5003].map((breite) => {
    return { breite, laenge: 10, symbol: 'X', farbe: '' };
  });
  // Both markers share a longitude, so the height alone decides the zoom.
  const nah = bildausschnitt({ marker, maxZoom: 19 }, 1200, 800);
  const [oben, unten] = marker.map(({ breite, laenge }) => nah && imBild(nah, breite, laenge)[1]);
  expect(Math.abs((oben ?? 0) - (unten ?? 0))).toBeGreaterThan(150);
  // Without maxZoom the default of 15 holds.
  expect(bildausschnitt({ marker }, 1200, 800)?.z).toBe(15);
});
