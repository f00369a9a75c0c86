/*
 * Sets up ready-made trips for the tests: a store in memory, a clock that can be set, places, a
 * vehicle and a trip under way. A boat and a camper variant share one builder, which returns the
 * data access together with helpers for routes and days. The weather and planning answers sit in
 * an object that tests may change at any time, and requests to the account service are recorded.
 */
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import {
  angelegt,
  gelungen,
  idVon,
  neueTuer,
  offenesFach,
} from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../../daten.ts';
import { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { vorhanden } from '../../../logbuch/daten/beispiele/logbuch.ts';
import { gpx } from '../../regeln/routen/index.ts';

export const STEG = { breite: 54, laenge: 10, name: 'Steg' };
export const TONNE = { breite: 54.1, laenge: 10, name: 'Tonne 5' };
/**
 * It lies due east of the buoy. The legs are about 6 and 9 sea miles, 27.8 km together, so a boat
 * at 11.1 km/h needs about 1 hour and then 1.5.
 */
export const HAFEN = { breite: 54.1, laenge: 10.256, name: 'Hafen' };
export const FOERDE = gpx('Förde', [STEG, TONNE, HAFEN]);

export const BOZEN = { breite: 46.5, laenge: 11.35, name: 'Bozen' };
export const TRIENT = { breite: 46.07, laenge: 11.12, name: 'Trient' };
const VERONA = { breite: 45.44, laenge: 10.99, name: 'Verona' };

/**
 * The 150 km are longer than the straight line on purpose of comparison: a distance of 150 can
 * come only from the plan. At 75 km/h they take 2 hours, not the 125 minutes given here.
 */
export const PLAN = {
  punkte: [BOZEN, TRIENT, VERONA],
  laengeKm: 150,
  dauerMin: 125,
  warnungen: [{ code: 'violatedVehicleRestriction', stufe: 'kritisch', ort: TRIENT }],
};

/** Four days from 1 June, or those left of them: the gusts are the hour of the day, and the tide turns every six hours. */
export function vorhersage(url: string, vergangen = 0) {
  const time = Array.from(
    { length: 96 },
    (_, i) => Date.parse('2026-06-01T00:00') / 1000 + i * 3600,
  );
  // The value depends only on the hour of the day, so a gust of 21 in a result shows that the hour
  // 21:00 was read.
  const reihe = (wert: (stunde: number) => number) => time.map((_, i) => wert(i % 24));
  const hourly = url.includes('/v1/marine')
    ? {
        wave_height: reihe(() => 0.8),
        sea_level_height_msl: reihe((s) => Math.cos((s * Math.PI) / 6)),
      }
    : {
        wind_speed_10m: reihe(() => 5),
        wind_gusts_10m: reihe((s) => s),
        weather_code: reihe(() => 3),
      };
  // The times are cut together with the values, so index i still means the same hour in each
  // series. With 48 the forecast begins on 3 June at 00:00.
  const reihen = Object.entries({ time, ...hourly });
  return {
    hourly: Object.fromEntries(reihen.map(([name, werte]) => [name, werte.slice(vergangen)])),
  };
}

/** A trip between two places from 2 June 2026, 08:00, which is now. The test answers for the services. */
async function fahrt(
  art: string,
  [von, nach]: [typeof STEG, typeof STEG],
  fahrzeug: Rohwerte,
  werte: Rohwerte,
) {
  const uhr = new Uhr('2026-06-02T08:00');
  const anfragen: unknown[][] = [];
  // The access below looks these functions up at each call, so a test can replace one after the
  // trip has been built.
  const dienste = {
    wetter: vorhersage as (url: string) => unknown,
    planung: (): unknown => ({ route: PLAN }),
  };
  const tuer = neueTuer(new MemorySpeicher(), {
    jetzt: uhr.jetzt,
    geheimfach: offenesFach(),
    holeJson: async (url) => dienste.wetter(url),
    // push returns the new length, which is at least 1, so the && goes on to the planning answer.
    kontoAnfrage: async (...anfrage) => anfragen.push(anfrage) && dienste.planung(),
  });
  const orte = { startOrtId: await neuerOrt(tuer, von), zielOrtId: await neuerOrt(tuer, nach) };
  const fahrzeugId = await angelegt(tuer, art, 'Seestern', fahrzeug);
  const { id } = await laufendeReise(tuer, { fahrzeugId, vonZeit: '08:00', ...orte, ...werte });
  // Fails the test if the trip has no current route, so the helpers below need one to be read in
  // first.
  const route = async () => vorhanden(gelungen(await tuer.routeAnsicht(id)).route);
  return {
    ...{ tuer, uhr, id, fahrzeugId, dienste, anfragen, route, ...orte },
    einlesen: (datei = FOERDE) => idVon(tuer.routeImportieren(id, datei, 'foerde.gpx')),
    async aendern(roh: Rohwerte) {
      // The values are read afresh and overlaid with the changed ones, since a change hands over
      // the full set of values.
      const bisher = await route();
      return tuer.routeAendern(bisher.id, { ...bisher.aktuell.werte, ...roh });
    },
    neuerTag: (roh: Rohwerte = {}) =>
      idVon(tuer.abschnittAnlegen(id, { datum: '2026-06-02', beginnZeit: '08:00', ...roh })),
  };
}

export function mitDemBoot(fahrzeug: Rohwerte = {}, werte: Rohwerte = {}) {
  return fahrt('motorboot', [STEG, HAFEN], fahrzeug, werte);
}

/** Signed in to the account service. */
export async function mitDemWohnmobil(fahrzeug: Rohwerte = {}, werte: Rohwerte = {}) {
  const reise = await fahrt('wohnmobil', [BOZEN, VERONA], fahrzeug, werte);
  // Planning asks for both token and address before it sends anything.
  await reise.tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  return reise;
}

export function neuerOrt(tuer: Daten, { name, breite, laenge }: typeof STEG): Promise<string> {
  return idVon(
    tuer.ortAnlegen({ bezeichnung: name, positionBreite: breite, positionLaenge: laenge }),
  );
}
