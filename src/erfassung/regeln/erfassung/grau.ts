import type { Bild } from './dokumentbereich.ts';

/**
 * `gruen` lets coloured patterns in the background fade, `binaer` fine ones, and `flach` shadows and
 * the shine of a lamp.
 */
export type Modus = 'grau' | 'gruen' | 'binaer' | 'flach';

/** A byte for each pixel, row by row. */
export type Graubild = {
  readonly data: Uint8Array;
  readonly width: number;
  readonly height: number;
};

/** Of 255: how bright the paper then is, and how dark it can be before it counts as black. */
const PAPIER = 215;
const DUNKELSTES = 12;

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
  const fertig = aufbereitet(grau, bild, modus);
  for (let i = 0; i < fertig.length; i++) {
    const stufe = fertig[i] ?? 0;
    data[i * 4] = stufe;
    data[i * 4 + 1] = stufe;
    data[i * 4 + 2] = stufe;
    data[i * 4 + 3] = 255;
  }
  return bild;
}

/** Of a picture that is grey already. */
export function grauwerte({ data, width, height }: Bild): Graubild {
  const grau = new Uint8Array(width * height);
  for (let i = 0; i < grau.length; i++) grau[i] = data[i * 4] ?? 0;
  return { data: grau, width, height };
}

/** In the plainest format there is, which costs no encoding. */
export function alsPgm({ data, width, height }: Graubild): Blob {
  return new Blob([`P5 ${width} ${height} 255\n`, data as Uint8Array<ArrayBuffer>]);
}

function aufbereitet(grau: Uint8ClampedArray, bild: Bild, modus: Modus): Uint8ClampedArray {
  if (modus === 'binaer') return schwarzWeiss(grau, bild);
  return modus === 'flach' ? ausgeleuchtet(grau, bild) : grau;
}

/** Every spot is as bright as the paper around it. */
function ausgeleuchtet(grau: Uint8ClampedArray, { width, height }: Bild): Uint8ClampedArray {
  const umkreis = Math.round(Math.max(width, height) / 50);
  const reihen = gemittelt(
    grau,
    { anzahl: height, abstand: width, laenge: width, schritt: 1 },
    umkreis,
  );
  const papier = gemittelt(
    reihen,
    { anzahl: width, abstand: 1, laenge: height, schritt: width },
    umkreis,
  );
  return grau.map((stufe, i) => (PAPIER * stufe) / Math.max(DUNKELSTES, papier[i] ?? 0));
}

/** The means of each pixel and its neighbours on both sides, along the lines of one direction. */
function gemittelt(
  stufen: Uint8ClampedArray,
  linien: { anzahl: number; abstand: number; laenge: number; schritt: number },
  umkreis: number,
): Uint8ClampedArray {
  const { anzahl, abstand, laenge, schritt } = linien;
  const mittel = new Uint8ClampedArray(stufen.length);
  for (let linie = 0; linie < anzahl; linie++) {
    const ab = linie * abstand;
    let summe = 0;
    let pixel = 0;
    for (let i = -umkreis; i < laenge; i++) {
      const neues = i + umkreis;
      const altes = i - umkreis - 1;
      if (neues < laenge) {
        summe += stufen[ab + neues * schritt] ?? 0;
        pixel++;
      }
      if (altes >= 0) {
        summe -= stufen[ab + altes * schritt] ?? 0;
        pixel--;
      }
      if (i >= 0) mittel[ab + i * schritt] = summe / pixel;
    }
  }
  return mittel;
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
