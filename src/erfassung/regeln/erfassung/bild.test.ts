/*
 * Paints small pictures in memory and checks how a document is found on a photo, how its corners
 * are located and how the sheet is straightened and turned grey. The brown ground comes from one
 * helper, and the slanted folded sheet is painted over an empty table made by it. The expected
 * numbers hang on the cell size: a photo 640 pixels wide has cells of 2 pixels, one 320 wide has
 * cells of 1.
 */
import { expect, test } from 'vitest';
import { blattEcken } from './blattecken.ts';
import { dokumentBereich } from './dokumentbereich.ts';
import { entzerrt } from './entzerren.ts';
import { grauNormal } from './grau.ts';

type Rechteck = readonly [x: number, y: number, b: number, h: number];

/** Light cards on a brown table. */
function tisch(width: number, height: number, karten: readonly Rechteck[]) {
  const data = new Uint8ClampedArray(width * height * 4).fill(255);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    const karte = karten.some(([kx, ky, b, h]) => x >= kx && x < kx + b && y >= ky && y < ky + h);
    data.set(karte ? [230, 235, 240] : [90, 60, 30], i * 4);
  }
  return { data, width, height };
}

test('the card is found with a small margin', () => {
  // The card covers the cells 50 to 199 across, so x is (50 - 2) * 2 = 96 and the right end (199 +
  // 3) * 2 = 404, which makes b 308. The speck fills one cell and goes, as only cells with all
  // eight neighbours set survive the shrinking.
  const bild = tisch(640, 480, [
    [10, 10, 2, 2],
    [100, 120, 300, 200],
  ]);
  expect(dokumentBereich(bild)).toEqual({
    x: 96,
    y: 116,
    b: 308,
    h: 208,
    anteil: (308 * 208) / (640 * 480),
  });
});

// The box around the speck is 68 by 68, about 1.5 % of the photo and below the 6 % needed; that of
// the large card covers 95.7 %, above the 94 % allowed. The strip is 7 cells wide, and fewer than
// 8 are refused.
test.each<[string, ReturnType<typeof tisch>]>([
  ['a bare table', tisch(640, 480, [])],
  ['a speck on the table', tisch(640, 480, [[300, 200, 60, 60]])],
  ['a card that fills the photo', tisch(640, 480, [[10, 10, 620, 460]])],
  ['a strip', tisch(7, 500, [])],
])('%s counts as a whole', (_, bild) => {
  expect(dokumentBereich(bild)).toBeNull();
});

test('of two equal cards the upper one wins', () => {
  // Areas are collected row by row and the sort is stable, so a tie goes to the one met first.
  const bild = tisch(320, 240, [
    [200, 20, 100, 80],
    [20, 130, 100, 80],
  ]);
  expect(dokumentBereich(bild)).toMatchObject({ x: 198, y: 18 });
});

function punkte(...farben: (readonly [number, number, number])[]) {
  const data = Uint8ClampedArray.from(farben.flatMap((farbe) => [...farbe, 9]));
  return { data, width: farben.length, height: 1 };
}

test('the green channel lets colours fade that grey shows', () => {
  // Black and white are among the pixels so that stretching the contrast has nothing left to
  // shift.
  const farben = [
    [255, 255, 0],
    [255, 0, 0],
    [0, 0, 0],
    [255, 255, 255],
  ] as const;
  const rot = (modus: 'grau' | 'gruen') =>
    [0, 4, 8, 12].map((i) => grauNormal(punkte(...farben), modus).data[i]);
  expect(rot('grau')).toEqual([226, 76, 0, 255]);
  expect(rot('gruen')).toEqual([255, 0, 0, 255]);
});

test('contrast is stretched, unless there is next to none', () => {
  const grau = (...stufen: number[]) =>
    Array.from(grauNormal(punkte(...stufen.map((s) => [s, s, s] as const))).data);
  expect(grau(50, 150)).toEqual([0, 0, 0, 255, 255, 255, 255, 255]);
  expect(grau(100, 110)).toEqual([100, 100, 100, 255, 110, 110, 110, 255]);
});

/** A folded sheet seen from the side, its lower half in the shade. */
function schraeg(schatten: number) {
  const ecken = [
    [120, 90],
    [520, 40],
    [560, 420],
    [90, 350],
  ] as const;
  const bild = tisch(640, 480, []);
  for (let i = 0; i < 640 * 480; i++) {
    const [x, y] = [i % 640, Math.floor(i / 640)];
    const innen = ecken.every(([ax, ay], n) => {
      const [bx, by] = ecken[(n + 1) % 4] as readonly [number, number];
      // Not negative means on the inner side of this edge, which holds only while the corners run
      // clockwise with y pointing down.
      return (bx - ax) * (y - ay) - (by - ay) * (x - ax) >= 0;
    });
    const [mitteLinks, mitteRechts] = [(90 + 350) / 2, (40 + 420) / 2];
    // The fold joins the middles of the left and right edges, (105, 220) and (540, 230); 435 is
    // their distance in x.
    const oben = y < mitteLinks + ((x - 105) / 435) * (mitteRechts - mitteLinks);
    if (innen)
      bild.data.set(oben ? [240, 230, 230] : [240, 235, 240].map((s) => s * schatten), i * 4);
  }
  return { bild, ecken };
}

test('a sheet seen from the side is found by its corners and lies straight afterwards', () => {
  const { bild, ecken } = schraeg(0.7);
  const gefunden = blattEcken(bild);
  for (const [i, [x, y]] of ecken.entries()) {
    // A missing corner counts as (0, 0), which is far from all four, so finding nothing fails too.
    expect(Math.hypot((gefunden?.[i]?.[0] ?? 0) - x, (gefunden?.[i]?.[1] ?? 0) - y)).toBeLessThan(
      6,
    );
  }
  const { data, width, height } = entzerrt(bild, ecken);
  // These are the means of opposite edges: (403 + 475) / 2 and (262 + 382) / 2.
  expect([width, height]).toEqual([439, 322]);
  const farbe = (x: number, y: number) => data[(y * width + x) * 4 + 2] ?? 0;
  // Blue tells the halves apart: 230 above the fold, 240 * 0.7 = 168 below.
  for (const x of [2, 200, 436]) expect([farbe(x, 2), farbe(x, 319)]).toEqual([230, 168]);
});

test('what has no four straight edges stays as it is', () => {
  const bild = tisch(640, 480, [
    [100, 120, 300, 200],
    [300, 60, 200, 200],
  ]);
  expect(blattEcken(bild)).toBeNull();
});

test('the two halves of a folded sheet are one document, two cards are not', () => {
  const gefaltet = tisch(640, 480, [
    [100, 120, 150, 200],
    [256, 124, 150, 200],
  ]);
  expect(dokumentBereich(gefaltet)).toMatchObject({ x: 96, b: 314 });
  const { bild, ecken } = schraeg(1);
  for (let i = 0; i < 640 * 480; i++) {
    const [x, y] = [i % 640, Math.floor(i / 640)];
    // Paints the fold in the colour of the table, so that the sheet falls into two areas that must
    // be joined again.
    if (Math.abs(y - 220 - ((x - 105) / 435) * 10) < 3) bild.data.set([90, 60, 30], i * 4);
  }
  expect(dokumentBereich(bild)?.h).toBeGreaterThan(370);
  expect(blattEcken(bild)?.[2]?.[1]).toBeCloseTo(ecken[2][1], -1);
  // The gap is as narrow as in the folded sheet, but the tops differ by 40 cells and the bottoms
  // by 35, far more than a quarter of the height.
  const karten = tisch(640, 480, [
    [100, 120, 150, 200],
    [256, 200, 150, 190],
  ]);
  expect(dokumentBereich(karten)).toMatchObject({ x: 96, b: 158 });
});
