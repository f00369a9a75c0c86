import { GROEBSTER_ZOOM, KACHEL_PX, type Kachel, urlVon } from '../regeln/karte/index.ts';
import type { Kartenablage } from './kartenablage.ts';

export type Kachelvorrat = Pick<Kartenablage, 'blob'>;
export type BildLaden = (blob: Blob) => Promise<ImageBitmap>;

/** A square of a picture: left, top and side, each as a share of the whole. */
type Ausschnitt = readonly [links: number, oben: number, seite: number];

interface Ersatzteil {
  readonly blob: Blob;
  readonly von: Ausschnitt;
  readonly nach: Ausschnitt;
}

const GANZ: Ausschnitt = [0, 0, 1];

/**
 * Stands in for a street tile that is neither stored nor to be had, made of what the device has:
 * an offline map holds a few zoom levels, and must show the land at all of them.
 */
export async function ersatzkachel(
  ablage: Kachelvorrat,
  kachel: Kachel,
  bildLaden: BildLaden = (blob) => createImageBitmap(blob),
): Promise<HTMLCanvasElement | null> {
  const teile = await (kachel.z < GROEBSTER_ZOOM ? ausFeineren : ausGroeberer)(ablage, kachel);
  const flaeche = Object.assign(document.createElement('canvas'), {
    width: KACHEL_PX,
    height: KACHEL_PX,
  });
  const stift = teile.length > 0 ? flaeche.getContext('2d') : null;
  let gezeichnet = false;
  for (const { blob, von, nach } of teile) {
    const bild = await bildLaden(blob).catch(() => null);
    if (!bild || !stift) continue;
    stift.drawImage(bild, ...rechteck(von, bild.width), ...rechteck(nach, KACHEL_PX));
    bild.close();
    gezeichnet = true;
  }
  return gezeichnet ? flaeche : null;
}

/** The enlarged part of the nearest coarser tile. */
async function ausGroeberer(ablage: Kachelvorrat, { z, x, y }: Kachel): Promise<Ersatzteil[]> {
  for (let stufen = 1; z - stufen >= GROEBSTER_ZOOM; stufen++) {
    const blob = await ablage.blob(urlVon({ z: z - stufen, x: x >> stufen, y: y >> stufen }));
    const n = 2 ** stufen;
    if (blob) return [{ blob, von: [(x % n) / n, (y % n) / n, 1 / n], nach: GANZ }];
  }
  return [];
}

/** Further out than any offline map reaches, its coarsest tiles are put together. */
async function ausFeineren(ablage: Kachelvorrat, { z, x, y }: Kachel): Promise<Ersatzteil[]> {
  const n = 2 ** (GROEBSTER_ZOOM - z);
  const teile = Array.from({ length: n * n }, async (_, i): Promise<Ersatzteil[]> => {
    const [dx, dy] = [i % n, Math.floor(i / n)];
    const blob = await ablage.blob(urlVon({ z: GROEBSTER_ZOOM, x: x * n + dx, y: y * n + dy }));
    return blob ? [{ blob, von: GANZ, nach: [dx / n, dy / n, 1 / n] }] : [];
  });
  return (await Promise.all(teile)).flat();
}

function rechteck([links, oben, seite]: Ausschnitt, px: number) {
  return [links * px, oben * px, seite * px, seite * px] as const;
}
