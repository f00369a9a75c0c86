/** Finds QR codes in pictures. The program comes with the application and is loaded with this page. */
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader';
import programm from 'zxing-wasm/reader/zxing_reader.wasm?url';

// Left alone it would fetch its program from the internet, just where there is none.
prepareZXingModule({ overrides: { locateFile: () => programm } });

/** The text of the first code, or nothing. The picture is reduced to `kante` pixels, never enlarged. */
export async function codeSuchen(
  quelle: CanvasImageSource,
  [breite, hoehe]: readonly [number, number],
  kante: number,
): Promise<string | null> {
  const masstab = Math.min(1, kante / Math.max(breite, hoehe));
  flaeche.width = Math.round(breite * masstab);
  flaeche.height = Math.round(hoehe * masstab);
  const stift = flaeche.getContext('2d', { willReadFrequently: true });
  if (!stift || !flaeche.width || !flaeche.height) return null;
  stift.drawImage(quelle, 0, 0, flaeche.width, flaeche.height);
  const bild = stift.getImageData(0, 0, flaeche.width, flaeche.height);
  const [code] = await readBarcodes(bild, { formats: ['QRCode'], maxNumberOfSymbols: 1 });
  return code?.text || null;
}

const flaeche = document.createElement('canvas');
