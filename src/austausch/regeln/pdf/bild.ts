import { jpegInfo } from './jpeg.ts';
import { nutzB, rand } from './masse.ts';
import type { Seitenfluss } from './seitenfluss.ts';
import { alsText, type Druckwert } from './text.ts';

export type Bildangaben = { maxH?: number; unterschrift?: Druckwert };

const MAX_HOEHE = 230;
const UNTERSCHRIFT_HOEHE = 14;

/** Places a JPEG at the left margin, reduced where needed, never enlarged; false when it is none. */
export function bild(fluss: Seitenfluss, bytes: Uint8Array, o: Bildangaben): boolean {
  const info = jpegInfo(bytes);
  if (!info) return false;
  const faktor = Math.min(nutzB / info.breite, (o.maxH || MAX_HOEHE) / info.hoehe, 1);
  const hoehe = info.hoehe * faktor;
  const unterschrift = alsText(o.unterschrift);

  fluss.platz(hoehe + 6 + (unterschrift ? UNTERSCHRIFT_HOEHE : 0));
  fluss.bild({ ...info, bytes }, rand.links, fluss.y - hoehe, info.breite * faktor, hoehe);
  fluss.y -= hoehe + 4;
  if (unterschrift) {
    fluss.text(rand.links, fluss.y - 8, unterschrift, { groesse: 8, grau: true });
    fluss.y -= UNTERSCHRIFT_HOEHE;
  }
  fluss.y -= 2;
  return true;
}
