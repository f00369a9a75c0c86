import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { WegPunkt } from '../../karte/regeln/weg.ts';
import { MemorySpeicher } from '../../kern/daten/speicher/index.ts';
import { gpx, type Position, punktBeiKm, punkteAufbereiten } from '../regeln/routen/index.ts';
import { neuerOrt } from './beispiele/fahrten.ts';

/** So many kilometres north and east of the home port. */
const bei = (nord: number, ost = 0) => ({ breite: nord / 111.195, laenge: ost / 111.195 });

/** A fjord leads to the home port H. From its mouth M it is 10 km to A, B and C, the corners of a square. */
const ORTE = { H: bei(0), M: bei(6), A: bei(16), B: bei(16, 10), C: bei(6, 10) };
type Ort = keyof typeof ORTE;
/** Its start and its goal, where it names them. */
type Tag = readonly [Ort | null, Ort | null];
/** Recorded between two kilometres of the route. */
type Stueck = readonly [von: number, bis: number];

const RUNDE: Ort[] = ['H', 'M', 'A', 'B', 'C', 'M', 'H'];
const HIN_UND_ZURUECK: Ort[] = ['H', 'M', 'A', 'B', 'A', 'M', 'H'];

/** A trip of a boat; each day has its start and its goal, where it names them. */
async function reise(
  route: Ort[],
  tage: readonly (readonly [start: Ort | null, ziel: Ort | null])[],
) {
  const uhr = new Uhr('2026-06-01T08:00');
  const tuer = neueTuer(new MemorySpeicher(), { jetzt: uhr.jetzt });
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Seestern', { reisegeschwindigkeit: 10 });
  const { id } = await laufendeReise(tuer, { fahrzeugId, bisDatum: '2026-06-10' });
  const punkte = route.map((name) => ({ ...ORTE[name], name }));
  gelungen(await tuer.routeImportieren(id, gpx('Runde', punkte)));
  const orte = new Map<Ort | null, string>();
  for (const name of new Set(route)) orte.set(name, await neuerOrt(tuer, { ...ORTE[name], name }));
  const abschnitte: string[] = [];
  for (const [i, [start, ziel]] of tage.entries()) {
    const ids = { startOrtId: orte.get(start), zielOrtId: orte.get(ziel) };
    const tag = { datum: `2026-06-0${i + 1}`, beginnZeit: '08:00', ...ids };
    abschnitte.push(await idVon(tuer.abschnittAnlegen(id, tag)));
  }
  const geplant = punkteAufbereiten(punkte).punkte;
  const stelle = (km: number): Position => punktBeiKm(geplant, km) ?? ORTE.H;
  return {
    tuer,
    id,
    strecken: async () =>
      (await tuer.reiseZusammenfassung(id))?.tage.map(({ strecke }) => strecke?.km ?? null),
    /** What is left to the goal of a day for a boat that was recorded between these kilometres of the route. */
    async restAm(
      tag: number,
      aufgezeichnet: readonly (readonly [von: number, bis: number])[],
      km: number,
    ) {
      const weg = aufgezeichnet.flatMap(([von, bis], stueck) =>
        Array.from({ length: (bis - von) * 4 + 1 }, (_, i): WegPunkt => {
          const { breite, laenge } = stelle(von + i / 4);
          return [breite, laenge, stueck * 40_000 + i * 90, stueck];
        }),
      );
      await tuer.gpsWegSpeichern(id, { punkte: weg, verworfen: 0 });
      const live = { unterwegs: true, tagKmh: 10, position: stelle(km) };
      const ankunft = await tuer.etaZumZiel(id, abschnitte[tag - 1] ?? null, { live });
      return ankunft.ok ? ankunft.eta.km : ankunft.grund;
    },
  };
}

test('the days of a trip add up to its route, also where they come by the same way again', async () => {
  const runde = await reise(RUNDE, [
    ['H', 'A'],
    [null, 'C'],
    [null, 'H'],
  ]);
  expect(await runde.strecken()).toEqual([16, 20, 16]);
  const zurueck = await reise(HIN_UND_ZURUECK, [
    ['H', 'A'],
    [null, 'B'],
    [null, 'A'],
    [null, 'H'],
  ]);
  expect(await zurueck.strecken()).toEqual([16, 10, 10, 16]);
  const einTag = await reise(RUNDE, [['H', 'H']]);
  expect(await einTag.strecken()).toEqual([52]);
  const hafentag = await reise(HIN_UND_ZURUECK, [
    ['H', 'A'],
    [null, 'A'],
    [null, 'B'],
    [null, 'H'],
  ]);
  expect(await hafentag.strecken()).toEqual([16, 0, 10, 26]);
});

const AUSFLUG: Tag[] = [['H', 'H']];
const WOCHE: Tag[] = [
  ['H', 'A'],
  [null, 'C'],
  [null, 'H'],
];
const HAFENTAG: Tag[] = [
  ['H', 'B'],
  [null, null],
  [null, 'H'],
];

test.each<[string, Ort[], Tag[], tag: number, aufgezeichnet: Stueck[], km: number, rest: number]>([
  ['a round trip at its first harbour mouth', RUNDE, AUSFLUG, 1, [[0, 5]], 5, 47],
  [
    'a round trip in its last harbour',
    RUNDE,
    WOCHE,
    3,
    [
      [0, 16],
      [16, 36],
    ],
    36,
    16,
  ],
  ['the same, of which nothing was recorded', RUNDE, WOCHE, 3, [], 36, 16],
  [
    'a round trip at its last harbour mouth',
    RUNDE,
    WOCHE,
    3,
    [
      [0, 36],
      [36, 47],
    ],
    47,
    5,
  ],
  ['a trip there and back, still on its way out', HIN_UND_ZURUECK, AUSFLUG, 1, [[0, 10]], 10, 42],
  ['a trip there and back, on its way home', HIN_UND_ZURUECK, AUSFLUG, 1, [[0, 40]], 40, 12],
  [
    'a restart on the way home',
    HIN_UND_ZURUECK,
    AUSFLUG,
    1,
    [
      [0, 20],
      [38, 39],
    ],
    39,
    13,
  ],
  ['a way home of which only the last is known', HIN_UND_ZURUECK, AUSFLUG, 1, [[38, 39]], 39, 13],
  [
    'a turn before the goal',
    HIN_UND_ZURUECK,
    AUSFLUG,
    1,
    [
      [0, 21],
      [31, 34],
    ],
    34,
    18,
  ],
  [
    'the way on after a day in harbour',
    HIN_UND_ZURUECK,
    HAFENTAG,
    3,
    [
      [0, 26],
      [26, 30],
    ],
    30,
    22,
  ],
  ['a trip that names only its goal', RUNDE, [[null, 'H']], 1, [[0, 5]], 5, 47],
])('what is left of %s', async (_, route, tage, tag, aufgezeichnet, km, rest) => {
  const { restAm } = await reise(route, tage);
  expect(await restAm(tag, aufgezeichnet, km)).toBe(rest);
});
