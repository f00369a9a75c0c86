/** Draws a map as a JPEG picture, on tiles where they are to be had. */
import { QUELLE, SEE_QUELLE } from '../../regeln/karte/index.ts';
import { type Bildinhalt, bildausschnitt, type KeinBild } from '../../regeln/kartenbild.ts';
import { kachelAnfragen } from '../kartenablage.ts';
import { hintergrundZeichnen, type Kachelmittel } from './hintergrund.ts';
import { inhaltZeichnen } from './inhalt.ts';

/**
 * All of it is optional: `erzeugen` fills in the browser's own functions, a size of 1200 by 800
 * and no tile store.
 */
export interface Bildmittel extends Partial<Kachelmittel> {
  readonly breite?: number;
  readonly hoehe?: number;
  readonly leinwand?: (breite: number, hoehe: number) => OffscreenCanvas;
}

export interface Gezeichnet {
  readonly ok: true;
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly hatHintergrund: boolean;
  /** Names the background, or says that there is none. */
  readonly quelle: string;
}

const QUALITAET = 0.85;

/**
 * Looked up at each call, not when the module loads, so an entry replaced here takes effect on the
 * next picture. The arrow functions also let the module load where there is no `OffscreenCanvas`.
 */
export const browser = {
  hole: kachelAnfragen,
  leinwand: (breite: number, hoehe: number) => new OffscreenCanvas(breite, hoehe),
  bildLaden: (blob: Blob) => createImageBitmap(blob),
};

export async function erzeugen(auftrag: Bildinhalt & Bildmittel): Promise<Gezeichnet | KeinBild> {
  const { breite = 1200, hoehe = 800, ablage = null, see = false } = auftrag;
  const { hole = browser.hole, bildLaden = browser.bildLaden } = auftrag;
  // Checked before a canvas is made or a tile fetched: with nothing to show there is no section of
  // the map.
  const ausschnitt = bildausschnitt(auftrag, breite, hoehe);
  if (!ausschnitt) {
    return {
      ok: false,
      grund: 'Es gibt keine Route, keinen Weg und keine Position für eine Karte.',
    };
  }
  const flaeche = leinwandFuer(auftrag, breite, hoehe);
  const stift = flaeche?.getContext('2d');
  if (!flaeche || !stift) {
    return { ok: false, grund: 'Das Zeichnen von Karten ist hier nicht verfügbar.' };
  }
  const grund = await hintergrundZeichnen(stift, ausschnitt, see, { ablage, hole, bildLaden });
  // Names only the sources that really gave tiles; with neither, the text is empty and `quelle`
  // says there is no background.
  const nachweis = [grund.strassen && QUELLE.nachweis, grund.seezeichen && SEE_QUELLE.nachweis]
    .filter(Boolean)
    .join(', ');
  // Has to follow the background, whose tiles would otherwise cover the way and the markers.
  inhaltZeichnen(stift, ausschnitt, auftrag, nachweis);
  const jpeg = await flaeche.convertToBlob({ type: 'image/jpeg', quality: QUALITAET });
  return {
    ok: true,
    bytes: new Uint8Array(await jpeg.arrayBuffer()),
    hatHintergrund: grund.strassen,
    quelle: nachweis ? `Kartenhintergrund: ${nachweis}` : 'Ohne Kartenhintergrund',
  };
}

/**
 * Where `OffscreenCanvas` does not exist, calling it throws; `null` lets `erzeugen` answer with a
 * reason instead.
 */
function leinwandFuer({ leinwand = browser.leinwand }: Bildmittel, breite: number, hoehe: number) {
  try {
    return leinwand(breite, hoehe);
  } catch {
    return null;
  }
}
