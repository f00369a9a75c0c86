/*
 * Checks the rules for the days of a trip with plain values and no store: places, distances,
 * speed, costs and arrival. Everything is reached through the index, so its exports are tested
 * along with the rules.
 */
import { expect, test } from 'vitest';
import type { Werte } from '../../../kern/regeln/werte.ts';
import * as Etappen from './index.ts';

/**
 * Turns kilometres north and east into degrees. One factor for longitude is enough because the
 * points lie close to the equator.
 */
const bei = (nordKm: number, ostKm = 0) => ({ breite: nordKm / 110.57, laenge: ostKm / 111.32 });
const ROUTE = [
  { ...bei(0), km: 0 },
  { ...bei(100), km: 100 },
];

test('each day starts where the one before has really ended', () => {
  // The days are out of order on purpose; the result must follow their dates.
  const tage = [
    { id: '4', datum: '04', zielOrtId: 'eigen', wunschOrtId: 'wunsch' },
    { id: '1', datum: '01', zielOrtId: 'geplant', tatsaechlichOrtId: 'besucht' },
    { id: '2', datum: '02', wunschOrtId: 'wunsch' },
    { id: '3', datum: '03' },
  ];
  const orte = Etappen.tagesOrte({
    tage,
    reiseStartId: 'start',
    reiseZielId: 'ziel',
    eintaegig: false,
  });
  // Day 2 starts at the visited place, not the planned one. Day 3 has no goal, so day 4 has no
  // start, and the trip's goal is not lent because it lasts several days.
  expect([...orte.values()].map(Object.values)).toEqual([
    ['start', 'reise', 'geplant', 'tag'],
    ['besucht', 'vortag', 'wunsch', 'ablegen'],
    ['wunsch', 'vortag', null, null],
    [null, null, 'eigen', 'tag'],
  ]);
});

test('a distance is measured along the route while both places lie near it', () => {
  // Measured against the direction of the route, from km 80 back to km 20, and still positive. The
  // limit beside the route lies between 4.9 and 5.1 km.
  expect(Etappen.strecke(ROUTE, bei(80, 4.9), bei(20))).toEqual({ km: 60, art: 'route' });
  expect(Etappen.strecke(ROUTE, bei(80, 5.1), bei(20))?.art).toBe('luftlinie');
  expect(Etappen.strecke(ROUTE, bei(0), { breite: null, laenge: null })).toBeNull();
});

test('without a route speed the times of the day give one', () => {
  // 50 km in two and a half hours make 20 km/h. An end that is equal, earlier or missing gives no
  // speed.
  const kmh = (ende: string | null) => Etappen.geschwindigkeitFuerTag(null, 50, '09:30', ende)?.kmh;
  expect(['12:00', '09:30', '01:00', null].map(kmh)).toEqual([20, undefined, undefined, undefined]);
});

test('a post counts for the day that it names, else for the only day of its date', () => {
  const tage = [
    { id: 'a', datum: '1' },
    { id: 'b', datum: '2' },
    { id: 'c', datum: '2' },
  ];
  const posten: Werte[] = [
    { betrag: 0.1, abschnittId: 'a', datum: '2' },
    { betrag: 0.2, abschnittId: 'versteckt', datum: '1' },
    { betrag: 4, datum: '2' },
    { betrag: 8, datum: '1', ausgeblendet: 'ja' },
    { betrag: 0, datum: '1' },
  ];
  const kosten = Etappen.kostenAnTage(
    posten.map((werte) => ({ werte })),
    tage,
  );
  // The second post names an unknown day and falls back to its date, hence `nachDatum` 1. The
  // hidden post and the one of 0 are not counted. The sum must be exactly 0.3, which plain
  // addition of 0.1 and 0.2 would miss.
  expect(kosten.proTag.get('a')).toEqual({ summe: 0.3, anzahl: 2, nachDatum: 1 });
  expect(kosten).toMatchObject({ ohneTag: { summe: 4, anzahl: 1 }, summe: 4.3 });
});

const UNTERWEGS = { unterwegs: true, restKm: 4, tagKmh: 8 };

test.each([
  [
    { tagKmh: 8, restKm: 4 },
    { fahrzeitMin: 150, etaMs: 9_000_000, herkunft: 'reise' },
  ],
  [{ abfahrtMs: null }, { fahrzeitMin: 150, etaMs: null }],
  [
    { ...UNTERWEGS, fahrendKmh: 8.04 },
    { km: 4, etaMs: 1_800_007, herkunft: 'tag', zweit: null },
  ],
  [{ ...UNTERWEGS, fahrendKmh: 12 }, { zweit: { fahrzeitMin: 20 } }],
  [{ ...UNTERWEGS, tagKmh: 30 }, { herkunft: 'reise' }],
  [
    { ...UNTERWEGS, tagKmh: 30, reiseKmh: null },
    { ok: false, grund: expect.stringContaining('Höchst') },
  ],
])('the estimate with %j', (mehr, erwartet) => {
  // 25 km at 10 km/h take 150 minutes, or 9,000,000 ms. The odd `jetztMs` of 7 shows which clock
  // was used: 4 km at 8 km/h from now end at 1,800,007.
  const angaben = {
    strecke: { km: 25, art: 'route' },
    reiseKmh: 10,
    hoechstKmh: 20,
    abfahrtMs: 0,
    jetztMs: 7,
  } as const;
  expect(Etappen.eta({ ...angaben, ...mehr })).toMatchObject(erwartet);
});
