/*
 * Checks the helm rules through the module's index: typed courses, drift off the steered course,
 * the tacking plan with its countdown and turn detection, and the split of a trip into engine and
 * sail. The tacking tests share one plan and one simulated boat, which feeds fixes in time order
 * to a state and a memory that `kreuzPunkt` changes in place. A test can therefore read the state
 * after a run. The travel tests give minutes and compare the sections as one line of text.
 */
import { describe, expect, test } from 'vitest';
import type { Lauf } from '../../../zaehler/regeln/lauf.ts';
import { fahrtverlaufAus } from './fahrtverlauf.ts';
import * as Seemann from './index.ts';
import { summe, ziel } from './treiben.ts';

const START = { breite: 54, laenge: 10 };

// 359,6 rounds up to 360, which is the same course as 0. Blank input gives null, but a lone degree
// sign is text without a number and gives NaN. 0x10 must fail although `Number` would read it as
// 16.
test.each([
  [' 045° ', 45],
  ['360', 0],
  ['359,6', 0],
  ['0,5', 1],
  [0, 0],
  [' ', null],
  [undefined, null],
  ['-1', Number.NaN],
  ['361', Number.NaN],
  ['0x10', Number.NaN],
  ['°', Number.NaN],
])('the course typed as %j is %j', (eingabe, grad) => {
  expect(Seemann.gradEingabe(eingabe)).toBe(grad);
});

test.each([
  [350, 10, 60, 'Versatz 20° nach Steuerbord'],
  [10, 350, 60, 'Versatz 20° nach Backbord'],
  [0, 180, 60, 'Versatz 180° nach Steuerbord'],
  [270, 90, 60, 'Versatz 180° nach Backbord'],
  [0, 0, 51, 'kein Versatz'],
  [0, 0, 49, 'Versatz noch offen'],
])('steering %i° and making good %i° over %i m: %s', (steuer, grund, meter, text) => {
  // The position is made with `ziel` and measured back, so 49 m and 51 m fall on either side of
  // the 50 m below which no drift is told.
  const jetzt = ziel(START.breite, START.laenge, grund, meter);
  expect(Seemann.versatzText(Seemann.versatz(steuer, START, jetzt))).toBe(text);
});

test('two drifts add up as vectors, also across north', () => {
  const { kn, grad } = summe({ kn: 1, grad: 0 }, { kn: 1, grad: 270 });
  // North and west at 1 kn each give √2 kn toward 315°; the mean of the two angles, 135°, would
  // point the opposite way.
  expect([kn, grad]).toEqual([expect.closeTo(Math.SQRT2), expect.closeTo(315)]);
});

describe('tacking', () => {
  // Without planned courses a turn needs 50° against the wind and 30° before it.
  const PLAN: Seemann.Kreuzplan = {
    richtung: 'auf',
    wiederholt: true,
    art: 'zeit',
    wert: 5,
    kurs1: null,
    kurs2: null,
  };

  /** One fix a second at 3 m/s; gives the seconds at which a turn was seen. */
  function segeln(z: Seemann.Kreuzlauf, kurse: number[], ruhigGrad = 10): number[] {
    const merker = Seemann.kreuzMerker();
    let ort = START;
    // Courses may run past north, such as 380 or -88, so that a turn stays a plain row of numbers;
    // the fix gets them folded to 20 and 272.
    const gesehen = kurse.flatMap((grad, sekunde) => {
      ort = ziel(ort.breite, ort.laenge, grad, 3);
      const fix = { ...ort, zeitMs: sekunde * 1000, kurs: (grad + 360) % 360, geschwindigkeit: 3 };
      return Seemann.kreuzPunkt(z, merker, fix, { ruhigSek: 20, ruhigGrad }) ? [sekunde] : [];
    });
    expect(merker.punkte.length).toBeLessThanOrEqual(400);
    return gesehen;
  }
  const halten = (grad: number, sekunden = 30) => Array<number>(sekunden).fill(grad);

  test('a plan names all that is wrong, and reads as one line', () => {
    // The missing direction falls back to `auf` in the plan, yet is reported because the raw value
    // differs from it.
    expect(Seemann.kreuzPlan({ art: 'strecke', wert: '0,04', kurs1: 'x', kurs2: '361' })).toEqual({
      ok: false,
      fehler: {
        richtung: 'Bitte wählen: gegen den Wind oder vor dem Wind.',
        wert: 'Bitte die Seemeilen eingeben (0,05 bis 100).',
        kurs1: 'Kurs bitte 0 bis 360.',
        kurs2: 'Kurs bitte 0 bis 360.',
      },
    });
    const gilt = (wert: string) => Seemann.kreuzPlan({ richtung: 'auf', wert }).ok;
    // An empty field counts as 0 minutes and so fails the lower limit like 0,4 does.
    expect(['0,4', '0,5', '720', '721', ''].map(gilt)).toEqual([false, true, true, false, false]);
    const geprueft = Seemann.kreuzPlan({
      richtung: 'vor',
      art: 'strecke',
      wert: '2,5',
      kurs2: '0',
    });
    expect(geprueft.ok && Seemann.kreuzPlanText(geprueft.plan)).toBe(
      'vor dem Wind, Halse einmalig nach 2,5 sm, Kurse – / 000°',
    );
  });

  test.each([
    [{}, 240, 'Wende in 1 min 0 s'],
    [{}, 241, 'Wende in 59 s'],
    [{}, 300, 'Jetzt Wende'],
    [{ art: 'strecke', richtung: 'vor', sm: 4.65 }, 999, 'Halse in 0,35 sm'],
    [{ art: 'strecke', sm: 5 }, 0, 'Jetzt Wende'],
  ] as const)('countdown of %j after %i s: %s', (stand, sekunden, text) => {
    // The plan's 5 minutes are 300 s, so 240 s leave exactly one minute. With `strecke` only the
    // miles count: 5 less 4.65 leaves 0.35, whatever the clock says.
    const z = { ...Seemann.kreuzStart(PLAN, 0), ...stand };
    expect(Seemann.kreuzRest(z, sekunden * 1000)?.text).toBe(text);
  });

  test.each([
    [{ richtung: 'vor' }, 1],
    [{ richtung: 'auf' }, 0],
    [{ kurs1: 350, kurs2: 10 }, 1],
    [{ kurs1: 350, kurs2: 0 }, 0],
    [{ kurs1: 0, kurs2: 90, richtung: 'vor' }, 0],
  ] as const)('30° through north with the plan %j count %i times', (plan, anzahl) => {
    // The turn from 350° to 20° is 30°. Planned courses 20° apart lower the threshold to 20°,
    // those 10° apart are too close and leave it at 50°, and those 90° apart raise it to 45° even
    // before the wind.
    const z = Seemann.kreuzStart({ ...PLAN, ...plan }, 0);
    expect(segeln(z, [...halten(350), 5, ...halten(20)])).toHaveLength(anzahl);
  });

  test.each([0.5, 2, 10])(
    'at %d° a second a gybe of 30° through north is seen, and once',
    (tempo) => {
      // At 0.5° a second, 20 s spread over just 10° and pass as calm. Only the check for a course
      // that still turns keeps the reference at 350° until the boat has settled; if it followed on
      // the way, the full 30° would never show.
      const z = Seemann.kreuzStart({ ...PLAN, richtung: 'vor' }, 0);
      const drehung = Array.from({ length: 30 / tempo }, (_, s) => 350 + s * tempo);
      expect(segeln(z, [...halten(350, 60), ...drehung, ...halten(380, 60)])).toHaveLength(1);
      expect(z.refKurs).toBe(20);
    },
  );

  test('the new leg counts from where the boat settled, in time and in miles', () => {
    const z = Seemann.kreuzStart(PLAN, 0);
    // The new course starts at second 31 and is calm for 20 s at second 51. The leg is then dated
    // back to second 31, so it already has 20 steps of 3 m, which are 60 m.
    expect(segeln(z, [...halten(45), 90, ...halten(135, 21)])).toEqual([51]);
    expect(z).toMatchObject({
      schlag: 2,
      seitMs: 31_000,
      refKurs: 135,
      sm: expect.closeTo(60 / 1852, 4),
    });
  });

  test('the reference follows a slow shift, and a boat that stands counts nothing', () => {
    const z = { ...Seemann.kreuzStart(PLAN, 0), refKurs: 100 };
    segeln(z, halten(112, 21));
    // 21 fixes span 20 s only at the last one, so the reference moves once: 5% of 12° is 0.6°, and
    // 100.6 rounds to 101.
    expect(z.refKurs).toBe(101);
    // The state is copied because `kreuzPunkt` would change it in place. The positions below move
    // about 11 m a second, but at 0.4 m/s neither miles nor course may count.
    const [merker, vorher] = [Seemann.kreuzMerker(), { ...z }];
    for (let s = 0; s < 60; s++) {
      const fix = {
        breite: 54 + s / 1e4,
        laenge: 10,
        zeitMs: s * 1000,
        kurs: 200,
        geschwindigkeit: 0.4,
      };
      Seemann.kreuzPunkt(z, merker, fix);
    }
    expect(z).toEqual(vorher);
  });

  // A heading that swings by 16° all the time is calm only for who has set the spread for waves.
  test.each([
    ['every fix off by up to 8°', 16, (s: number) => 8 * Math.sin(s * s)],
    ['sets of waves of 8° with lulls', 10, (s: number) => 8 * Math.sin(s) * Math.sin(s / 30)],
  ])('an hour of tacking with %s: each tack once, no wave', (_, ruhigGrad, welle) => {
    // Twelve legs of 300 s, 90° apart and on both sides of north, well over the 50° threshold.
    const schlaege = Array.from({ length: 12 }, (_, i) => (i % 2 === 0 ? 2 : -88));
    // Each tack takes 10 s in a straight line from the old course: five seconds into the second
    // leg the boat is at -43°. The wave is added afterwards with the second of the whole hour, so
    // it does not start anew with a leg.
    const kurse = schlaege
      .flatMap((grad, i) =>
        halten(grad, 300).map(
          (_, s) => grad + ((schlaege[i - 1] ?? grad) - grad) * Math.max(0, 1 - s / 10),
        ),
      )
      .map((grad, s) => grad + welle(s));
    const gesehen = segeln(Seemann.kreuzStart(PLAN, 0), kurse, ruhigGrad);
    // Each turn is named by the leg in which it was seen. The first leg has none, and a wave taken
    // for a tack would show as a number twice.
    expect(gesehen.map((s) => Math.floor(s / 300))).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]);
  });
});

describe('modes of travel', () => {
  const min = (minuten: number) => minuten * 60_000;
  const segel = (minute: number, wirkung: string, ids: string[] = [], name = 'Segel') => ({
    ms: min(minute),
    wirkung,
    ids,
    name,
  });
  // An engine without an end stays null, which means that it still runs.
  const motor = (von: number, bis: number | null) => ({ von: min(von), bis: bis && min(bis) });

  // The first case lists its sail events in reverse, so their order in the input must not matter.
  // Time at the mooring belongs to no section, and the half minute of engine is left out without
  // joining the sailing around it.
  test.each<[string, Partial<Seemann.Fahrtangaben>, string]>([
    [
      'engine, both, sail',
      { motor: [motor(0, 120)], segel: [segel(180, 'geborgen'), segel(60, 'gesetzt')] },
      'motor 0-60, motorsegeln 60-120, segeln 120-180',
    ],
    [
      'moored with the engine running',
      {
        motor: [motor(0, null)],
        status: [
          { ms: min(30), unterwegs: false },
          { ms: min(90), unterwegs: true },
        ],
      },
      'motor 0-30, motor 90-240',
    ],
    [
      'half a minute of engine leaves a hole',
      { motor: [motor(10, 10.5)], segel: [segel(0, 'gerefft')] },
      'segeln 0-10, segeln 10.5-240',
    ],
    [
      'the main stays when the gennaker goes',
      {
        segel: [
          segel(0, 'gesetzt'),
          segel(10, 'gesetzt', [], 'Gennaker setzen'),
          segel(20, 'geborgen', [], 'Spinnaker bergen'),
        ],
      },
      'segeln 0-240',
    ],
    [
      'one of two sails struck, then all',
      {
        segel: [
          segel(0, 'gesetzt', ['a', 'b']),
          segel(10, 'geborgen', ['a']),
          segel(20, 'geborgen'),
        ],
      },
      'segeln 0-20',
    ],
    [
      'a named sail takes the unnamed one down',
      { segel: [segel(0, 'gesetzt'), segel(10, 'geborgen', ['a'])] },
      'segeln 0-10',
    ],
    [
      'a change by hand',
      { motor: [motor(0, 300)], aenderungen: [{ von: min(30), bis: min(60), art: 'segeln' }] },
      'motor 0-30, segeln 30-60 by hand, motor 60-240',
    ],
  ])('%s', (_, angaben, erwartet) => {
    const leer = { motor: [], segel: [], status: [], aenderungen: [], endeMs: min(240) };
    const texte = Seemann.fahrtAbschnitte({ ...leer, ...angaben }).map(
      ({ art, von, bis, geaendert }) =>
        `${art} ${von / min(1)}-${bis / min(1)}${geaendert ? ' by hand' : ''}`,
    );
    expect(texte.join(', ')).toBe(erwartet);
  });

  test('miles count inside the span and never across a gap', () => {
    // The points lie one mile apart. The 600 s step still counts, the one of 601 s is a gap, and
    // the last step lies outside the span, which leaves 2 miles.
    const punkte = [0, 600, 1201, 1300, 1400].map((s, i) => [54 + i / 60, 10, s, 0] as const);
    expect(Seemann.wegSm(punkte, 0, 1_300_000)).toBe(2);
  });

  test('on a thinned way the sections together are as long as the whole', () => {
    const beginn = Date.parse('2026-06-15T08:00');
    const nach = (minuten: number) => beginn + min(minuten);
    const lauf = { start: new Date(beginn).toISOString(), stopp: new Date(nach(60)).toISOString() };
    const { abschnitte } = fahrtverlaufAus(
      {
        zeitraum: { vonDatum: '2026-06-15', vonZeit: null, bisDatum: '2026-06-15', bisZeit: null },
        reisezeit: { von: '2026-06-15T00:00', bis: '2026-06-15T23:59' },
        motorlaeufe: [lauf as Lauf],
        aenderungen: [{ von: nach(22), bis: nach(25), art: 'segeln' }],
        // A mile every ten minutes.
        punkte: [0, 1, 2, 3, 4, 5, 6].map((i) => [54 + i / 60, 10, nach(10 * i) / 1000, 0]),
        ...{ ereignisse: [], arten: [], abgaenge: [], eigenes: null },
      },
      nach(90),
    );
    // The borders at 22 and 25 minutes fall between two fixes, so that mile is shared out by time:
    // 2 + 0.2, then 0.3, then 0.5 + 3, together the 6 miles of the whole way.
    expect(abschnitte.map(({ sm }) => sm)).toEqual([2.2, 0.3, 3.5]);
  });
});
