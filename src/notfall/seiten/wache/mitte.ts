import { type GpsFix, gpsFrisch } from '../../../kern/regeln/ortung/position.ts';
import { gpsFix, gpsStatus } from '../../../kern/seiten/geraet/position.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import { abstandText, MAX_UNGENAU_M, radiusVerlangen } from '../../regeln/wache/index.ts';
import { GPS_VERWEIGERT } from './texte.ts';

const KEIN_FIX = 'Noch keine frische GPS-Position. Bitte kurz warten.';

/**
 * Where the vehicle lies now, exactly enough to be guarded there. A first fix can be off by a kilometre,
 * and the vehicle would lie outside its own circle. Throws what is missing.
 */
export function wachmitte(radius: number): GpsFix {
  // No better position helps a radius that none can have.
  radiusVerlangen(radius);
  const fix = gpsFrisch(gpsFix, jetztMs());
  if (!fix) throw new Error(gpsStatus === 'verweigert' ? GPS_VERWEIGERT : KEIN_FIX);
  const { genauigkeit } = fix;
  const ungenau = `Die GPS-Position ist nur auf ±${abstandText(genauigkeit)} genau.`;
  if ((genauigkeit ?? 0) > MAX_UNGENAU_M) {
    throw new Error(
      `${ungenau} Erlaube Drovalin den genauen Standort, oder warte unter freiem Himmel.`,
    );
  }
  if ((genauigkeit ?? 0) > radius) {
    throw new Error(
      `${ungenau} Für einen Radius von ${radius} m reicht das nicht: Warte unter freiem Himmel, oder nimm einen größeren.`,
    );
  }
  return fix;
}
