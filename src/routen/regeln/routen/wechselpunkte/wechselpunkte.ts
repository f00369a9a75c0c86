/** The points of a water route at which the course changes: the file's own and those added by hand. */

import { KM_PRO_SM } from '../../../../kern/regeln/ortung/erde.ts';
import { alsListe, alsText, gekuerzt } from '../../../../kern/regeln/werte.ts';
import { runden, zahlOderNull } from '../../../../kern/regeln/zahl.ts';
import type { Wegart } from '../datei/lesen.ts';
import { abstandKm, kursNach } from '../entfernung.ts';
import { lotAufRoute } from '../lot.ts';
import { hatPosition, type Position, type Routenpunkt } from '../punkt.ts';
import { type WpRegel, wpAusduennen, wpRegelLesen } from './ausduennen.ts';
import { WP_NAME_MAX, type WpEingaberegel, type WpNamen } from './eingabe.ts';

export { WP_KNICK_STANDARD, type WpRegel } from './ausduennen.ts';

/** Points of the file that follow each other this closely are one. */
export const WP_GLEICH_KM = 0.03;

export interface Handpunkt extends Position {
  readonly id: string;
  readonly name: string;
  readonly am?: string;
}

/**
 * Stays mutable because zusammengelegt raises anzahl and fills in dateiName while it merges. The
 * type Wechselpunkt is the read-only form that callers get.
 */
interface Stelle extends Position {
  /** Of its first route point; for a hand point of the nearest one. */
  index: number;
  /** Along the route. */
  km: number | null;
  dateiName: string | null;
  /** How many points of the file it stands for. */
  anzahl: number;
  hand: boolean;
  /**
   * Set for hand points only; a station of the file keeps null here and an empty handName.
   */
  id: string | null;
  handName: string;
}

export interface Wechselpunkt extends Readonly<Stelle> {
  /**
   * Counts from 1 in the sorted order, so a hand point added in the middle renumbers those after
   * it.
   */
  readonly nr: number;
  readonly eigenerName: boolean;
  readonly name: string;
  readonly kursHin: number | null;
  readonly distanzHinSm: number | null;
  readonly kursWeiter: number | null;
}

export interface Wechselpunkte {
  readonly moeglich: boolean;
  readonly liste: readonly Wechselpunkt[];
  /** In the order of entry. */
  readonly hand: readonly Handpunkt[];
  /**
   * Can be true while moeglich is false: a bare track has no list yet but does take points by
   * hand.
   */
  readonly handErlaubt: boolean;
  /** Why there is no list. */
  readonly grund: string | null;
  /**
   * Absent when there is no list, null when there is a list but no rule was applied to it.
   */
  readonly regel?: WpRegel | null;
  /** How many points of the file the rule dropped. */
  readonly ausgeduennt?: number;
}

const GRUND = {
  unbekannt:
    'Für diese Route kennt die App die Wechselpunkte nicht. Lies die Routendatei noch einmal ein.',
  nurSpur:
    'Diese Datei enthält nur eine aufgezeichnete Spur und keine geplante Route. Wechselpunkte aus der Datei gibt es hier nicht. Du kannst sie unten von Hand eintragen (mindestens zwei), oder du exportierst in deiner Navi-App eine geplante Route und liest sie ein.',
  einHandpunkt:
    'Bei einer aufgezeichneten Spur brauchst du mindestens zwei Wechselpunkte von Hand.',
  einPunkt: 'Die Route hat nur einen Punkt. Es gibt keinen Wechselpunkt.',
};

/**
 * Builds the stations of the file, thins them, adds the hand points, sorts all by distance and
 * then works out numbers, names and courses. This order matters: thinning must not see hand
 * points, and the courses need the final neighbours. Each early exit returns an empty list with a
 * reason.
 */
export function wechselpunkte(
  punkte: readonly Routenpunkt[],
  wegart: Wegart | null | undefined,
  namen?: WpNamen | null,
  eigene?: unknown,
  eingabe?: Partial<WpEingaberegel> | null,
): Wechselpunkte {
  const spur = wegart === 'spur';
  const handErlaubt = spur || wegart === 'route' || wegart === 'wegpunkte';
  // For an unknown wegart, stored hand points are left out of the result as well.
  const hand = handErlaubt ? handpunkte(eigene) : [];
  // The hand points go along even without a list, so a caller can still show a single one that was
  // entered.
  const keine = (grund: string) => ({ moeglich: false, liste: [], hand, handErlaubt, grund });
  if (!handErlaubt) return keine(GRUND.unbekannt);
  if (spur && hand.length === 0) return keine(GRUND.nurSpur);

  // For a station of the file the name is looked up under the index of its first route point. A
  // name stored under a later point that was merged into it is not found.
  const eigenerName = (stelle: Stelle) =>
    alsText(stelle.hand ? stelle.handName : namen?.[stelle.index]);
  const regel = wpRegelLesen(eingabe);
  // The points of a recorded track are no course changes, so there the stations come from hand
  // points alone.
  const ausDatei = spur ? [] : zusammengelegt(punkte);
  const bleibende = regel ? wpAusduennen(ausDatei, regel, (s) => !!eigenerName(s)) : ausDatei;
  const stellen = [...bleibende, ...hand.map((punkt) => handstelle(punkt, punkte))];
  // Counts after thinning, with hand points included: one station of the file and one hand point
  // are enough.
  if (stellen.length < 2) return keine(spur ? GRUND.einHandpunkt : GRUND.einPunkt);
  // Sorts in place, so stellen[i - 1] and stellen[i + 1] below are already the sorted neighbours.
  // An unknown km counts as 0. The sort is stable, so at equal km a station of the file stays
  // ahead of a hand point.
  const liste = stellen
    .sort((a, b) => (a.km ?? 0) - (b.km ?? 0))
    .map((stelle, i) => ({
      ...stelle,
      nr: i + 1,
      eigenerName: !!eigenerName(stelle),
      name: gekuerzt(eigenerName(stelle), WP_NAME_MAX) || stelle.dateiName || `Punkt ${i + 1}`,
      ...kurse(stellen[i - 1], stelle, stellen[i + 1]),
    }));
  // Counts merged stations, not raw points: 10 points merged into 8 stations, of which 5 remain,
  // give 3.
  const ausgeduennt = ausDatei.length - bleibende.length;
  return { moeglich: true, liste, hand, handErlaubt, grund: null, regel, ausgeduennt };
}

/** The usable ones of a stored list. */
export function handpunkte(eigene: unknown): Handpunkt[] {
  // Checks position and id only. The name stays unchecked despite the type, which is why
  // handstelle passes it through alsText.
  return alsListe(eigene).filter(
    (punkt): punkt is Handpunkt =>
      hatPosition(punkt) && 'id' in punkt && typeof punkt.id === 'string',
  );
}

/** The first of equally near points; -1 without any. */
export function naechsterPunktIndex(
  punkte: readonly Position[],
  breite: number,
  laenge: number,
): number {
  const abstaende = punkte.map((punkt) => abstandKm(punkt, { breite, laenge }));
  // Without points Math.min gives Infinity, which indexOf does not find, hence the -1.
  return abstaende.indexOf(Math.min(...abstaende));
}

/**
 * Measures from the first point of a station, not from the previous point, so a chain of close
 * points cannot grow without end. At 0, 0.02 and 0.04 km the second joins the first, while the
 * third opens a new station. Position, index and km stay those of the first point.
 */
function zusammengelegt(punkte: readonly Routenpunkt[]): Stelle[] {
  const stellen: Stelle[] = [];
  punkte.forEach((punkt, index) => {
    const letzte = stellen.at(-1);
    // An empty name becomes null, so that ??= can still take the name of a later point in the same
    // station.
    const dateiName = punkt.name || null;
    if (letzte && abstandKm(letzte, punkt) <= WP_GLEICH_KM) {
      letzte.anzahl += 1;
      letzte.dateiName ??= dateiName;
    } else stellen.push({ ...neueStelle(punkt, index, punkt.km), dateiName });
  });
  return stellen;
}

function handstelle(punkt: Handpunkt, punkte: readonly Routenpunkt[]): Stelle {
  // Lifts the -1 of an empty route to 0, so that index remains usable as a position in the list.
  const index = Math.max(0, naechsterPunktIndex(punkte, punkt.breite, punkt.laenge));
  // On the leg that it lies by, before its corner or after it.
  const lot = lotAufRoute(punkte, punkt);
  // Without a foot on the route the km of the nearest route point stands in.
  const stelle = neueStelle(punkt, index, lot ? runden(lot.km, 3) : punkte[index]?.km);
  return { ...stelle, hand: true, id: punkt.id, handName: alsText(punkt.name) };
}

function neueStelle({ breite, laenge }: Position, index: number, km: unknown): Stelle {
  const lage = { index, breite, laenge, km: zahlOderNull(km) };
  return { ...lage, dateiName: null, anzahl: 1, hand: false, id: null, handName: '' };
}

/**
 * The first station has no course towards it and the last none onwards. The distance is measured
 * directly between the two stations, not along the route.
 */
function kurse(vorher: Position | undefined, hier: Position, nachher: Position | undefined) {
  return {
    kursHin: vorher ? kursNach(vorher, hier) : null,
    distanzHinSm: vorher ? runden(abstandKm(vorher, hier) / KM_PRO_SM, 1) : null,
    kursWeiter: nachher ? kursNach(hier, nachher) : null,
  };
}
