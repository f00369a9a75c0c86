/** Gathers what the arrival estimate of a day needs apart from the values measured under way. */
import { verantwortlichenName } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import type { Eta, EtaKontext, KeinEtaKontext, Livewerte } from './etappen/index.ts';
import { type Etappenbasis, tagIn, tagOrte, tagRouteLage, tagStrecken } from './etappenbasis.ts';
import { nurPosition, type Position, zeitMs } from './routen/index.ts';

/** What is to count in place of the day's own. */
export interface Etaoptionen {
  /**
   * An id that `b.orte` does not know ends in the refusal for a missing goal, not in the day's own
   * goal. Empty or `null` keeps the day's.
   */
  readonly zielOrtId?: string | null;
  readonly startOrtId?: string | null;
  /** The start when the day has no start place with a position. */
  readonly vonPosition?: Position | null;
  readonly abfahrtMs?: number | null;
  readonly jetztMs?: number;
  readonly live?: Livewerte | null;
}

export type Ankunft =
  | KeinEtaKontext
  | (Pick<EtaKontext, 'ok' | 'welt' | 'verantwortlich' | 'zielName'> & { readonly eta: Eta });

/**
 * Does the reading that needs the stored basis once, so that `etaAusKontext` can later be called
 * with new measurements alone. `jetztMs` and `live` are therefore not used here.
 */
export function etaKontextAus(
  b: Etappenbasis,
  abschnittId: string | null,
  opt: Etaoptionen,
): EtaKontext | KeinEtaKontext {
  const { aktivitaet, fahrzeug, route } = b.ansicht;
  const wer = { welt: aktivitaet.welt, verantwortlich: verantwortlichenName(aktivitaet.welt) };
  const tag = tagIn(b, abschnittId);
  const orte = tagOrte(b, tag);
  const ziel = opt.zielOrtId ? b.orte.get(opt.zielOrtId) : orte.ziel;
  const start = opt.startOrtId ? b.orte.get(opt.startOrtId) : orte.start;
  if (!ziel) return { ok: false, ...wer, grund: 'Es ist noch kein Ziel gewählt.' };
  const lage = tagRouteLage(b, tag);
  // Places are compared as objects, not by id. A given position makes it another way only if the
  // day has no start place.
  const andererWeg = ziel !== orte.ziel || start !== orte.start || (!orte.start && opt.vonPosition);
  // A planned day route leads from the day's start to the day's goal, so it must not be used for
  // another way.
  const passtNicht = lage.route && andererWeg;
  const tagRoute = passtNicht ? null : lage.route;
  // Where a day route is required, the route of the trip never stands in for it.
  const reiseroute = lage.pflicht ? null : route;
  const startPunkt = nurPosition(start) ?? nurPosition(opt.vonPosition);
  // The distances already worked out hold only for the day's own places; with others they are
  // computed anew for this day.
  const strecken = andererWeg
    ? tagStrecken(b, { id: abschnittId, start: start ?? startPunkt, ziel })
    : b.tagStrecken;
  const { datum, beginnZeit } = tag?.aktuell.werte ?? {};
  // The `routeId` of a day route includes its `am`, so it changes when that does, even if the day
  // stays the same.
  return {
    ok: true,
    ...wer,
    zielName: ziel.name,
    ziel,
    startPunkt,
    punkte: reiseroute?.punkte ?? null,
    tagesstrecke: strecken.get(abschnittId ?? '') ?? null,
    tagRoutePflicht: lage.pflicht,
    tagRoute,
    tagRouteGrund: passtNicht
      ? 'Für dieses Ziel gibt es keine geplante Tagesroute. Bitte plane den Tag.'
      : lage.grund,
    routeId: tagRoute ? `${abschnittId} ${tagRoute.am}` : (reiseroute?.id ?? ''),
    datum,
    reiseKmh: zahlOderNull(fahrzeug['reisegeschwindigkeit']),
    hoechstKmh: zahlOderNull(fahrzeug['hoechstgeschwindigkeit']),
    abfahrtMs: zahlOderNull(opt.abfahrtMs) ?? zeitMs(`${datum}T${beginnZeit}`),
  };
}
