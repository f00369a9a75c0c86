import {
  type FrischePosition,
  frischePosition,
  gpsErneuern,
  gpsFix,
  gpsHorchen,
  gpsStatus,
} from '../../../kern/seiten/geraet/position.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { hoechstensGefahren, istUngenau } from '../../regeln/mob/grundlage.ts';

/** A boat under way makes less between two fixes. */
const MERKLICH_M = 20;
/** A phone that is awake has its next fix by then. */
const GLEICH_MS = 3000;

/**
 * Where the boat is at a tap. A phone that has just been woken knows only where it was when it fell
 * asleep, and whoever steers back must see by how much that may be off.
 */
export function bootsposition(): FrischePosition | null {
  const position = frischePosition();
  const { zeitMs = 0, geschwindigkeit } = gpsFix ?? {};
  const seitherM = Math.round(hoechstensGefahren(jetztMs() - zeitMs, geschwindigkeit));
  if (!position || seitherM < MERKLICH_M) return position;
  return { ...position, genauigkeit: (position.genauigkeit ?? 0) + seitherM };
}

/**
 * Also from the next fix, where that will tell more: a sighting stands for as long as nobody sees more. Many
 * phones begin with a place that is kilometres off.
 */
export async function bootspositionGleich(): Promise<FrischePosition | null> {
  let beste = bootsposition();
  const genug = () =>
    gpsStatus === 'verweigert' || gpsStatus === 'fehlt' || (beste && !istUngenau(beste));
  if (genug()) return beste;
  await new Promise<void>((weiter) => {
    gpsHorchen(() => {
      beste = genauere(beste, bootsposition());
      if (genug()) weiter();
    });
    gpsErneuern();
    setTimeout(weiter, GLEICH_MS);
  });
  return genauere(beste, bootsposition());
}

function genauere(a: FrischePosition | null, b: FrischePosition | null): FrischePosition | null {
  return a && (a.genauigkeit ?? 0) < (b?.genauigkeit ?? Number.POSITIVE_INFINITY) ? a : b;
}
