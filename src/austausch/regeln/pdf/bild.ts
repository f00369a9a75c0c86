import { jpegInfo } from './jpeg.ts';
import { nutzB, rand } from './masse.ts';
import type { Seitenfluss } from './seitenfluss.ts';
import { alsText, type Druckwert } from './text.ts';

export interface Bildangaben {
  readonly maxH?: number;
  /** It may be reduced to this height, if it then still fits on the page. */
  readonly minH?: number;
  readonly unterschrift?: Druckwert;
}

const MAX_HOEHE = 230;
const UNTERSCHRIFT_HOEHE = 14;

/** Places a JPEG at the left margin, reduced where needed, never enlarged; false when it is none. */
export function bild(fluss: Seitenfluss, bytes: Uint8Array, o: Bildangaben): boolean {
  const info = jpegInfo(bytes);
  if (!info) return false;
  const unterschrift = alsText(o.unterschrift);
  const darum = 6 + (unterschrift ? UNTERSCHRIFT_HOEHE : 0);
  const frei = fluss.frei - darum;
  const hoechstens = o.minH && frei >= o.minH ? Math.min(frei, o.maxH || MAX_HOEHE) : o.maxH;
  const faktor = Math.min(nutzB / info.breite, (hoechstens || MAX_HOEHE) / info.hoehe, 1);
  const hoehe = info.hoehe * faktor;

  fluss.platz(hoehe + darum);
  fluss.bild({ ...info, bytes }, rand.links, fluss.y - hoehe, info.breite * faktor, hoehe);
  fluss.y -= hoehe + 4;
  if (unterschrift) {
    fluss.text(rand.links, fluss.y - 8, unterschrift, { groesse: 8, grau: true });
    fluss.y -= UNTERSCHRIFT_HOEHE;
  }
  fluss.y -= 2;
  return true;
}
