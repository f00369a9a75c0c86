/** The arrival estimate of a vehicle that is followed along its way: what lies ahead of it counts. */

import type { WegPunkt } from '../../../karte/regeln/weg.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import {
  type EtaKontext,
  etaAusKontext,
  type Livewerte,
  restDerTagesroute,
} from '../etappen/eta-kontext.ts';
import { NAHE_KM, type Strecke } from '../etappen/strecke.ts';
import type { Routenlage } from '../routen/lot.ts';
import { kommende, passagen } from './passagen.ts';
import { tagVerfolger, Verfolger } from './verfolger.ts';

/** Along the planned route of the day, or that of the whole trip. */
export function etaVerfolger(k: EtaKontext, weg: readonly WegPunkt[]): Verfolger {
  return k.tagRoute
    ? tagVerfolger(k.tagRoute.punkte, k.welt, weg, k.datum)
    : new Verfolger(k.punkte ?? [], k.welt, weg);
}

export function etaUnterwegs(
  k: EtaKontext,
  verfolger: Verfolger,
  live: Livewerte | null | undefined,
  jetztMs: number,
): ReturnType<typeof etaAusKontext> {
  const position = live?.position ?? null;
  const rest = position && restAufRoute(k, verfolger.stelle(position));
  const startPunkt = k.startPunkt ?? (live?.unterwegs ? position : null);
  return etaAusKontext({ ...k, startPunkt }, { ...live, rest }, jetztMs);
}

function restAufRoute(k: EtaKontext, stelle: Routenlage | null): Strecke | null {
  if (!stelle || stelle.abstandKm > NAHE_KM) return null;
  if (k.tagRoute) return k.tagRoute.kmEnde > 0 ? restDerTagesroute(k.tagRoute, stelle.km) : null;
  const voraus = kommende(passagen(k.punkte ?? [], k.ziel), stelle.km);
  const zielKm = voraus.find((km) => km === k.tagesstrecke?.zielKm) ?? voraus[0];
  if (zielKm === undefined) return null;
  return { km: runden(Math.abs(zielKm - stelle.km), 1), art: 'route' };
}
