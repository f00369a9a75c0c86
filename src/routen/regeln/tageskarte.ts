/** The map of one day: its planned route, its places and the spots of its warnings, nothing else. */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import type { Planort } from './ort.ts';
import { planname } from './planantwort.ts';
import { hatPosition } from './routen/punkt.ts';
import type { Tagesroutenansicht } from './tagplanung.ts';

/**
 * Derived from the function, so a change to the returned object changes this type as well.
 */
export type Tageskarte = ReturnType<typeof tageskarte>;

/**
 * Fills the shape of a map with the day's data and leaves the fields it does not serve empty or
 * null. A day without a route keeps route as null, and warnings without a place are dropped.
 */
export function tageskarte(a: AktivitaetGeladen, ansicht: Tagesroutenansicht) {
  const { planung, route, welt, storniert } = ansicht;
  // Stops exist only on a possible plan. They are numbered before those without a position drop
  // out, so of three stops with the second unplaced, 1 and 3 remain.
  const via = planung.moeglich ? planung.via : [];
  return {
    ok: true,
    nurRoute: true,
    aktivitaet: {
      id: a.aktivitaet.id,
      name: a.aktuell.werte.bezeichnung,
      welt,
      fahrzeugId: a.fahrzeug.id,
      fahrzeugName: a.fahrzeug.name,
      status: a.status,
      storniert,
    },
    tagDatum: ansicht.datum,
    route: route && {
      id: ansicht.tagId,
      name: planname(route.startName, route.zielName),
      punkte: route.punkte,
      laengeKm: route.laengeKm,
      wechselpunkte: [],
      kmh: null,
      abfahrtMs: null,
      warnstellen: route.warnungen.flatMap(({ ort, ...warnung }) =>
        ort ? { ...warnung, ort } : [],
      ),
    },
    planOrte: [
      ...marke('start', planung.start),
      ...marke('ziel', planung.ziel),
      ...via.flatMap((ort, i) => marke('zwischen', ort, { nr: i + 1 })),
    ],
    wetter: null,
    ereignisse: [],
    weg: null,
    veraltet: route?.veraltet ?? false,
  } as const;
}

/**
 * Returns a list of one mark or none, so that the caller can spread it and a place that is null or
 * has no position leaves no gap.
 */
function marke(
  rolle: 'start' | 'ziel' | 'zwischen',
  ort: Planort | null,
  mehr: { nr?: number } = {},
) {
  return hatPosition(ort)
    ? [{ rolle, name: ort.name, breite: ort.breite, laenge: ort.laenge, ...mehr }]
    : [];
}
