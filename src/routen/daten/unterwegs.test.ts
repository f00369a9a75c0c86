/*
 * Tests how far the days of a trip go and what is left to the goal when a route passes the same
 * place twice. `reise` builds a running trip in a memory store and hands out functions that feed
 * it a recorded way and a position. The position alone leaves the kilometre of the route open; the
 * recorded way and the places of the days have to decide.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { type WegPunkt, wegNeu, wegPunkt, wegZusammen } from '../../karte/regeln/weg.ts';
import { MemorySpeicher } from '../../kern/daten/speicher/index.ts';
import type { Livewerte } from '../regeln/etappen/index.ts';
import { gpx, type Position, punktBeiKm, punkteAufbereiten } from '../regeln/routen/index.ts';
import { stelleUnterwegs } from '../regeln/unterwegs/stelle.ts';
import { neuerOrt } from './beispiele/fahrten.ts';

/** So many kilometres north and east of the home port. */
const bei = (nord: number, ost = 0) => ({ breite: nord / 111.195, laenge: ost / 111.195 });

/** A fjord of 6 km leads to the home port H. Its mouth M, A, B and C are the corners of a square of 10 km. */
const ORTE = new Map(
  Object.entries({ H: bei(0), M: bei(6), A: bei(16), B: bei(16, 10), C: bei(6, 10) }),
);
/**
 * Both routes are 52 km long, with their letters at km 0, 6, 16, 26, 36, 46 and 52. There and
 * back, km 10 and km 42 are the same place; on the round only the first and the last 6 km
 * coincide.
 */
const RUNDE = 'HMABCMH';
const HIN_UND_HER = 'HMABAMH';

/** Each day is told by its start and its goal, with a point for what it doesn't name: „HA .C .H“. */
async function reise(route: string, tage: string) {
  const uhr = new Uhr('2026-06-01T08:00');
  const tuer = neueTuer(new MemorySpeicher(), { jetzt: uhr.jetzt });
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Seestern', { reisegeschwindigkeit: 10 });
  const { id } = await laufendeReise(tuer, { fahrzeugId, bisDatum: '2026-06-10' });
  const stelle = (name: string) => ({ name, ...(ORTE.get(name) ?? bei(0)) });
  gelungen(await tuer.routeImportieren(id, gpx('Runde', [...route].map(stelle))));
  const orte = new Map<string | undefined, string>();
  for (const name of ORTE.keys()) orte.set(name, await neuerOrt(tuer, stelle(name)));
  const abschnitte: string[] = [];
  // A string comes apart into its characters: „HA“ gives start H and goal A. The point in „.C“
  // isn't a key of `orte`, so the start of that day stays undefined. The date has room for one
  // digit, which allows nine days.
  for (const [i, [start, ziel]] of tage.split(' ').entries()) {
    const enden = { startOrtId: orte.get(start), zielOrtId: orte.get(ziel) };
    const tag = { datum: `2026-06-0${i + 1}`, beginnZeit: '08:00', ...enden };
    abschnitte.push(await idVon(tuer.abschnittAnlegen(id, tag)));
  }
  const { punkte } = punkteAufbereiten([...route].map(stelle));
  const beiKm = (km: number): Position => punktBeiKm(punkte, km) ?? bei(0);
  return {
    beiKm,
    async ankunft(tag: number, live: Livewerte, jetztMs: number) {
      const ankunft = await tuer.etaZumZiel(id, abschnitte[tag - 1] ?? null, { live, jetztMs });
      if (!ankunft.ok) throw new Error(ankunft.grund);
      return ankunft.eta;
    },
    async strecken() {
      return (await tuer.reiseZusammenfassung(id))?.tage.map(({ strecke }) => strecke?.km);
    },
    /**
     * For a boat that was recorded between these kilometres of the route: „0-16 16-36“. Between them lie
     * eleven hours, and the last ones are of that day.
     */
    async rest(tag: number, aufgezeichnet: string, km: number) {
      // Turned round, so that index 0 is the newest piece. It begins at 08:00 of the day, the one
      // before it 40 000 s earlier, at 20:53:20 of the previous day.
      const stuecke = aufgezeichnet.split(' ').reverse();
      const weg = stuecke.flatMap((spanne, zurueck) => {
        const [von = 0, bis = von] = spanne.split('-').map(Number);
        const beginn = Date.parse(`2026-06-0${tag}T08:00`) / 1000 - zurueck * 40_000;
        // A point for each 250 m and 90 s, which is 10 km/h: „16-36“ gives 81 points over two
        // hours. A lone number such as „42“ gives a single point.
        return Array.from({ length: (bis - von) * 4 + 1 }, (_, i): WegPunkt => {
          const { breite, laenge } = beiKm(von + i / 4);
          return [breite, laenge, beginn + i * 90, 0];
        });
      });
      await tuer.gpsWegSpeichern(id, wegZusammen({ punkte: aufgezeichnet ? weg : [] }, null));
      const live = { unterwegs: true, tagKmh: 10, position: beiKm(km) };
      // Six minutes for each km since the newest piece began, so the clock agrees with the record:
      // km 36 of „16-36“ is 10:00.
      const jetztMs =
        Date.parse(`2026-06-0${tag}T08:00`) + (km - Number(stuecke[0]?.split('-')[0])) * 360_000;
      return (await this.ankunft(tag, live, jetztMs)).km;
    },
  };
}

// The last column is the km of each day: „HA .C .H“ on the round goes from 0 to 16, to 36 and to
// 52.
test.each([
  ['round', RUNDE, 'HA .C .H', [16, 20, 16]],
  ['round in one day', RUNDE, 'HH', [52]],
  ['out and back by the same way', HIN_UND_HER, 'HA .B .A .H', [16, 10, 10, 16]],
  ['with a day in harbour', HIN_UND_HER, 'HA .A .B .H', [16, 0, 10, 26]],
])('the days of a trip %s add up to its route', async (_, route, tage, strecken) => {
  expect(await (await reise(route, tage)).strecken()).toEqual(strecken);
});

// The columns end with day, recorded km, true km and km left. At 38 after a gap from 10, the boat
// may be at 14 on its way out or have turned at B, so null is expected; one km later the direction
// settles it. If the day begins at B, 38 alone is enough. At 42, the place where the record broke
// off at 10, the boat counts as still being there: 52 - 10 = 42.
test.each([
  ['a round trip at its first harbour mouth', RUNDE, 'HH', 1, '0-5', 5, 47],
  ['a round trip in its last harbour', RUNDE, 'HA .C .H', 3, '0-16 16-36', 36, 16],
  ['the same, of which nothing was recorded', RUNDE, 'HA .C .H', 3, '', 36, 16],
  ['a round trip at its last harbour mouth', RUNDE, 'HA .C .H', 3, '0-36 36-47', 47, 5],
  ['a trip there and back, still on its way out', HIN_UND_HER, 'HH', 1, '0-10', 10, 42],
  ['a trip there and back, on its way home', HIN_UND_HER, 'HH', 1, '0-40', 40, 12],
  ['a restart on the way home', HIN_UND_HER, 'HH', 1, '0-20 38-39', 39, 13],
  ['a way home of which only the last is known', HIN_UND_HER, 'HH', 1, '38-39', 39, 13],
  ['a day that begins where the record broke off', HIN_UND_HER, 'HB .H', 2, '0-10 42', 42, 42],
  ['the same, a little later on the way home', HIN_UND_HER, 'HB .H', 2, '0-10 42-43', 43, 9],
  ['a day after a gap, on the way home', HIN_UND_HER, 'HB .H', 2, '0-10 38', 38, 14],
  ['a gap that may hold the goal', HIN_UND_HER, 'HH', 1, '0-10 38', 38, null],
  ['the same, a little later', HIN_UND_HER, 'HH', 1, '0-10 38-39', 39, 13],
  ['a turn before the goal', HIN_UND_HER, 'HH', 1, '0-21 31-34', 34, 18],
  ['the way on after a day in harbour', HIN_UND_HER, 'HB .. .H', 3, '0-26 26-30', 30, 22],
  ['a trip that names only its goal', RUNDE, '.H', 1, '0-5', 5, 47],
])('what is left of %s', async (_, route, tage, tag, aufgezeichnet, km, rest) => {
  expect(await (await reise(route, tage)).rest(tag, aufgezeichnet, km)).toBe(rest);
});

test('far off the route the way home stays the way home', () => {
  const { punkte } = punkteAufbereiten([bei(0), bei(40), bei(0)]);
  let weg = wegNeu();
  for (let km = 0; km <= 60; km++) {
    // After km 40 the boat returns up to 7 km east of the route. At the end km 20 and km 60 are
    // equally near, so only the way behind it can tell them apart.
    const ort = km <= 40 ? bei(km) : bei(80 - km, Math.min(7, km - 40));
    weg = wegPunkt(weg, { ...ort, genauigkeit: 5, zeitMs: km * 360_000 }, 'wasser');
  }
  const stelle = stelleUnterwegs(punkte, weg.punkte, bei(20, 7), 60 * 360_000);
  expect([Math.round(stelle?.km ?? 0), Math.round(stelle?.abstandKm ?? 0)]).toEqual([60, 7]);
});

test('without a position the arrival stays what it was at the last one, until it has passed', async () => {
  const r = await reise(HIN_UND_HER, 'HB .H');
  const um = (zeit: string) => Date.parse(`2026-06-01T${zeit}`);
  const zuletzt = { ...r.beiKm(6), zeitMs: um('09:00') };
  const ohneFix = async (zeit: string) => {
    const eta = await r.ankunft(1, { unterwegs: true, tagKmh: 10, zuletzt }, um(zeit));
    return [eta.km, eta.ok && eta.etaMs];
  };
  // The goal B lies at km 26, so 20 km are left from km 6; at 10 km/h from 09:00 that ends at
  // 11:00. Waiting until 09:30 changes neither number, and a minute after the arrival there is
  // none.
  expect(await ohneFix('09:30')).toEqual([20, um('11:00')]);
  expect(await ohneFix('11:01')).toEqual([null, false]);
});
