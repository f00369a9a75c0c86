/**
 * After „Ton aus“ a watch wakes nobody any more. It begins anew by itself, once its vehicle has lain in
 * its circle again for a while.
 */
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wacheEndeSagen } from './enden.ts';
import { wacheMeldenStoppen } from './melden.ts';
import { wacheNativErneuern } from './nativ.ts';
import { istHer, nochDieselbe, wache } from './stand.ts';

const ZURUECK_MS = 5 * 60_000;

let zurueck: { readonly seit: number; readonly ms: number } | null = null;

export function istZurueck(dok: Wache.Bewacht, fix: GpsFix): boolean {
  if (!Wache.istStill(dok) || Wache.punkt(dok, fix).ausserhalb) zurueck = null;
  else if ((fix.genauigkeit ?? 0) <= Wache.MAX_UNGENAU_M) {
    if (zurueck?.seit !== dok.seit) zurueck = { seit: dok.seit, ms: Date.now() };
    return istHer(zurueck.ms, ZURUECK_MS);
  }
  return false;
}

/** Tells whether it has. Another window or device may have ended or renewed it meanwhile. */
export async function wacheErneuern(alte: Wache.Bewacht): Promise<boolean> {
  zurueck = null;
  const neue = Wache.vonVorn(alte, Date.now());
  const aktId = Wache.aktIdVon(alte.id);
  let erneuert = false;
  await daten().wacheAendern(aktId, (dort) => {
    erneuert = dort?.an === true && dort.seit === alte.seit;
    return erneuert ? neue : null;
  });
  if (!erneuert) return false;
  if (!nochDieselbe(alte.seit)) {
    await daten().wacheAendern(aktId, (dort) =>
      dort?.seit === neue.seit ? Wache.ausschalten(dort) : null,
    );
    return false;
  }
  wacheEndeSagen(alte);
  wacheMeldenStoppen();
  wache.texte.senden = '';
  wache.dok = neue;
  wacheNativErneuern();
  return true;
}
