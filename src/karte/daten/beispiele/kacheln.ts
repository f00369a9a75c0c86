import { onTestFinished } from 'vitest';
import { type Kachel, urlVon } from '../../regeln/karte/index.ts';
import { CACHE_NAME } from '../../regeln/kartenablage.ts';

/** A tile of four fields, by rows; with one colour it is plain. */
export function kachelbild(...farben: string[]): Promise<Blob> {
  const flaeche = new OffscreenCanvas(256, 256);
  const stift = flaeche.getContext('2d') as OffscreenCanvasRenderingContext2D;
  for (let i = 0; i < 4; i++) {
    stift.fillStyle = farben[i % farben.length] ?? 'black';
    stift.fillRect((i % 2) * 128, (i >> 1) * 128, 128, 128);
  }
  return flaeche.convertToBlob();
}

/** A store of tiles that has just these. */
export function vorrat(kacheln: readonly Kachel[], bild: Blob) {
  const adressen = new Set(kacheln.map(urlVon));
  return { blob: async (url: string) => (adressen.has(url) ? bild : null) };
}

export function farbeBei(bild: CanvasImageSource, x: number, y: number): number[] {
  const stift = new OffscreenCanvas(1, 1).getContext('2d') as OffscreenCanvasRenderingContext2D;
  stift.drawImage(bild, -x, -y);
  // To the nearest of none, half and full: JPEG is not exact.
  return [...stift.getImageData(0, 0, 1, 1).data.slice(0, 3)].map((n) => Math.round(n / 128) / 2);
}

export async function leererCache(): Promise<void> {
  await caches.delete(CACHE_NAME);
  onTestFinished(() => void caches.delete(CACHE_NAME));
}
