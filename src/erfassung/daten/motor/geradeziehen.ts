/*
 * Straightens a sheet photographed from the side and posts it back as a bitmap, or null where no
 * corners are found. The search runs on a small copy, the straightening on all pixels.
 */
import { blattEcken } from '../../regeln/erfassung/blattecken.ts';
import { entzerrt } from '../../regeln/erfassung/entzerren.ts';

const SUCHGROESSE = 900;

// Runs in a worker: to draw each of ten million pixels at its new place takes half a second.
addEventListener('message', ({ data: bild }: MessageEvent<ImageBitmap>) => {
  const faktor = Math.min(1, SUCHGROESSE / Math.max(bild.width, bild.height));
  const ecken = blattEcken(pixel(bild, faktor));
  if (!ecken) return postMessage(null);
  // Corners go back to full size: with a longer side of 3600 the factor is 0.25, so (100, 50)
  // becomes (400, 200).
  const gross = ecken.map(([x, y]) => [x / faktor, y / faktor] as const);
  const { data, width, height } = entzerrt(pixel(bild, 1), gross as unknown as typeof ecken);
  const flaeche = new OffscreenCanvas(width, height);
  flaeche.getContext('2d')?.putImageData(new ImageData(data, width, height), 0, 0);
  const gerades = flaeche.transferToImageBitmap();
  // Transferred, the bitmap changes owner without its pixels being copied.
  postMessage(gerades, { transfer: [gerades] });
});

function pixel(bild: ImageBitmap, faktor: number): ImageData {
  const [breite, hoehe] = [Math.round(bild.width * faktor), Math.round(bild.height * faktor)];
  const stift = new OffscreenCanvas(breite, hoehe).getContext('2d', { willReadFrequently: true });
  if (!stift) throw new Error('No drawing surface.');
  stift.imageSmoothingQuality = 'high';
  stift.drawImage(bild, 0, 0, breite, hoehe);
  return stift.getImageData(0, 0, breite, hoehe);
}
