/*
 * Paints a plain grid, then the street tiles and, if wanted, the sea marks over it. In each layer
 * several workers empty one shared list; a tile comes from the device, else from the network,
 * else, for streets, from an enlarged or assembled substitute. A tile that cannot be had is
 * skipped and the grid shows there.
 */
import { KACHEL_PX, type Kachel, QUELLE, seeKacheln, urlVon } from '../../regeln/karte/index.ts';
import { type Bildausschnitt, bildkacheln } from '../../regeln/kartenbild.ts';
import { type BildLaden, ersatzkachel, type Kachelvorrat } from '../ersatzkachel.ts';
import type { Hole } from '../kartenablage.ts';

export type Stift = OffscreenCanvasRenderingContext2D;

/** Tiles come as blobs: a picture from another origin would bar the surface from being exported. */
export interface Kachelmittel {
  /**
   * With `null`, tiles come from the network alone and there are no substitutes.
   */
  readonly ablage: Kachelvorrat | null;
  readonly hole: Hole;
  readonly bildLaden: BildLaden;
}

const GITTER_PX = 64;

/** Says which of the two sources has given anything. */
export async function hintergrundZeichnen(
  stift: Stift,
  ausschnitt: Bildausschnitt,
  see: boolean,
  mittel: Kachelmittel,
): Promise<{ strassen: boolean; seezeichen: boolean }> {
  gitter(stift, ausschnitt);
  const kacheln = bildkacheln(ausschnitt);
  const strassen = await schicht(stift, ausschnitt, kacheln, mittel);
  // The streets must be finished first, since the marks lie on top. Without any street tile the
  // marks are not even asked for.
  const seezeichen =
    see && strassen && (await schicht(stift, ausschnitt, seeKacheln(kacheln), mittel));
  return { strassen, seezeichen };
}

/** A server that has once given no answer is not asked again for this picture. */
async function schicht(
  stift: Stift,
  { links, oben }: Bildausschnitt,
  kacheln: readonly Kachel[],
  { ablage, hole, bildLaden }: Kachelmittel,
): Promise<boolean> {
  const offen = [...kacheln];
  let erreichbar = true;
  let gezeichnet = false;

  async function ausDemNetz(url: string): Promise<Blob | null> {
    try {
      // A 404 only leaves this tile out. A request that throws ends the asking for the whole
      // layer, though requests already under way still finish.
      const antwort = erreichbar ? await hole(url) : null;
      return antwort?.ok ? await antwort.blob() : null;
    } catch {
      erreichbar = false;
      return null;
    }
  }

  async function bildVon(kachel: Kachel): Promise<CanvasImageSource | null> {
    const blob = (await ablage?.blob(urlVon(kachel))) ?? (await ausDemNetz(urlVon(kachel)));
    const bild = blob && (await bildLaden(blob).catch(() => null));
    return bild ?? (ablage && !kachel.ebene ? ersatzkachel(ablage, kachel, bildLaden) : null);
  }

  async function arbeiten(): Promise<void> {
    // `shift` runs without a wait in between, so no two workers get the same tile.
    for (let kachel = offen.shift(); kachel; kachel = offen.shift()) {
      const bild = await bildVon(kachel);
      if (!bild) continue;
      // From map pixels to picture pixels: if tiles measure 256, tile 5 begins at 1280, and with
      // `links` at 1200 it is drawn at 80. Negative values are cut off at the edge.
      const [x, y] = [kachel.x * KACHEL_PX - links, kachel.y * KACHEL_PX - oben];
      stift.drawImage(bild, x, y, KACHEL_PX, KACHEL_PX);
      gezeichnet = true;
    }
  }

  await Promise.all(Array.from({ length: QUELLE.parallel }, arbeiten));
  return gezeichnet;
}

/** What stays in sight where there is no tile. */
function gitter(stift: Stift, { breite, hoehe }: Bildausschnitt): void {
  stift.fillStyle = '#eef2f4';
  stift.fillRect(0, 0, breite, hoehe);
  stift.fillStyle = '#d9e0e4';
  for (let x = GITTER_PX; x < breite; x += GITTER_PX) stift.fillRect(x, 0, 1, hoehe);
  for (let y = GITTER_PX; y < hoehe; y += GITTER_PX) stift.fillRect(0, y, breite, 1);
}
