/*
 * Prepares what the map tests need: a trip with a route, entries on it, and a weather source
 * without a network. reiseMitRoute creates the trip and imports the route into it, and eintrag
 * then adds events by the id of that trip.
 */
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../../daten.ts';
import type { Position } from '../../../routen/regeln/routen/punkt.ts';

export const KIEL = { breite: 54.33, laenge: 10.16 };
export const LABOE = { breite: 54.41, laenge: 10.21 };
export const LEUCHTTURM = { breite: 54.5, laenge: 10.27 };

/** A boat's trip of today with a route out of the fjord of Kiel. */
export async function reiseMitRoute(tuer: Daten, werte: Parameters<typeof laufendeReise>[1] = {}) {
  const reise = await laufendeReise(tuer, werte);
  // Object.entries keeps the order of writing, so the route runs from Kiel by Laboe to Leuchtturm.
  const punkte = Object.entries({ Kiel: KIEL, Laboe: LABOE, Leuchtturm: LEUCHTTURM }).map(
    ([name, ort]) => `<rtept lat="${ort.breite}" lon="${ort.laenge}"><name>${name}</name></rtept>`,
  );
  const gpx = `<gpx version="1.1"><rte><name>Förde</name>${punkte.join('')}</rte></gpx>`;
  gelungen(await tuer.routeImportieren(reise.id, gpx, 'foerde.gpx'));
  return reise;
}

export async function eintrag(
  tuer: Daten,
  id: string,
  bezeichnung: string,
  position: Position | null,
  text?: string,
) {
  // The kind is stored first, because ereignisSchnell is given only its name.
  await tuer.ereignisartenSichern([{ bezeichnung }]);
  return gelungen(await tuer.ereignisSchnell(id, bezeichnung, { position, text }));
}

/** Stands in for both weather services: 12 knots of wind and half a metre of sea at every hour. */
export function wetterdienst(jetzt: string, stumm?: RegExp) {
  // Rounded to the full hour and counted in hours; time is in seconds. If stunde is 100, the 24
  // values run from 88 * 3600 to 111 * 3600.
  const stunde = Math.round(Date.parse(jetzt) / 3_600_000);
  const time = Array.from({ length: 24 }, (_, i) => (stunde + i - 12) * 3600);
  const anfragen: string[] = [];
  return {
    anfragen,
    async holeJson(url: string) {
      // Noted before the throw, so that anfragen also lists the requests that fail.
      anfragen.push(url);
      if (stumm?.test(url)) throw new Error('offline');
      return {
        hourly: { time, wind_speed_10m: time.map(() => 12), wave_height: time.map(() => 0.5) },
      };
    },
  };
}
