/*
 * Checks the size and the colours that `jpegAusBlob` gives a picture. It draws on real canvases,
 * so it needs a browser.
 */
import { expect, test } from 'vitest';
import { neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { jpegInfo } from '../../austausch/regeln/pdf/index.ts';

/**
 * Nothing is painted on the canvas, so a PNG made from it is fully transparent, which the second
 * test relies on.
 */
async function bild(breite: number, hoehe: number, type = 'image/jpeg'): Promise<Blob> {
  const flaeche = new OffscreenCanvas(breite, hoehe);
  flaeche.getContext('2d');
  return flaeche.convertToBlob({ type });
}

// In the first row the factor is 1400 / 4000 = 0.35, and 3000 becomes 1050. A small picture is not
// enlarged. In the last row 1 × 0.28 would round to 0 and is held at 1.
test.each([
  [4000, 3000, 1400, 1050],
  [1000, 3000, 467, 1400],
  [800, 600, 800, 600],
  [5000, 1, 1400, 1],
])('a photo of %i × %i pixels becomes one of %i × %i', async (b, h, breite, hoehe) => {
  for (const type of ['image/jpeg', 'image/png']) {
    const jpeg = await neueTuer().jpegAusBlob(await bild(b, h, type), 1400);
    expect(jpeg && jpegInfo(jpeg), type).toMatchObject({ breite, hoehe });
  }
});

test('what is transparent becomes white, and what is no picture becomes nothing', async () => {
  const tuer = neueTuer();
  const jpeg = await tuer.jpegAusBlob(await bild(4, 4, 'image/png'), 1400);
  const stift = new OffscreenCanvas(4, 4).getContext('2d');
  // Pixels can only be read from a canvas, so the JPEG is decoded and drawn again. A null result
  // would become an empty blob and fail here.
  stift?.drawImage(await createImageBitmap(new Blob([jpeg ?? ''])), 0, 0);
  expect([...(stift?.getImageData(0, 0, 1, 1).data ?? [])]).toEqual([255, 255, 255, 255]);
  // Plain text can neither be drawn nor passed on as a JPEG, so both ways end in null.
  expect(await tuer.jpegAusBlob(new Blob(['kein Bild']), 1400)).toBeNull();
});
