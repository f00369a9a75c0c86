import { gpsFix, gpsHindernis } from '../../../kern/seiten/geraet/position.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import {
  MAX_UNGENAU_M,
  type Wachdokument,
  wachterAusgefallen,
} from '../../../notfall/regeln/wache/index.ts';

/**
 * What keeps a watch that is switched on from guarding, as far as it is known on this device; nothing
 * where it guards. `hier` tells that this device keeps it.
 */
export function wachhindernis(wache: Wachdokument, hier: boolean): string {
  if (!hier) return wachterAusgefallen(wache, jetztMs()) ? 'meldet sich nicht' : '';
  const ungenau = (gpsFix?.genauigkeit ?? 0) > MAX_UNGENAU_M && 'GPS ungenau';
  const grund = gpsHindernis() || ungenau;
  return grund ? `sieht nichts: ${grund}` : '';
}
