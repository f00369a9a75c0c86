/*
 * Draws the given lines of text onto a tilted sheet inside the page's browser and returns the
 * picture as an in-memory JPEG. Only base64 text crosses back to Node, where it becomes the
 * buffer.
 */
import type { Page } from 'playwright';
import type { Datei } from './saison/nutzer.ts';

/** A printed paper on a table, a little askew. */
export async function papierfoto(seite: Page, zeilen: readonly string[]): Promise<Datei> {
  const base64 = await seite.evaluate(async (zeilen) => {
    const flaeche = new OffscreenCanvas(1500, 1900);
    const stift = flaeche.getContext('2d');
    if (!stift) throw new Error('no drawing surface');
    stift.fillStyle = '#6b4a2c';
    stift.fillRect(0, 0, 1500, 1900);
    stift.translate(750, 950);
    stift.rotate(0.02);
    stift.fillStyle = '#fdfdfa';
    stift.fillRect(-600, -800, 1200, 1600);
    stift.fillStyle = '#222';
    stift.font = '34px sans-serif';
    // The sheet ends at 800, so index 19, at -650 + 19 * 75 = 775, is the last line on it.
    for (const [i, zeile] of zeilen.entries()) stift.fillText(zeile, -500, -650 + i * 75);
    const bild = await flaeche.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
    const bytes = new Uint8Array(await bild.arrayBuffer());
    return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
  }, zeilen);
  return { name: 'foto.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(base64, 'base64') };
}
