/** What a map is made of: the one answer that every map of an activity draws from. */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import { type Ortstand, positionVon, standVon } from '../../orte/regeln/saetze.ts';
import type { GueltigeRoute } from '../../routen/regeln/ansicht.ts';
import { routeAbfahrt } from '../../routen/regeln/route.ts';
import * as Routen from '../../routen/regeln/routen/index.ts';
import { hatPosition } from '../../routen/regeln/routen/punkt.ts';
import { routenKmh, type Wetterstand } from '../../routen/regeln/wetter.ts';
import { istWetterArt, type Weg } from './karte/index.ts';
import { type Kartenwahl, wechselName } from './kartenEreignisse.ts';

/** The least that a map needs; the map of a day or of a watch has no more. */
export interface Karteninhalt {
  readonly aktivitaet: { readonly id: string; readonly welt: string };
  readonly planOrte: readonly Kartenort[];
  readonly ereignisse: readonly Kartenereignis[];
  readonly route?: Kartenroute | null;
  readonly weg?: Weg | null;
  readonly wahl?: Kartenwahl | null;
  readonly wetter?: Kartenwetter | null;
  /** The map of one day, and whether its start or goal has changed since it was planned. */
  readonly nurRoute?: boolean;
  readonly veraltet?: boolean;
}

/**
 * What bilddaten and the other full maps can rely on: way and choice are present here, while route
 * and weather may be null but must be stated. A function that takes a Karteninhalt accepts this
 * too.
 */
export interface Kartendaten extends Karteninhalt {
  readonly ok: true;
  readonly aktivitaet: ReturnType<typeof kartenaktivitaet>;
  readonly route: Kartenroute | null;
  readonly weg: Weg;
  readonly wahl: Kartenwahl;
  readonly wetter: Kartenwetter | null;
}

export interface Kartenroute {
  readonly id: string;
  readonly name: string;
  readonly punkte: readonly Routen.Routenpunkt[];
  readonly laengeKm: number;
  readonly wechselpunkte?: readonly Routen.Wechselpunkt[];
  /**
   * Null leaves the timetable open: verspaetungMin then gives no delay.
   */
  readonly kmh: number | null;
  readonly abfahrtMs: number | null;
  /**
   * Filtered by kartenroute to warnings whose place has a position, since the others can't be
   * drawn.
   */
  readonly warnstellen: readonly Routen.Planwarnung[];
}

export interface Kartenort extends Routen.Position {
  readonly rolle: 'start' | 'ziel' | 'zwischen';
  readonly name: string;
  /** Of an intermediate goal, counted among all of them, with a position or without. */
  readonly nr?: number;
}

export interface Kartenereignis extends Routen.Position {
  readonly id: string;
  /**
   * For a change of the person in charge this is a name from wechselName, so such changes are
   * hidden and styled by the same key as events.
   */
  readonly artName: string;
  readonly datum: string;
  readonly zeit: string;
  readonly text: string | null;
  readonly ortName: string | null;
  readonly positionQuelle: string | null;
  readonly istWetter: boolean;
}

export type Kartenwetter = Omit<Wetterstand, 'ok' | 'abfahrt' | 'schwerste' | 'vergleich'>;

/**
 * Latitude first, the order that wegStuecke uses for its points as well, so route and way can be
 * drawn by the same code.
 */
export type Paar = [breite: number, laenge: number];

export function alsPaar({ breite, laenge }: Routen.Position): Paar {
  return [breite, laenge];
}

export function kartenaktivitaet({ aktivitaet, aktuell, fahrzeug, status }: AktivitaetGeladen) {
  return {
    id: aktivitaet.id,
    name: aktuell.werte.bezeichnung,
    welt: fahrzeug.welt,
    fahrzeugId: fahrzeug.id,
    fahrzeugName: fahrzeug.name,
    status,
    storniert: status === 'storniert',
  };
}

/**
 * Flattens a valid route to what a map draws. The name falls through on an empty string too: first
 * the entered one, then the file's, then 'Route'. Change points are an empty list unless the route
 * marks them as possible, and a route without a plan has no warnings.
 */
export function kartenroute(route: GueltigeRoute): Kartenroute {
  const { id, werte, dateiName, punkte, laengeKm, wechselpunkte, geplant } = route;
  return {
    id,
    name: werte.bezeichnung || dateiName || 'Route',
    punkte,
    laengeKm,
    wechselpunkte: wechselpunkte?.moeglich ? wechselpunkte.liste : [],
    kmh: routenKmh(route),
    abfahrtMs: Routen.zeitMs(routeAbfahrt(werte)),
    warnstellen: geplant?.warnungen.filter(({ ort }) => hatPosition(ort)) ?? [],
  };
}

/**
 * Places in the order start, goal, intermediate goals. A place that isn't set or has no position
 * is left out without a gap in the list.
 */
export function kartenorte(a: AktivitaetGeladen, orte: readonly Ortstand[]): Kartenort[] {
  // The number is given before places without a position drop out: of three intermediate goals
  // whose second has none, the map shows 1 and 3, in step with the plan.
  const geplante = [
    { ort: a.startOrt, rolle: 'start' as const },
    { ort: a.zielOrt, rolle: 'ziel' as const },
    ...a.zwischenziele.map((ort, i) => ({ ort, rolle: 'zwischen' as const, nr: i + 1 })),
  ];
  return geplante.flatMap(({ ort, ...platz }) => {
    // The position comes from the current values in `orte`, looked up by id, and the name from the
    // activity's own place. An id that isn't found there is treated as a place with no values.
    const position = ort && positionVon(standVon(orte, ort.id)?.aktuell.werte ?? {});
    return position ? [{ ...platz, name: ort.name, ...position }] : [];
  });
}

/**
 * A hidden day takes its events with it, even those that aren't hidden themselves. What remains
 * must have a position; the filter with hatPosition also lets the compiler accept `breite` and
 * `laenge` below.
 */
export function kartenereignisse(tage: LogbuchGeladen['abschnitte'], welt: Welt): Kartenereignis[] {
  return tage
    .flatMap((tag) => (tag.ausgeblendet ? [] : tag.ereignisse))
    .filter((zeile) => !zeile.ausgeblendet)
    .filter(hatPosition)
    .map((zeile) => {
      const { id, datum, zeit, text, breite, laenge, positionQuelle } = zeile;
      // Rows of another kind are changes of person and carry no name of a kind or place here: on
      // the water a row 'ruder' becomes 'Rudergängerwechsel', any other 'Skipperwechsel'.
      const eigenes = zeile.art === 'ereignis';
      const artName = eigenes ? zeile.artName : wechselName(zeile.art, welt);
      const ortName = eigenes ? zeile.ortName : null;
      const istWetter = istWetterArt(artName);
      return { id, artName, datum, zeit, text, breite, laenge, ortName, positionQuelle, istWetter };
    });
}

/**
 * Copies field by field, so that what Kartenwetter omits doesn't travel along. A new required
 * field of Wetterstand must be copied here or omitted in the type, or this no longer compiles.
 */
export function kartenwetter(stand: Wetterstand): Kartenwetter {
  const { abgerufenAm, aktuell, windEinheit, mitMeer, zeilen, versatzMin } = stand;
  return { abgerufenAm, aktuell, windEinheit, mitMeer, zeilen, versatzMin };
}
