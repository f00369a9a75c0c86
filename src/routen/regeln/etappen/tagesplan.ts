/** Distance, speed and departure of a day: what its weather is fetched for. */

import { runden } from '../../../kern/regeln/zahl.ts';
import { minutenNummer } from '../../../kern/regeln/zeit.ts';
import type { Planort } from '../ort.ts';
import * as Routen from '../routen/index.ts';
import { hatPosition } from '../routen/punkt.ts';
import { luftlinieKm, type Strecke, strecke } from './strecke.ts';

/**
 * herkunft tells whether the speed was set at the route or worked out from the times of the day.
 */
export interface Tagestempo {
  readonly kmh: number;
  readonly herkunft: 'route' | 'zeiten';
}

export interface Tagesplan {
  readonly strecke: Strecke | null;
  readonly kmh: number | null;
  readonly herkunft: Tagestempo['herkunft'] | null;
  readonly abfahrt: string | null;
  /** What is still missing for the weather of the day. */
  readonly grund: string | null;
}

type Uhrzeit = string | null | undefined;
type Ort = Omit<Planort, 'id'>;

/**
 * Checks in a fixed order: places, positions, time of beginning, speed. The first thing missing
 * becomes the only grund, and whatever is known by then, such as the distance, is still returned.
 */
export function tagesPlan(tag: {
  readonly datum: string;
  readonly beginnZeit?: Uhrzeit;
  readonly endeZeit?: Uhrzeit;
  readonly start: Ort | null;
  readonly ziel: Ort | null;
  readonly routePunkte?: readonly Routen.Routenpunkt[] | null;
  readonly routeKmh?: number | null;
  /** The length of the route that was planned for this day. */
  readonly tagStrecke?: { readonly km: number } | null;
}): Tagesplan {
  const { start, ziel, tagStrecke } = tag;
  const offen = { strecke: null, kmh: null, herkunft: null, abfahrt: null };
  if (!start || !ziel) return { ...offen, grund: 'Der Tag hat noch keinen Start- und Zielort.' };
  // The planned length wins. Without it, strecke measures along the route points or in a straight
  // line, and gives null when a position is missing.
  const weg: Strecke | null = tagStrecke
    ? { km: runden(tagStrecke.km, 1), art: 'route' }
    : strecke(tag.routePunkte, start, ziel);
  // The start is looked at before the goal, so when both lack a position only the start is named.
  const ohnePosition = [start, ziel].find((ort) => !hatPosition(ort));
  if (ohnePosition) {
    const grund = `Bei „${ohnePosition.name}“ fehlt die Position. Prüfe den Ort über die Ortssuche oder trage die Position ein.`;
    return { ...offen, strecke: weg, grund };
  }
  if (!tag.beginnZeit) {
    const grund =
      'Bitte die Uhrzeit des Beginns beim Tag eintragen. Das Wetter gilt für die Ankunftszeit an jedem Punkt.';
    return { ...offen, strecke: weg, grund };
  }
  const tempo = geschwindigkeitFuerTag(tag.routeKmh, weg?.km, tag.beginnZeit, tag.endeZeit);
  const grund = tempo
    ? null
    : 'Es fehlt die Geschwindigkeit: Trage sie an der Route ein oder gib beim Tag Beginn und Ende (Uhrzeit) an.';
  // A missing tempo spreads nothing, which leaves kmh and herkunft at the null from offen. The
  // departure is set all the same.
  return { ...offen, ...tempo, strecke: weg, abfahrt: `${tag.datum}T${tag.beginnZeit}`, grund };
}

/** A day that ends after midnight has no speed from its times. */
export function geschwindigkeitFuerTag(
  routeKmh: number | null | undefined,
  km: number | null | undefined,
  beginn: Uhrzeit,
  ende: Uhrzeit,
): Tagestempo | null {
  // A speed of the route goes before the times; null, zero and negative values are passed over.
  if (routeKmh && routeKmh > 0) return { kmh: routeKmh, herkunft: 'route' };
  const minuten = tagesminute(ende) - tagesminute(beginn);
  // 90 km from 08:00 to 12:30 are 270 minutes, so 90 / 4.5 = 20 km/h. A distance of 0 gives no
  // speed either.
  return km && minuten > 0 ? { kmh: km / (minuten / 60), herkunft: 'zeiten' } : null;
}

/** On the straight line between the two places. */
export function wetterMesspunkte(
  start: Ort | null,
  ziel: Ort | null,
  geschwindigkeit: unknown,
  einheit: unknown,
  regel?: Routen.Wetterregel | null,
): Routen.Messpunkt[] {
  if (!hatPosition(start) || !hatPosition(ziel)) return [];
  // messpunkte gets a line of two points with their km from the start. Both positions are checked
  // above, so the 0 after ?? only satisfies the type.
  const linie = [
    { ...start, km: 0 },
    { ...ziel, km: luftlinieKm(start, ziel) ?? 0 },
  ];
  return Routen.messpunkte(linie, geschwindigkeit, einheit, regel);
}

/**
 * The date is arbitrary but must be the same for both times, because only their difference is
 * used.
 */
function tagesminute(zeit: Uhrzeit): number {
  return minutenNummer(`1970-01-01T${zeit}`);
}
