/** All that the stages of one activity are computed from. A page reads it once and hands it on. */

import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import { gemerkt } from '../../kern/regeln/gemerkt.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { alsText, textOderNull } from '../../kern/regeln/werte.ts';
import type { LogbuchGeladen, Tag } from '../../logbuch/regeln/geladen.ts';
import { istBesucht } from '../../orte/regeln/besuch/werte.ts';
import type { Besuchstand, Ortstand } from '../../orte/regeln/saetze.ts';
import type { Routenansicht } from './ansicht.ts';
import * as Etappen from './etappen/index.ts';
import { istVerlassen } from './etappen/verlassen.ts';
import { type OrtKurz, ortKurz } from './ort.ts';
import { type Wetterregel, wetterRegelStandard } from './routen/index.ts';
import { NICHT_GEPLANT, type Tagesroute, tagRouteAufbereiten, tagViaListe } from './tagroute.ts';
import { type Tagesbesuch, tagesendeOrt } from './unterwegs/tagesende.ts';
import { type Tagesenden, type Tagesstrecke, tagesstrecken } from './unterwegs/tagesstrecken.ts';
import { routenKmh } from './wetter.ts';

export interface Etappenbasis {
  readonly lb: LogbuchGeladen;
  readonly ansicht: Routenansicht;
  /** In the order of their names. */
  readonly orte: ReadonlyMap<string, OrtKurz>;
  /** By date; those that are only planned are no part of it. */
  readonly besuche: ReadonlyMap<string, readonly Tagesbesuch[]>;
  /** By day; a hidden day has no places, but keeps its route and its stops. */
  readonly tagOrte: ReadonlyMap<string, Etappen.Tagesorte>;
  readonly tagRouten: ReadonlyMap<string, Tagesroute | null>;
  readonly tagVia: ReadonlyMap<string, readonly string[]>;
  /** Along the route of the trip; a road vehicle goes by that of its day. */
  readonly tagStrecken: ReadonlyMap<string, Tagesstrecke>;
}

/**
 * The ids of a day together with the places behind them. A place is null when its id is empty or
 * belongs to no known place.
 */
export interface Etappenorte extends Etappen.Tagesorte {
  readonly start: OrtKurz | null;
  readonly ziel: OrtKurz | null;
}

/**
 * Used for a day that is hidden or unknown, so that callers need no case of their own for it.
 */
const KEINE_ORTE = { startOrtId: null, startHerkunft: null, zielOrtId: null, zielHerkunft: null };

/**
 * The steps build on each other: the places of the days need the places and visits, and the
 * distances and routes need the places of the days.
 */
export function etappenbasisAus(teile: {
  readonly lb: LogbuchGeladen;
  readonly ansicht: Routenansicht;
  readonly orte: readonly Ortstand[];
  readonly besuche: readonly Besuchstand[];
  /** The document of each day's route, in the order of the days. */
  readonly dokumente: readonly (Dokument | null)[];
}): Etappenbasis {
  const { lb, ansicht, dokumente } = teile;
  // A Map keeps the order in which it was filled, so the list must already come sorted by name for
  // orte to be in that order.
  const orte = orteNachId(teile.orte);
  const besuche = besucheNachTag(teile.besuche);
  const jeTag = tagOrteAbleiten(lb, orte, besuche);
  // Documents are matched to days by position alone. The list therefore needs an entry for each
  // day, hidden ones included, with null where there is no route; leaving one out would shift all
  // later routes to the wrong day.
  const tage = lb.abschnitte.map(({ objekt: { id } }, i) => ({ id, dok: dokumente[i] }));
  const basis = { lb, ansicht, orte, besuche, tagOrte: jeTag };
  return {
    ...basis,
    tagStrecken: tagStrecken(basis),
    tagRouten: new Map(
      tage.map(({ id, dok }) => [id, tagRouteAufbereiten(dok, jeTag.get(id) ?? KEINE_ORTE)]),
    ),
    tagVia: new Map(tage.map(({ id, dok }) => [id, tagViaListe(dok)])),
  };
}

/**
 * Hidden days are found too. An id that is null or unknown gives undefined, which tagOrte and
 * tagRouteLage accept.
 */
export function tagIn(
  { lb }: Etappenbasis,
  abschnittId: string | null | undefined,
): Tag | undefined {
  return lb.abschnitte.find(({ objekt }) => objekt.id === abschnittId);
}

export function tagOrte(b: Etappenbasis, x: Tag | undefined): Etappenorte {
  return mitOrten(b, (x && b.tagOrte.get(x.objekt.id)) ?? KEINE_ORTE);
}

/** Only such a trip lends its goal to its day. */
export function istEintaegig({ aktivitaet }: LogbuchGeladen): boolean {
  const { vonDatum, bisDatum } = aktivitaet.aktuell.werte;
  // A trip without an end date counts as one day.
  return !bisDatum || bisDatum === vonDatum;
}

/** `anders` is a day that is to lead from and to other places than its own. */
export function tagStrecken(
  b: Pick<Etappenbasis, 'ansicht' | 'orte' | 'tagOrte'>,
  anders?: Tagesenden & { readonly id: string | null },
): ReadonlyMap<string, Tagesstrecke> {
  const { route, aktivitaet } = b.ansicht;
  // Without a route, or on the road, no day has an entry, and tagPlan has to find the distance in
  // another way.
  if (!route || aktivitaet.welt === 'land') return new Map();
  // The other places are put in at the day's own position, so the order of the days stays as it
  // was. An id that is null or not in tagOrte changes nothing.
  const tage = [...b.tagOrte].map(
    ([id, orte]) => [id, id === anders?.id ? anders : mitOrten(b, orte)] as const,
  );
  return tagesstrecken(route.punkte, tage);
}

/** A road vehicle goes by the planned route of the day: that of the whole trip may be a circle. */
export function tagRouteLage(
  b: Etappenbasis,
  x: Tag | undefined,
): { pflicht: boolean; route: Tagesroute | null; grund: string | null } {
  // Off the road no planned route is required, so there is nothing to complain about.
  if (b.ansicht.aktivitaet.welt !== 'land') return { pflicht: false, route: null, grund: null };
  const route = x && b.tagRouten.get(x.objekt.id);
  if (!route) return { pflicht: true, route: null, grund: NICHT_GEPLANT };
  if (!route.veraltet) return { pflicht: true, route, grund: null };
  const grund =
    'Start, Ziel oder Zwischenziele des Tages haben sich seit der Planung geändert. Bitte plane den Tag neu.';
  // An outdated route is held back, not just reported: tagPlan would otherwise go on reckoning
  // with the length of a way between the old places.
  return { pflicht: true, route: null, grund };
}

/**
 * The length of the day's planned route comes first, then its part of the trip's route. No route
 * points are handed on, so with neither of them tagesPlan falls back to the straight line between
 * start and goal.
 */
export function tagPlan(b: Etappenbasis, x: Tag): Etappen.Tagesplan {
  const { route } = b.ansicht;
  const geplant = tagRouteLage(b, x).route;
  return Etappen.tagesPlan({
    ...x.aktuell.werte,
    ...tagOrte(b, x),
    routeKmh: route && routenKmh(route),
    tagStrecke: geplant
      ? { km: geplant.laengeKm }
      : (b.tagStrecken.get(x.objekt.id)?.strecke ?? null),
  });
}

/**
 * The rule of the trip's route goes before the standard of the kind of vehicle.
 */
export function tagRegel({ ansicht }: Etappenbasis): Wetterregel {
  return ansicht.route?.wetterRegel ?? wetterRegelStandard(ansicht.aktivitaet.welt);
}

/** The start, the stops and the goal of the whole activity. */
export function planOrtIds({ aktivitaet }: LogbuchGeladen): string[] {
  const { startOrtId, zwischenzielIds, zielOrtId } = aktivitaet.aktuell.werte;
  // Empty ids drop out, while order and duplicates stay: a start A, the stop B and the goal A give
  // A, B, A.
  return [startOrtId, ...zwischenzielIds, zielOrtId].flatMap((id) => id || []);
}

/**
 * Collects for each visible day what may decide its start and goal: its own values, the goal last
 * chosen on the way, the place where it really ended and the goals already left again. tagesOrte
 * then settles the places from these.
 */
function tagOrteAbleiten(
  lb: LogbuchGeladen,
  orte: ReadonlyMap<string, OrtKurz>,
  besuche: Etappenbasis['besuche'],
) {
  const { startOrtId, zielOrtId } = lb.aktivitaet.aktuell.werte;
  // The latest station that names a place. Filtering makes a new array, so sorting leaves the
  // logbook untouched, and at equal times the later entry wins. If that last place is unknown the
  // result is undefined; earlier stations are not tried.
  const letzterOrt = (stationen: readonly { zeit: string; ortId: string | null }[]) => {
    const folge = stationen
      .filter(({ ortId }) => ortId)
      .sort((a, b) => vergleicheTexte(a.zeit, b.zeit));
    return orte.get(folge.at(-1)?.ortId ?? '')?.id;
  };
  const tage = lb.abschnitte
    .filter(({ ausgeblendet }) => !ausgeblendet)
    .map(({ objekt, aktuell: { werte }, ereignisse }) => {
      // Visits hang on the date, not on the day's id, so two days of the same date see the same
      // visits.
      const eigene = besuche.get(werte.datum) ?? [];
      const wunschOrtId = letzterOrt(
        ereignisse.flatMap((e) =>
          e.art === 'ereignis' && !e.ausgeblendet ? { zeit: e.zeitpunkt, ortId: e.zielOrtId } : [],
        ),
      );
      return {
        ...werte,
        id: objekt.id,
        wunschOrtId,
        tatsaechlichOrtId: orte.get(tagesendeOrt(eigene, ereignisse) ?? '')?.id,
        verlasseneOrtIds: [werte.zielOrtId, wunschOrtId]
          .flatMap((id) => orte.get(id ?? '') ?? [])
          .filter((ziel) => istVerlassen(ziel, eigene, ereignisse))
          .map(({ id }) => id),
      };
    });
  const reise = { reiseStartId: startOrtId, reiseZielId: zielOrtId, eintaegig: istEintaegig(lb) };
  return Etappen.tagesOrte({ tage, ...reise });
}

function besucheNachTag(besuche: readonly Besuchstand[]): Etappenbasis['besuche'] {
  // Visits that are only planned must not pass for arrivals, since the end of a day and the goals
  // left behind are derived from this list.
  const besuchte = besuche
    .filter((besuch) => istBesucht(besuch) && !istAusgeblendet(besuch))
    .map(({ aktuell: { werte } }) => ({
      datum: alsText(werte['datum']),
      zeit: alsText(werte['zeit']),
      ortId: textOderNull(werte['ortId']),
    }));
  return gruppiere(besuchte, ({ datum }) => datum);
}

function mitOrten({ orte }: Pick<Etappenbasis, 'orte'>, tag: Etappen.Tagesorte): Etappenorte {
  const ort = (id: string | null) => orte.get(id ?? '') ?? null;
  return { ...tag, start: ort(tag.startOrtId), ziel: ort(tag.zielOrtId) };
}

const orteNachId = gemerkt(
  (orte: readonly Ortstand[]) => new Map(orte.map((ort) => [ort.objekt.id, ortKurz(ort)])),
);
