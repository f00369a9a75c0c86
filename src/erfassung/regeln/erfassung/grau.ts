import type { Bild } from './dokumentbereich.ts';

/** `gruen` lets coloured patterns in the background fade, `binaer` fine ones. */
export type Modus = 'grau' | 'gruen' | 'binaer';

/** Turns the picture, in place, into a grey one that goes from black to white. */
export function grauNormal<B extends Bild>(bild: B, modus: Modus = 'grau'): B {
  const { data } = bild;
  const grau = new Uint8ClampedArray(bild.width * bild.height);
  const stufen = new Uint32Array(256);
  for (let i = 0; i < grau.length; i++) {
    const gruen = data[i * 4 + 1] ?? 0;
    const hell = 0.299 * (data[i * 4] ?? 0) + 0.587 * gruen + 0.114 * (data[i * 4 + 2] ?? 0);
    const stufe = modus === 'gruen' ? gruen : Math.round(hell);
    grau[i] = stufe;
    stufen[stufe] = (stufen[stufe] ?? 0) + 1;
  }
  const gestreckt = streckung(stufen, grau.length);
  for (let i = 0; i < grau.length; i++) grau[i] = gestreckt[grau[i] ?? 0] ?? 0;
  const fertig = modus === 'binaer' ? schwarzWeiss(grau, bild) : grau;
  for (let i = 0; i < fertig.length; i++) {
    const stufe = fertig[i] ?? 0;
    data[i * 4] = stufe;
    data[i * 4 + 1] = stufe;
    data[i * 4 + 2] = stufe;
    data[i * 4 + 3] = 255;
  }
  return bild;
}

/** The new grey of each of the 256: all but the darkest and the brightest percent are spread. */
function streckung(stufen: Uint32Array, anzahl: number): number[] {
  const grenze = (folge: readonly number[]) => {
    let bisher = 0;
    for (const stufe of folge) {
      bisher += stufen[stufe] ?? 0;
      if (bisher > anzahl / 100) return stufe;
    }
    return 0;
  };
  const alle = Array.from(stufen, (_, stufe) => stufe);
  let dunkel = grenze(alle);
  let hell = grenze(alle.toReversed());
  if (hell - dunkel < 20) [dunkel, hell] = [0, 255];
  return alle.map((stufe) => {
    const neue = Math.round(((stufe - dunkel) * 255) / (hell - dunkel));
    return Math.min(255, Math.max(0, neue));
  });
}

/** Smoothed, except at the edge, so that a fine pattern gives neither black nor white dots. */
function schwarzWeiss(grau: Uint8ClampedArray, { width, height }: Bild): Uint8ClampedArray {
  const fertig = grau.slice();
  const bei = (i: number) => grau[i] ?? 0;
  for (let y = 1; y < height - 1; y++) {
    for (let i = y * width + 1; i < (y + 1) * width - 1; i++) {
      const umher = bei(i - 1) + bei(i + 1) + bei(i - width) + bei(i + width);
      fertig[i] = (4 * bei(i) + umher) >> 3 || bei(i);
    }
  }
  for (let i = 0; i < fertig.length; i++) fertig[i] = (fertig[i] ?? 0) < 128 ? 0 : 255;
  return fertig;
}
