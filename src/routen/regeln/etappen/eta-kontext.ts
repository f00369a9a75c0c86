/** The estimate from what was read once and what is measured now, so that no fix waits for the store. */
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import type { OrtKurz } from '../ort.ts';
import type { Livetempo, Position, Routenpunkt } from '../routen/index.ts';
import { NICHT_GEPLANT, type Tagesroute } from '../tagroute.ts';
import type { Tagesstrecke } from '../unterwegs/tagesstrecken.ts';
import { type Eta, eta } from './eta.ts';
import { kmAufRoute, type Strecke, strecke } from './strecke.ts';

export interface EtaKontext {
  readonly ok: true;
  readonly welt: Welt;
  /** What the one responsible is called in that world. */
  readonly verantwortlich: string;
  readonly zielName: string;
  readonly ziel: OrtKurz;
  readonly startPunkt: Position | null;
  /** What the day travels of `punkte`; without it start and goal are measured. */
  readonly tagesstrecke: Tagesstrecke | null;
  /** Of the activity's route. A road vehicle goes by the route of its day alone. */
  readonly punkte: readonly Routenpunkt[] | null;
  readonly tagRoutePflicht: boolean;
  readonly tagRoute: Tagesroute | null;
  readonly tagRouteGrund: string | null;
  /** Names the route that leads there, `tagRoute` or `punkte`. */
  readonly routeId: string;
  /** Of the day. */
  readonly datum: string | undefined;
  readonly reiseKmh: number | null;
  readonly hoechstKmh: number | null;
  readonly abfahrtMs: number | null;
}

export interface KeinEtaKontext extends Partial<Pick<EtaKontext, 'welt' | 'verantwortlich'>> {
  readonly ok: false;
  readonly grund: string;
}

export interface Livewerte extends Livetempo {
  readonly aktuellKmh?: number | null;
  readonly position?: Position | null;
  /** Where it was last, and when: counts while there is no position. */
  readonly zuletzt?: (Position & { readonly zeitMs: number }) | null;
  /** To the goal, where the way so far tells it; else it is measured from the position. */
  readonly rest?: Strecke | null;
}

/** The rest needs only a position and a goal, so it is there even without an estimate. */
export function etaAusKontext(
  k: EtaKontext,
  live: Livewerte | null | undefined,
  jetztMs: number,
): { eta: Eta; restKm: number | null; restArt: Strecke['art'] | null } {
  const { welt, reiseKmh, hoechstKmh, abfahrtMs } = k;
  const rest = live?.rest ?? reststrecke(k, live?.position);
  const restKm = rest?.km ?? null;
  const ankunft = eta({
    ...live,
    strecke: k.tagesstrecke?.strecke ?? tagesstrecke(k),
    restKm,
    welt,
    reiseKmh,
    hoechstKmh,
    abfahrtMs,
    jetztMs,
  });
  const ungeplant = !ankunft.ok && k.tagRoutePflicht && !k.tagRoute;
  return {
    eta: ungeplant ? { ...ankunft, grund: k.tagRouteGrund ?? NICHT_GEPLANT } : ankunft,
    restKm,
    restArt: rest?.art ?? null,
  };
}

function tagesstrecke({
  tagRoute,
  tagRoutePflicht,
  punkte,
  startPunkt,
  ziel,
}: EtaKontext): Strecke | null {
  if (tagRoute) return { km: runden(tagRoute.laengeKm, 1), art: 'route' };
  return tagRoutePflicht ? null : strecke(punkte, startPunkt, ziel);
}

function reststrecke({ tagRoute, punkte, ziel }: EtaKontext, position: unknown): Strecke | null {
  if (!tagRoute) return strecke(punkte, position, ziel);
  const km = kmAufRoute(tagRoute.punkte, position);
  if (km === null || tagRoute.kmEnde <= 0) return strecke(null, position, ziel);
  return restDerTagesroute(tagRoute, km);
}

/** The stored points cut corners, so their share that lies ahead is taken of the planned length. */
export function restDerTagesroute({ kmEnde, laengeKm }: Tagesroute, km: number): Strecke {
  return { km: runden((Math.max(0, kmEnde - km) / kmEnde) * laengeKm, 1), art: 'route' };
}
