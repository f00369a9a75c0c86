/** The arrival estimate of a vehicle that is followed along its way: what lies ahead of it counts. */

import type { WegPunkt } from '../../../karte/regeln/weg.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import type { Eta } from '../etappen/eta.ts';
import {
  type EtaKontext,
  etaAusKontext,
  type Livewerte,
  restDerTagesroute,
} from '../etappen/eta-kontext.ts';
import { NAHE_KM, type Strecke } from '../etappen/strecke.ts';
import type { Position } from '../routen/punkt.ts';
import { kommende, passagen } from './passagen.ts';
import { stelleUnterwegs, type Tagesstueck, wegAmTag } from './stelle.ts';

const GRUND = {
  unklar: 'Noch ist nicht klar, auf welchem Teil der Route das Fahrzeug ist.',
  zuAlt: 'Seit der letzten Position ist zu viel Zeit vergangen.',
};

/** What the day travels of the route of its trip, where that is known. */
export function tagesstueck({ tagesstrecke }: EtaKontext): Tagesstueck | undefined {
  if (!tagesstrecke) return undefined;
  const { vonKm, zielKm } = tagesstrecke;
  return { vonKm: Math.min(vonKm, zielKm), bisKm: Math.max(vonKm, zielKm) };
}

/**
 * What lies ahead counts. Without a position that is what was left at the last one, and from then on the
 * time runs: so the arrival is still known, but no longer the rest.
 */
export function etaUnterwegs(
  k: EtaKontext,
  weg: readonly WegPunkt[],
  live: Livewerte | null | undefined,
  jetztMs: number,
): ReturnType<typeof etaAusKontext> {
  const { position: hier, unterwegs, zuletzt } = live ?? {};
  const dort = hier ? { ...hier, zeitMs: jetztMs } : unterwegs && zuletzt;
  if (!dort) return etaAusKontext(k, live, jetztMs);
  const rest = restAufRoute(k, weg, dort);
  const startPunkt = k.startPunkt ?? (unterwegs ? dort : null);
  const werte = { ...live, position: dort, rest: rest === 'unklar' ? null : rest };
  const ankunft = etaAusKontext({ ...k, startPunkt }, werte, dort.zeitMs);
  if (hier && rest !== 'unklar') return ankunft;
  const ohneRest = (eta: Eta) => ({ eta, restKm: null, restArt: null });
  const { eta } = ankunft;
  if (unterwegs && rest === 'unklar') return ohneRest(keineEta(eta, GRUND.unklar));
  const vorbei = !hier && eta.ok && (eta.etaMs ?? jetztMs) < jetztMs;
  return ohneRest(vorbei ? keineEta(eta, GRUND.zuAlt) : eta);
}

/** Nothing where the route does not lead there: then the straight line counts. */
function restAufRoute(
  k: EtaKontext,
  weg: readonly WegPunkt[],
  dort: Position & { zeitMs: number },
): Strecke | 'unklar' | null {
  const { tagRoute } = k;
  const ziele = tagRoute ? [tagRoute.kmEnde] : passagen(k.punkte ?? [], k.ziel);
  if (ziele.length === 0 || tagRoute?.kmEnde === 0) return null;
  const stelle = tagRoute
    ? stelleUnterwegs(tagRoute.punkte, wegAmTag(weg, k.datum), dort, dort.zeitMs)
    : stelleUnterwegs(k.punkte ?? [], weg, dort, dort.zeitMs, tagesstueck(k));
  if (!stelle) return 'unklar';
  if (stelle.abstandKm > NAHE_KM) return null;
  if (tagRoute) return restDerTagesroute(tagRoute, stelle.km);
  const voraus = kommende(ziele, stelle.km);
  const zielKm = voraus.find((km) => km === k.tagesstrecke?.zielKm) ?? voraus[0] ?? 0;
  return { km: runden(Math.abs(zielKm - stelle.km), 1), art: 'route' };
}

function keineEta({ aktuellKmh }: Eta, grund: string): Eta {
  return { ok: false, grund, km: null, art: null, aktuellKmh, hinweise: [] };
}
