/** Parts of a picture that has been read, read once more for themselves. */

import type { Box } from '../../regeln/erfassung/index.ts';
import { erkennen } from './arbeiter.ts';
import { aufbereiten, ausschnittVon, bildLaden, zeichnen } from './bildflaeche.ts';

const ZONENZEICHEN = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789<';
const UNTEN: Box = { x0: 0, y0: 0.55, x1: 1, y1: 1 };

export async function rechteckLesen(bild: Blob, box: Box): Promise<string> {
  const text = await stelleLesen(bild, box, 900);
  return text.replace(/\s+/g, ' ').trim();
}

/** The lines of the machine-readable zone, which stands at the bottom of a card. */
export async function mrzLesen(bild: Blob, bereichUnten = UNTEN): Promise<string[]> {
  const text = await stelleLesen(bild, bereichUnten, 2400, ZONENZEICHEN);
  return text.split('\n').filter((zeile) => zeile.trim());
}

/** Small print is enlarged, at most three times. */
async function stelleLesen(
  blob: Blob,
  box: Box,
  zielbreite: number,
  nurZeichen?: string,
): Promise<string> {
  const bild = await bildLaden(blob);
  const stelle = ausschnittVon(bild, box);
  const faktor = Math.min(3, Math.max(1, zielbreite / Math.max(1, stelle.b)));
  const flaeche = zeichnen(bild, stelle, Math.max(faktor, 8 / stelle.b, 8 / stelle.h));
  bild.close();
  const { text } = await erkennen(await aufbereiten(flaeche), { nurZeichen });
  return text ?? '';
}
