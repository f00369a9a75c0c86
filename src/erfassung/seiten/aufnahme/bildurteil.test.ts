/*
 * Checks which fault is named first for pictures drawn in code, so no camera or canvas is needed.
 * Each case changes a few settings of one good picture.
 */
import { expect, test } from 'vitest';
import { urteilUeber } from './bildurteil.ts';

/** A card with print on it, so much of the picture wide, on a green table of its own brightness. */
function bild({ anteil = 0.8, papier = 200, schrift = 60, tisch = 110, glanz = 0 }) {
  const [width, height] = [160, 120];
  const data = new Uint8ClampedArray(width * height * 4).fill(255);
  // The share holds for each side, not the area: 0.8 leaves margins of 16 and 12 points, a card of
  // 128 by 96.
  const [randX, randY] = [(width * (1 - anteil)) / 2, (height * (1 - anteil)) / 2];
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    const aufKarte = x >= randX && x < width - randX && y >= randY && y < height - randY;
    const grau = x % 6 === 0 && y % 4 < 2 ? schrift : papier;
    const farbe = aufKarte ? [grau, grau, grau] : [tisch / 3, tisch, tisch / 3];
    // Glare fills the picture from the top: 0.08 whitens the first 1536 of 19200 points, card or
    // table alike.
    data.set(i < glanz * width * height ? [255, 255, 255] : farbe, i * 4);
  }
  return { data, width, height };
}

test.each([
  ['a good picture', {}, undefined],
  ['the dark', { papier: 60, schrift: 5, tisch: 20 }, 'Zu dunkel. Bitte mehr Licht.'],
  [
    'against the light',
    { papier: 249, schrift: 200, tisch: 240, anteil: 0.88 },
    'Zu hell. Bitte etwas abschatten.',
  ],
  [
    'a reflection',
    { glanz: 0.08 },
    'Spiegelung. Bitte das Dokument leicht kippen oder das Licht wechseln.',
  ],
  ['a shaken one', { schrift: 198, tisch: 255 }, 'Unscharf. Bitte ruhig halten.'],
  ['one from too far away', { anteil: 0.45 }, 'Zu weit weg. Bitte näher heran.'],
  ['one from too near', { anteil: 0.92 }, 'Zu nah. Das ganze Dokument soll im Bild sein.'],
])('the camera says first of %s: %o', (_, angaben, satz) => {
  // Further faults may follow in the list; a good picture has none, so its first is undefined.
  expect(urteilUeber(bild(angaben))[0]).toBe(satz);
});
