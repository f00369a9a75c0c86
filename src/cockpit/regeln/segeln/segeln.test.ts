/*
 * Checks the rules for sailing manoeuvres through the module's public functions, without any page
 * or clock. Times, courses and speeds are fed in as plain numbers, so every expected end can be
 * worked out by hand. One part follows a running measurement from laufNeu through laufPunkt to the
 * recognised end; another records a whole track with fahrtMerken and asks drehungDavor which turn
 * a late tap meant. The rest covers settings, the wording of the logbook, reef steps, sail hours
 * and the answers of the form.
 */
import { describe, expect, test } from 'vitest';
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import * as Baukasten from '../../../logbuch/regeln/baukasten/index.ts';
import { segelAntworten } from './antworten.ts';
import * as Segeln from './index.ts';

// Each bad value falls back by itself and leaves its neighbours alone: the unknown unit, the 4
// seconds, the empty text and the word all give the default, while '7,5' with a decimal comma is
// read as 7.5 and 90 is accepted.
test('a setting out of its bounds is the default', () => {
  const roh = {
    windEinheit: 'mph',
    ruhigSek: 4,
    ruhigGrad: '7,5',
    treibKn: '',
    driftProzent: 'abc',
    driftWinkel: 90,
  };
  expect(Segeln.einstellungen(roh)).toEqual({
    ...Segeln.STANDARD,
    ruhigGrad: 7.5,
    driftWinkel: 90,
  });
});

test('the kit knows every built-in manoeuvre, and only those with questions need its page', () => {
  for (const { name, ...z } of [...Segeln.MANOEVER, Segeln.MOB]) {
    const { fehler, fragen, wirkungen } = Baukasten.pruefeZusammenstellung(z);
    // Effects are compared sorted because their order carries no meaning, whereas the questions
    // must come back in the order they were given.
    expect([fehler, fragen, wirkungen.toSorted()], name).toEqual([
      {},
      z.fragen,
      z.wirkungen.toSorted(),
    ]);
    expect(Segeln.brauchtSeite(z), name).toBe(z.fragen.length > 0);
  }
  expect(Segeln.endeArt(Segeln.MOB)).toBe('hand');
  // Effects can call for the page even when there is no question, so the number of questions alone
  // does not decide it outside the built-in list.
  expect(Segeln.brauchtSeite({ fragen: [], wirkungen: ['kursKurs', 'kosten'] })).toBe(true);
  expect(Segeln.istManoever({ fragen: ['text'], wirkungen: ['kosten'] })).toBe(false);
});

describe('the end of a manoeuvre', () => {
  type Fix = [kurs: number | null, geschwindigkeit: number];
  const mal = (anzahl: number, fix: Fix) => Array<Fix>(anzahl).fill(fix);

  // The columns are title, kind of end, course at the tap, fixes, seconds between fixes and the
  // expected end. The duration runs to the start of the steady stretch, not to the moment it is
  // recognised: with 82°, 85° and then 90° from the third fix on, it is 2 s. The angle is summed
  // along the way, so 45°, 135°, 225°, 315° make 270 and not -90.
  test.each<[string, string, number | null, Fix[], number, object | undefined]>([
    [
      'a turn onto north',
      'kurs',
      90,
      [[45, 3], ...mal(21, [0, 3])],
      1,
      { kursNach: 0, drehwinkel: -90, dauerS: 1 },
    ],
    [
      'the run-out is trimmed',
      'kurs',
      0,
      [[82, 3], [85, 3], ...mal(20, [90, 3])],
      1,
      { kursNach: 90, dauerS: 2 },
    ],
    [
      'the long way round',
      'kurs',
      45,
      [[135, 3], [225, 3], ...mal(21, [315, 3])],
      1,
      { kursNach: 315, drehwinkel: 270 },
    ],
    [
      'no course at the tap',
      'kurs',
      null,
      [[350, 3], ...mal(21, [30, 3])],
      1,
      { kursNach: 30, drehwinkel: null },
    ],
    [
      'only when the speed is steady',
      'kurs',
      0,
      [...mal(15, [90, 1]), ...mal(21, [90, 3])],
      1,
      { geschwNach: 3, dauerS: 15 },
    ],
    ['14° are no turn', 'kurs', 0, mal(60, [14, 3]), 1, undefined],
    ['too slow for a course', 'kurs', 0, mal(60, [90, 0.4]), 1, undefined],
    ['fixes too far apart', 'kurs', 0, mal(20, [90, 3]), 11, undefined],
    [
      'a stop with the third slow fix',
      'stopp',
      0,
      [[0, 2], ...mal(3, [null, 0.5])],
      5,
      { geschwNach: 0.5, kursNach: null, dauerS: 5 },
    ],
    [
      'hove to',
      'treiben',
      0,
      [[0, 0.78], ...mal(21, [0, 0.77])],
      1,
      { geschwNach: 0.77, dauerS: 1 },
    ],
    ['by hand only', 'hand', 0, mal(60, [90, 3]), 1, undefined],
  ])('%s', (_, art, kursVor, fixe, taktS, erwartet) => {
    const z = Segeln.laufNeu(art, 0, kursVor, 3);
    // A point that does not bring the end adds nothing to the list, and points go on being fed
    // after a recognition, so the first entry is the end that counts.
    const [erstes] = fixe.flatMap(
      ([kurs, geschwindigkeit], i) =>
        Segeln.laufPunkt(z, { zeitMs: i * taktS * 1000, kurs, geschwindigkeit }) ?? [],
    );
    // Without an expected end the list must be empty, which makes its first entry undefined.
    expect(erstes).toEqual(erwartet && expect.objectContaining({ status: 'erkannt', ...erwartet }));
  });

  describe('that was over before the tap', () => {
    /** A minute at 45°, ten seconds of turning to 315°, and on, in waves and with the speed coming back. */
    const WENDE = 70_000;
    const gefahren = (bisS: number) => {
      const punkte: Segeln.Fahrtpunkt[] = [];
      for (let s = 0; s <= bisS; s++) {
        // The turn takes 9° a second from second 60 to second 70, held between 0 and 90 outside
        // that span.
        const gedreht = Math.min(90, Math.max(0, (s - 60) * 9));
        // Speed drops to 2 during the turn and then gains 0.05 a second, so it is back at 3 in
        // second 90.
        const geschwindigkeit = s < 60 ? 3 : Math.min(3, 2 + Math.max(0, s - 70) / 20);
        // The 360 added first keeps the remainder positive, as 45 - 90 - 3 would be below zero.
        // The sine of the squared second gives waves of up to 3° that look irregular but are the
        // same in each run.
        const kurs = (360 + 45 - gedreht + 3 * Math.sin(s * s)) % 360;
        Segeln.fahrtMerken(punkte, { zeitMs: s * 1000, kurs, geschwindigkeit });
      }
      return punkte;
    };

    test.each<[string, { name?: string; ms?: number }, boolean]>([
      ['at once', { ms: WENDE }, true],
      ['half a minute later', { ms: WENDE + 40_000 }, true],
      ['when it is long over', { ms: WENDE + 80_000 }, false],
      ['in the midst of it', { ms: WENDE - 5000 }, false],
      ['before it', { ms: WENDE - 15_000 }, false],
      ['for another manoeuvre', { name: 'Abfallen' }, false],
    ])('is meant by a tap %s: %j %s', (_, tipp, gemeint) => {
      // The track runs to second 160 in each case, beyond the latest tap at 150, so a refusal
      // comes from the name or the moment of the tap and not from a track that stops short.
      const ende = Segeln.drehungDavor({ name: 'Wende', ms: WENDE, ...tipp }, gefahren(160));
      // Rounding to fives absorbs the waves of up to 3°, which would otherwise make the exact
      // figures awkward to state.
      const auf5 = (wert?: number | null) => Math.round((wert ?? 0) / 5) * 5;
      expect(ende && [ende.kursVor, ende.kursNach, ende.drehwinkel, ende.dauerS].map(auf5)).toEqual(
        gemeint ? [45, 315, -90, 15] : null,
      );
    });

    /** Each course for so many seconds, with ten of turning in between. */
    const kreuzen = (...schlaege: [kurs: number, sekunden: number][]) => {
      const punkte: Segeln.Fahrtpunkt[] = [];
      // The course before the first leg is that leg's own, so its ten turning seconds go straight
      // ahead and add no turn.
      let [zeitMs, bisher] = [0, schlaege[0]?.[0] ?? 0];
      for (const [u, sekunden] of schlaege) {
        for (let s = 1; s <= 10 + sekunden; s++) {
          zeitMs += 1000;
          // The course moves evenly for ten seconds and then stays. Legs may be negative to choose
          // the side: from 45 to -45 the boat turns left through north, and the 720 brings the
          // result back to 0 to 360, here 315.
          const kurs = (bisher + ((u - bisher) * Math.min(s, 10)) / 10 + 720) % 360;
          Segeln.fahrtMerken(punkte, { zeitMs, kurs, geschwindigkeit: 3 });
        }
        bisher = u;
      }
      // The tap lies five seconds before the last fix, so a last leg of 26 seconds has been steady
      // for 21 when it comes.
      return { punkte, ms: zeitMs - 5000 };
    };

    // A tack takes the bow through the wind and a gybe the stern. With wind from 0°, going from
    // 45° to 150° crosses neither 0° nor 180°, so it is neither. With wind from 10° the stern
    // meets it at 190°, which lies between 150° and 210°. Where the wind is null, this test cannot
    // exclude a turn.
    test.each<[string, string, number | null, [number, number][], [number, number] | null]>([
      [
        'rounding the windward mark is no tack',
        'Wende',
        0,
        [
          [45, 40],
          [150, 26],
        ],
        null,
      ],
      [
        'without a known wind it may be one',
        'Wende',
        null,
        [
          [45, 40],
          [150, 26],
        ],
        [45, 150],
      ],
      [
        'nor is it a gybe',
        'Halse',
        0,
        [
          [45, 40],
          [150, 26],
        ],
        null,
      ],
      [
        'the gybe right after it is',
        'Halse',
        10,
        [
          [45, 40],
          [150, 21],
          [210, 26],
        ],
        [150, 210],
      ],
      [
        'a tack right before it is one',
        'Wende',
        350,
        [
          [-45, 40],
          [45, 21],
          [120, 26],
        ],
        [315, 45],
      ],
      [
        'bearing away after a tack',
        'Wende',
        null,
        [
          [45, 40],
          [-45, 21],
          [-80, 26],
        ],
        [45, 315],
      ],
      [
        'of two tacks the second',
        'Wende',
        20,
        [
          [45, 40],
          [-45, 21],
          [45, 26],
        ],
        [315, 45],
      ],
    ])('%s', (_, name, windAus, schlaege, erwartet) => {
      const { punkte, ms } = kreuzen(...schlaege);
      const ende = Segeln.drehungDavor({ name, ms, windAus }, punkte);
      expect(ende && [ende.kursVor, ende.kursNach]).toEqual(erwartet);
    });

    test('is not told while it may go on', () => {
      const tipp = { name: 'Wende', ms: WENDE };
      // The track ends 15 seconds after the turn, with the speed still at 2.75. The same tap finds
      // its turn once the track reaches second 160.
      expect(Segeln.drehungDavor(tipp, gefahren(85))).toBeNull();
    });
  });

  test('after five minutes it is given up, unless it ends by hand', () => {
    const nach = (art: string, ms: number) =>
      Segeln.laufZuLange(Segeln.laufNeu(art, 0), ms)?.status;
    // The limit itself still counts as running; one millisecond more gives up. An end by hand has
    // no limit, even at 9e9 ms, which is over a hundred days.
    expect([nach('kurs', 300_000), nach('kurs', 300_001), nach('hand', 9e9)]).toEqual([
      undefined,
      'nicht erkannt',
      undefined,
    ]);
  });
});

// An immediate event shows the value before and no arrow, a running one a dash for what is still
// unknown. The 72 seconds vanish from an aborted measurement but read 1 min 12 s elsewhere.
test.each([
  [{ endeArt: 'sofort', kursVor: 0, geschwVor: 0 }, 'Kurs 000° · Fahrt 0 kn'],
  [{ endeArt: 'kurs', kursVor: 45, endeStatus: 'laeuft' }, 'Kurs 045° → – · läuft'],
  [{ endeStatus: 'abgebrochen', dauerS: 72, uebung: 'uebung' }, 'Übung · Messung abgebrochen'],
  [
    { dauerS: 72, drehwinkel: 30, antrieb: 'x' },
    'Antrieb: Motor · Drehung 30° nach rechts · Dauer 1 min 12 s',
  ],
  [
    { windStaerke: 4, windEinheit: 'bft', windRichtung: 'SW', windArt: 'scheinbar' },
    'Wind (von Hand) 4 Bft aus SW scheinbar',
  ],
  [{ manoever: false, kursVor: 45 }, ''],
])('%j reads „%s“', (werte, text) => {
  expect(Segeln.zusammenfassung({ manoever: true, ...werte })).toBe(text);
});

// A count of 0 wins over the kind of reef, names are matched despite spaces and capitals, and
// empty list entries are dropped. '12' is taken as the name of one step, not as twelve steps.
test.each([
  [{ Reffstufen: '2' }, ['1. Reff', '2. Reff']],
  [{ Reffstufen: '0', Reffart: 'Rollreff' }, []],
  [{ ' reffstufen ': '3/4; 1/2,' }, ['3/4', '1/2']],
  [{ Reffstufen: '12' }, ['12']],
  [{ Reffart: 'Rollreff' }, ['¾', '½', '¼']],
])('a sail with %j has the steps %j', (merkmale, stufen) => {
  expect(
    Segeln.reffstufen(Object.entries(merkmale).map(([name, wert]) => ({ name, wert }))),
  ).toEqual(stufen);
});

test('reefing does not interrupt the hours of a sail, and striking it twice adds none', () => {
  const um = (stunde: number, wirkung: string, reffstufe?: string) => ({
    ms: stunde * 3_600_000,
    wirkung,
    segelIds: ['gross'],
    reffstufe,
  });
  // The events are handed over out of order on purpose, so the result depends on sorting them by
  // time. Set at 10 and struck at 12.5 gives 2.5 hours, with the reef at 11 inside them; the
  // second striking adds nothing, and the reefing at 13 opens a new stretch.
  const stand = Segeln.segelStand([
    um(13, 'gerefft', '2. Reff'),
    um(10, 'gesetzt'),
    um(11, 'gerefft'),
    um(12.5, 'geborgen'),
    um(12.7, 'geborgen'),
  ]);
  expect(stand).toEqual({
    gross: { zustand: 'gerefft', reffstufe: '2. Reff', seitMs: 13 * 3_600_000, stunden: 2.5 },
  });
});

// A strength of '0' is a real answer and is kept, with Beaufort in place of the unknown unit. The
// kind of wind alone is not worth recording: once 'SE', which is not among the German compass
// points, is dropped, nothing remains and the result is null.
test.each([
  [
    { windStaerke: '0', windEinheit: 'mph', windArt: 'wahr' },
    { windStaerke: 0, windEinheit: 'bft', windArt: 'wahr' },
    false,
  ],
  [{ windRichtung: 'SSO', antrieb: 'motor' }, { windRichtung: 'SSO' }, false],
  [{ windRichtung: 'SE', windArt: 'wahr', segelIds: [] }, null, false],
  [{ windStaerke: '401' }, null, true],
  [{ windStaerke: 'viel' }, null, true],
])('the answers %j give %j', (antworten, werte, abgelehnt) => {
  const fehler: Meldungen = {};
  expect(segelAntworten({ fragen: ['segel', 'wind'], wirkungen: [] }, antworten, fehler)).toEqual(
    werte,
  );
  // An unusable strength is reported under its field, while an unknown unit or direction passes
  // without a message there.
  expect('windStaerke' in fehler).toBe(abgelehnt);
});
