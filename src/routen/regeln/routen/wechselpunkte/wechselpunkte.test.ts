/*
 * Sails small routes near the equator and checks which waypoints count as passed, then how the
 * list of waypoints is built and which rules are refused. For the sailing cases each position
 * extends the track, the track gives the place on the route, and that place moves the state on.
 * Track and state are carried from one position to the next, so the order of the positions
 * matters. The remaining cases look at the list or the messages directly.
 */
import { expect, test } from 'vitest';
import { wegNeu, wegPunkt } from '../../../../karte/regeln/weg.ts';
import { vorhanden } from '../../../../logbuch/daten/beispiele/logbuch.ts';
import { stelleUnterwegs } from '../../unterwegs/stelle.ts';
import * as Routen from '../index.ts';

/** A position so many nautical miles north and east of where the equator meets Greenwich. */
const bei = (nord: number, ost = 0) => ({ breite: nord / 60.04, laenge: ost / 60.04 });
/**
 * Adds the km along the way that the waypoints and the place on the route are measured by.
 */
const weg = (...stellen: Routen.Position[]) => Routen.punkteAufbereiten(stellen).punkte;

/** The passed waypoint after each of the positions. */
function segeln(stellen: Routen.Position[], positionen: Routen.Position[]): number[] {
  const punkte = weg(...stellen);
  const { liste } = Routen.wechselpunkte(punkte, 'route');
  let gefahren = wegNeu();
  let stand: Routen.Wegstand | null = null;
  return positionen.map((p, i) => {
    const zeitMs = i * 280_000;
    // The track must hold the new position before the place is sought, and wpWeiter needs the
    // state that the previous position left.
    gefahren = wegPunkt(gefahren, { ...p, zeitMs }, 'wasser');
    const stelle = vorhanden(stelleUnterwegs(punkte, gefahren.punkte, p, zeitMs));
    stand = Routen.wpWeiter(liste, stand, stelle, p);
    return stand.passiert;
  });
}

const [HAFEN, A, B] = [bei(0), bei(3), bei(3, 3)];

test('a round trip is passed in its order, however long the boat stays at a point', () => {
  // A is both waypoint 1 and 3. Staying there must not jump to 3 before B, waypoint 2, has been
  // passed.
  expect(segeln([HAFEN, A, B, A, HAFEN], [HAFEN, HAFEN, A, A, B, A, A, HAFEN])).toEqual([
    0, 0, 1, 1, 2, 3, 3, 4,
  ]);
});

test('a round trip begins at its start even where its end is nearer', () => {
  // The end lies 0.05 sm from the start and the boat begins right on it, yet 0 is expected, not 3.
  const daneben = bei(0, 0.05);
  expect(segeln([HAFEN, A, B, daneben], [daneben, A])).toEqual([0, 1]);
});

test('a buoy that was rounded wide lies behind once the boat is on the next leg', () => {
  // The second position is about 0.17 sm from A, outside the reach of 0.1 sm. A counts as passed
  // by the distance along the route instead.
  const weit = [bei(2.5), bei(3.12, -0.12), bei(3.12, 0.5), bei(3.1, 2)];
  expect(segeln([HAFEN, A, B, HAFEN], weit)).toEqual([0, 1, 1, 1]);
});

test('a buoy that was cut lies behind once the boat is on the next leg', () => {
  // The corner sailed here stays about 0.12 sm from A, so A is never in reach. The last five
  // positions lie on the leg to B.
  const [bis, ab] = [2.914, 0.086];
  const hin = Array.from({ length: 30 }, (_, i) => bei(i / 10, ab));
  const weiter = [0.1, 0.2, 0.3, 0.4, 0.6, 1].map((ost) => bei(bis, ost));
  expect(segeln([HAFEN, A, B, HAFEN], [...hin, ...weiter]).slice(-5)).toEqual([1, 1, 1, 1, 1]);
});

// After the finish, 1 sm beside the route is 1.85 km, within the 2 km that count as on it, so the
// way starts again at 0. At 3 sm the boat has left the route, and the finished state returns with
// 2.
test.each([
  ['goes home on the same road', [HAFEN, A, B], [HAFEN, A, B, A, HAFEN], [0, 1, 2, 2, 2]],
  [
    'sails elsewhere',
    [HAFEN, A, HAFEN],
    [HAFEN, A, HAFEN, bei(1, -1), bei(1, -3)],
    [0, 1, 2, 0, 2],
  ],
  ['sails it again', [HAFEN, A, HAFEN], [HAFEN, A, HAFEN, bei(2), A, HAFEN], [0, 1, 2, 0, 1, 2]],
])('whoever has finished his route and %s', (_, stellen, positionen, passiert) => {
  expect(segeln(stellen, positionen)).toEqual(passiert);
});

test('a hand point stands before or after a harbour by the leg that it lies at', () => {
  // The hand points come in the wrong order. Boje lies beside the first leg and Riff beside the
  // second; Huk, just beyond the corner, is expected after it. The name key 1 is the route point's
  // index, while "Punkt 6" counts places in the finished list.
  const hand = [bei(3, 0.5), bei(2, 0.1), bei(3.1, -0.1)].map((ort, i) => ({
    ...{ id: `${i}`, name: ['Riff', 'Boje', 'Huk'][i] },
    ...ort,
  }));
  const { liste } = Routen.wechselpunkte(weg(HAFEN, A, B), 'route', { 1: 'Hafen' }, hand);
  expect(liste.map(({ name }) => name)).toEqual([
    ...['Punkt 1', 'Boje', 'Hafen', 'Huk', 'Riff', 'Punkt 6'],
  ]);
});

test('a hand point on a way there and back by the same points lies on the way out', () => {
  const stellen = Array.from({ length: 30 }, (_, i) => bei(0.1 * i + 0.03, 0.01 * (i % 7)));
  const hand = stellen.map((ort, i) => ({ id: `${i}`, name: 'Boje', ...ort }));
  const { liste } = Routen.wechselpunkte(
    weg(HAFEN, bei(1.3, 0.2), A, bei(1.3, 0.2), HAFEN),
    'route',
    {},
    hand,
  );
  // The turn is the waypoint at A's latitude that is not a hand point; no hand point may follow
  // it.
  const wende = liste.findIndex(({ hand, breite }) => !hand && breite === A.breite);
  expect(liste.filter((punkt, i) => punkt.hand && i > wende)).toEqual([]);
});

test('waypoints that were left out count as passed, and close ones are passed together', () => {
  // At 9 sm the point at 9.05 is in reach too, so index 4 is passed with 3. From 7 sm north, 1 sm
  // beside the line still joins the route behind index 2, but 2 sm, about 3.7 km, does not.
  const gerade = [0, 3, 6, 9, 9.05, 12].map((sm) => bei(sm));
  expect(segeln(gerade, [HAFEN, bei(9)])).toEqual([0, 4]);
  expect(segeln(gerade, [bei(7, 1)])).toEqual([2]);
  expect(segeln(gerade, [bei(7, 2)])).toEqual([0]);
});

test('points within 30 m of the first of them are one', () => {
  // The third point is 20 m from the second but 40 m from the first, so it starts a waypoint of
  // its own.
  const { liste } = Routen.wechselpunkte(weg(bei(0), bei(20 / 1852), bei(40 / 1852)), 'route');
  expect(liste.map(({ index, anzahl }) => [index, anzahl])).toEqual([
    [0, 2],
    [2, 1],
  ]);
});

test('the rule drops near points, but neither a named one nor a bend', () => {
  const bleibende = (punkte: Routen.Routenpunkt[], namen = {}) =>
    Routen.wechselpunkte(punkte, 'route', namen, [], { abstandSm: 0.5 }).liste.map(
      ({ index }) => index,
    );
  // Forwards 0.9 falls away, being 0.3 from 0.6; backwards 0.6 falls away, being 0.4 from the end
  // at 1. With 0.9 named, 0.6 goes because of that point instead.
  const gerade = weg(bei(0), bei(0.6), bei(0.9), bei(1));
  expect(bleibende(gerade)).toEqual([0, 3]);
  expect(bleibende(gerade, { 2: 'Huk' })).toEqual([0, 2, 3]);
  expect(bleibende(weg(bei(0), bei(0.2), bei(0.2, 0.2)))).toEqual([0, 1, 2]);
});

test('a track has waypoints from two hand points on, in the order of the way', () => {
  // B comes before A and a null lies between them. The first two entries hold just one usable
  // point, too few for a list, but that point is still returned.
  const eigene = [{ id: 'b', name: '', ...B }, null, { id: 'a', name: 'Ecke', ...A }];
  const spur = (hand: unknown[]) => Routen.wechselpunkte(weg(HAFEN, A, B), 'spur', {}, hand);
  expect(spur(eigene.slice(0, 2))).toMatchObject({ moeglich: false, hand: [{ id: 'b' }] });
  expect(spur(eigene).liste).toMatchObject([
    { name: 'Ecke', kursWeiter: 90 },
    { name: 'Punkt 2', distanzHinSm: 3 },
  ]);
});

// "-1" is refused as unreadable rather than too small, because signs are not accepted. Each row
// must yield exactly one message.
test.each([
  ['0', '', 'abstandSm', 'größer als 0'],
  ['-1', '', 'abstandSm', 'eine Zahl'],
  ['', '20', 'abstandSm', 'nur zusammen'],
  ['0,5', '180', 'knickGrad', 'zwischen 1 und 179'],
])('the rule „%s“ sm, „%s“ degrees is refused', (abstandSm, knickGrad, feld, text) => {
  expect(Routen.wpRegelPruefen({ abstandSm, knickGrad }).fehler).toEqual({
    [feld]: expect.stringContaining(text),
  });
});
