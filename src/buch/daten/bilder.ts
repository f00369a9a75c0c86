import { jpegInfo } from '../../austausch/regeln/pdf/jpeg.ts';
import { abschnitt } from '../../kern/daten/daten.ts';

const QUALITAET = 0.78;
/** Cameras put a preview and their notes before the size. */
const KOPF_BYTES = 500_000;

const bilderDaten = abschnitt({
  /**
   * A picture as JPEG bytes for a PDF, upright and at most `maxPx` on its longer side. Where the
   * platform cannot draw it, a JPEG goes in as it is; anything else gives nothing.
   */
  async jpegAusBlob(blob: Blob, maxPx: number): Promise<Uint8Array<ArrayBuffer> | null> {
    try {
      return await verkleinert(blob, maxPx);
    } catch {
      return unveraendert(blob).catch(() => null);
    }
  },
});

type BilderDaten = typeof bilderDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends BilderDaten {}
}

async function verkleinert(blob: Blob, maxPx: number): Promise<Uint8Array<ArrayBuffer>> {
  const vorab = await vorverkleinerung(blob, maxPx);
  const bild = await createImageBitmap(blob, { imageOrientation: 'from-image', ...vorab });
  try {
    const faktor = Math.min(1, maxPx / Math.max(bild.width, bild.height));
    const skaliert = (seite: number) => Math.max(1, Math.round(seite * faktor));
    const flaeche = new OffscreenCanvas(skaliert(bild.width), skaliert(bild.height));
    const stift = flaeche.getContext('2d');
    if (!stift) throw new Error('No drawing surface.');
    // JPEG knows no transparency and would turn it black.
    stift.fillStyle = '#fff';
    stift.fillRect(0, 0, flaeche.width, flaeche.height);
    stift.imageSmoothingQuality = 'high';
    stift.drawImage(bild, 0, 0, flaeche.width, flaeche.height);
    const jpeg = await flaeche.convertToBlob({ type: 'image/jpeg', quality: QUALITAET });
    return new Uint8Array(await jpeg.arrayBuffer());
  } finally {
    bild.close();
  }
}

/**
 * Has the platform shrink a large photo while it decodes it, beside the page. Whether the photo must
 * still be turned is not known yet; then its longer side is only near its goal.
 */
async function vorverkleinerung(blob: Blob, maxPx: number): Promise<ImageBitmapOptions> {
  const anfang = new Uint8Array(await blob.slice(0, KOPF_BYTES).arrayBuffer());
  const { breite = 0, hoehe = 0 } = jpegInfo(anfang) ?? {};
  if (Math.max(breite, hoehe) <= maxPx) return {};
  const seite = breite > hoehe ? { resizeWidth: maxPx } : { resizeHeight: maxPx };
  return { ...seite, resizeQuality: 'high' };
}

async function unveraendert(blob: Blob): Promise<Uint8Array<ArrayBuffer> | null> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  return jpegInfo(bytes) ? bytes : null;
}
