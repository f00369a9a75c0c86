import { expect, test } from 'vitest';
import { dokumentBereich } from './dokumentbereich.ts';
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

test.each<[string, ReturnType<typeof tisch>]>([
  ['a bare table', tisch(640, 480, [])],
  ['a speck on the table', tisch(640, 480, [[300, 200, 60, 60]])],
  ['a card that fills the photo', tisch(640, 480, [[10, 10, 620, 460]])],
  ['a strip', tisch(7, 500, [])],
])('%s counts as a whole', (_, bild) => {
  expect(dokumentBereich(bild)).toBeNull();
});

test('of two equal cards the upper one wins', () => {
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
