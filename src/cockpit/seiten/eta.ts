import type { Ankunft } from '../regeln/fahrt/index.ts';

/** The arrival estimate of the open cockpit, or none. */
export function cockpitEta(): Ankunft | null {
  // TODO(routen): etaAusKontext from etaKtx, etaLive (gpsFahrt.von(id) in gps/aufzeichnung.ts) and now
  return null;
}
