/** Photos as drawing surfaces: cut out, scaled, turned, and grey for the engine. */

import {
  alsPgm,
  type Box,
  dokumentBereich,
  grauNormal,
  grauwerte,
  type Modus,
  type Platz,
} from '../../regeln/erfassung/index.ts';

/** A part of a photo in its pixels; `ganz` when it is all of it. */
export type Ausschnitt = {
  readonly x: number;
  readonly y: number;
  readonly b: number;
  readonly h: number;
  readonly ganz: boolean;
};

const SUCHGROESSE = 900;
/** A photo with a longer side than this becomes smaller before anything else. */
const RIESIG = 5000;
const GENUG = 4000;

/** Upright, as the camera held it. */
export async function bildLaden(blob: Blob): Promise<ImageBitmap> {
  const bild = await geoeffnet(blob);
  const { b, h } = ganzesBild(bild);
  if (Math.max(b, h) <= RIESIG) return bild;
  return verkleinert(bild, begrenzt({ b, h }, GENUG)).catch(() => geoeffnet(blob));
}

async function geoeffnet(blob: Blob): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(blob, { imageOrientation: 'from-image' }).catch(() =>
      createImageBitmap(blob),
    );
  } catch {
    throw new Error('Das Bild konnte nicht gelesen werden.');
  }
}

function verkleinert(bild: ImageBitmap, faktor: number): Promise<ImageBitmap> {
  const arbeiter = new Worker(new URL('./verkleinern.ts', import.meta.url), { type: 'module' });
  return beantwortet(arbeiter, { bild, faktor }, [bild]);
}

/** The sheet alone, straight, where the photo shows one from the side. */
export async function geradeGezogen(bild: ImageBitmap): Promise<ImageBitmap | null> {
  const arbeiter = new Worker(new URL('./geradeziehen.ts', import.meta.url), { type: 'module' });
  return beantwortet<ImageBitmap | null>(arbeiter, bild).catch(() => null);
}

/** All that is written on it, laid out anew for the engine; the surface is used up. */
export function schriftbogen(
  flaeche: OffscreenCanvas,
): Promise<{ readonly bild: Blob; readonly plaetze: readonly Platz[] }> {
  const arbeiter = new Worker(new URL('./auslegen.ts', import.meta.url), { type: 'module' });
  const bild = flaeche.transferToImageBitmap();
  return beantwortet(arbeiter, bild, [bild]);
}

async function beantwortet<T>(
  arbeiter: Worker,
  frage: unknown,
  uebergeben: Transferable[] = [],
): Promise<T> {
  try {
    return await new Promise<T>((fertig, gescheitert) => {
      arbeiter.onmessage = ({ data }) => fertig(data);
      arbeiter.onerror = gescheitert;
      arbeiter.postMessage(frage, uebergeben);
    });
  } finally {
    arbeiter.terminate();
  }
}

export function ganzesBild({ width, height }: ImageBitmap): Ausschnitt {
  return { x: 0, y: 0, b: width, h: height, ganz: true };
}

export function ausschnittVon({ width, height }: ImageBitmap, box: Box): Ausschnitt {
  return {
    x: box.x0 * width,
    y: box.y0 * height,
    b: (box.x1 - box.x0) * width,
    h: (box.y1 - box.y0) * height,
    ganz: false,
  };
}

/** Where the document lies on the photo, or the whole photo where that can't be told. */
export async function ausschnittFinden(bild: ImageBitmap): Promise<Ausschnitt> {
  const ganz = ganzesBild(bild);
  const kopie = zeichnen(bild, ganz, begrenzt(ganz, SUCHGROESSE));
  await luftholen();
  const bereich = dokumentBereich(pixel(kopie));
  await luftholen();
  if (!bereich) return ganz;
  const faktor = bild.width / kopie.width;
  const gross = (wert: number) => Math.round(wert * faktor);
  const { x, y, b, h } = bereich;
  return { x: gross(x), y: gross(y), b: gross(b), h: gross(h), ganz: false };
}

/** The factor that brings the longer side down to `maximal`; nothing is ever made larger. */
export function begrenzt({ b, h }: Pick<Ausschnitt, 'b' | 'h'>, maximal: number): number {
  return Math.min(1, maximal / Math.max(b, h));
}

/** A part of a picture on a surface of its own, scaled and turned clockwise by so many degrees. */
export function zeichnen(
  quelle: CanvasImageSource,
  { x, y, b, h }: Pick<Ausschnitt, 'x' | 'y' | 'b' | 'h'>,
  faktor: number,
  drehung = 0,
): OffscreenCanvas {
  const [breite, hoehe] = [seite(b * faktor), seite(h * faktor)];
  const quer = Math.abs(Math.round(drehung / 90)) % 2 === 1;
  const flaeche = quer ? new OffscreenCanvas(hoehe, breite) : new OffscreenCanvas(breite, hoehe);
  const stift = stiftFuer(flaeche);
  stift.translate(flaeche.width / 2, flaeche.height / 2);
  stift.rotate((drehung * Math.PI) / 180);
  stift.drawImage(quelle, x, y, b, h, -breite / 2, -hoehe / 2, breite, hoehe);
  return flaeche;
}

export function stiftFuer(flaeche: OffscreenCanvas): OffscreenCanvasRenderingContext2D {
  const stift = flaeche.getContext('2d', { willReadFrequently: true });
  if (!stift) throw new Error('Das Bild konnte nicht gelesen werden.');
  stift.imageSmoothingQuality = 'high';
  return stift;
}

/**
 * The surface as a grey picture. Millions of pixels take their time: between its steps the page can
 * answer a finger.
 */
export async function aufbereiten(flaeche: OffscreenCanvas, modus?: Modus): Promise<Blob> {
  await luftholen();
  const farbig = pixel(flaeche);
  await luftholen();
  const grau = grauNormal(farbig, modus);
  await luftholen();
  return alsPgm(grauwerte(grau));
}

export function alsJpeg(flaeche: OffscreenCanvas, quality = 0.9): Promise<Blob> {
  return flaeche.convertToBlob({ type: 'image/jpeg', quality });
}

function pixel(flaeche: OffscreenCanvas): ImageData {
  return stiftFuer(flaeche).getImageData(0, 0, flaeche.width, flaeche.height);
}

function seite(laenge: number): number {
  return Math.max(1, Math.round(laenge));
}

function luftholen(): Promise<unknown> {
  return new Promise((weiter) => setTimeout(weiter));
}
