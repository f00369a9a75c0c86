/*
 * Checks how position fixes become the figures of a drive, how records of several windows and
 * devices are merged, and how the figures are worded. The cases feed synthetic fixes one after
 * another into a state, starting at noon on a straight line to the north, so that each expected
 * distance and speed can be worked out by hand. Merging is tried in both directions, because the
 * result must not depend on who merges with whom. The last tests cover the rhythm in which entries
 * fall due.
 */
import { describe, expect, test } from 'vitest';
import * as Fahrt from './index.ts';

/**
 * Without a zone this is read as local time, so the clock texts below hold wherever the tests run.
 */
const MITTAG = Date.parse('2026-06-15T12:00');
const GRAD_M = 111_194.93;

/** A fix so many seconds after noon and metres north of the start. */
function fix(sekunden: number, meter: number, mehr = {}) {
  // Only the latitude changes, so metres turn into degrees by one division. What `mehr` brings is
  // spread last and can replace any field, even the latitude.
  const breite = 50 + meter / GRAD_M;
  return { breite, laenge: 8, genauigkeit: 5, zeitMs: MITTAG + sekunden * 1000, ...mehr };
}

/**
 * The fixes are counted in the order given, each on the state the one before has left. `von` lets
 * a drive go on from an earlier state, such as a closed one.
 */
function gefahren(fixe: ReturnType<typeof fix>[], welt = 'land', von = Fahrt.neu()) {
  return fixe.reduce((stand, einer) => Fahrt.punkt(stand, einer, welt), von);
}

describe('counting', () => {
  // 36 s are a hundredth of an hour, so 850 m in that time are 85 km/h: too fast for a boat, but
  // not for a car. The gap lasts 600.001 s, just over ten minutes, and its 900 m are left out. In
  // the standing case 100 m in 240 s, or 1.5 km/h, add neither distance nor time.
  test.each([
    ['a step', [fix(10, 100)], 'land', { meter: 100, fahrMs: 10_000 }],
    ['drifts that add up', [fix(2, 12), fix(4, 16)], 'land', { meter: 16, fahrMs: 4000 }],
    ['50 m of accuracy', [fix(10, 100, { genauigkeit: 50 })], 'land', { meter: 100 }],
    ['worse accuracy', [fix(10, 100, { genauigkeit: 50.1 })], 'land', { meter: 0, verworfen: 1 }],
    ['no position', [fix(10, 100, { breite: 95 })], 'land', { meter: 0, verworfen: 0 }],
    ['a gap', [fix(10, 100), fix(610.001, 1000)], 'land', { meter: 100, luecken: 1 }],
    [
      'standing, then going',
      [fix(240, 100), fix(250, 200)],
      'land',
      { meter: 100, fahrMs: 10_000 },
    ],
    ['a boat at 85 km/h', [fix(36, 850)], 'wasser', { meter: 0, verworfen: 1 }],
    ['a car at 85 km/h', [fix(36, 850)], 'land', { meter: 850 }],
    ['a car at 900 km/h', [fix(36, 9000)], 'land', { meter: 0, verworfen: 1 }],
    ['an aircraft at 900 km/h', [fix(36, 9000)], 'luft', { meter: 9000 }],
    ['an aircraft at 1,300 km/h', [fix(36, 13_000)], 'luft', { meter: 0, verworfen: 1 }],
  ])('%s', (_, fixe, welt, erwartet) => {
    // The fix at noon gives the place to measure from and adds nothing itself. Rounding to whole
    // metres takes up the error of the degrees.
    const stand = gefahren([fix(0, 0), ...fixe], welt);
    expect({ ...stand, meter: Math.round(stand.km * 1000) }).toMatchObject(erwartet);
  });

  test('a vehicle that is not under way has a speed, but counts nothing', () => {
    // The last argument says that the vehicle is not under way. The 100 m in 10 s still give 36
    // km/h, but no drive begins.
    const stand = Fahrt.punkt(gefahren([fix(0, 0)]), fix(10, 100), 'land', false);
    expect(stand).toMatchObject({ km: 0, startMs: null, letzter: fix(10, 100) });
    expect(stand.aktuell?.kmh).toBeCloseTo(36);
  });

  // The receiver reports metres a second, so 10 becomes 36 km/h, and 0.25, which is 0.9 km/h,
  // becomes 0. The reading made at 1 s still holds at 21 s, and a millisecond later no longer.
  // Where the receiver reports none, 9 s between two fixes are too short to work out a speed.
  test.each([
    ['from the receiver', fix(1, 0, { geschwindigkeit: 10 }), 21, 36],
    ['stale after 20 s', fix(1, 0, { geschwindigkeit: 10 }), 21.001, null],
    ['a crawl as 0', fix(1, 0, { geschwindigkeit: 0.25 }), 1, 0],
    ['none from 9 s', fix(9, 100), 9, null],
    ['0 within the noise', fix(10, 14), 10, 0],
  ])('the current speed: %s', (_, zweiter, sekunden, kmh) => {
    const stand = gefahren([fix(0, 0), zweiter]);
    expect(Fahrt.werte(stand, MITTAG + sekunden * 1000).aktuellKmh).toBe(kmh);
  });

  test('the current speed comes back at once after the clock was set back', () => {
    // The second fix lies five minutes before the first. The speed must come from the last two
    // alone, 100 m in 10 s, without waiting until the clock has passed noon again.
    const stand = gefahren([fix(0, 0), fix(-300, 100), fix(-290, 200)]);
    expect(Fahrt.werte(stand, MITTAG - 290_000).aktuellKmh).toBeCloseTo(36, 0);
  });
});

describe('merging', () => {
  const morgen = gefahren([fix(0, 0), fix(300, 5000)]);
  const geschlossen = Fahrt.abschliessen(morgen, MITTAG + 400_000);
  const beideRichtungen = (a: Fahrt.Stand, b: Fahrt.Stand) => [
    Fahrt.zusammen(a, b),
    Fahrt.zusammen(b, a),
  ];

  // The records overlap, so the longer one gives the 5 km and the earlier one the beginning, ten
  // seconds before noon. The closing holds though the other device knows nothing of it.
  test('two devices on one run count once, and a closing holds', () => {
    const anderes = gefahren([fix(-10, 0), fix(290, 4800)]);
    const erwartet = { ...geschlossen, startMs: MITTAG - 10_000 };
    expect(beideRichtungen(geschlossen, anderes)).toEqual([erwartet, erwartet]);
  });

  // All three end 1 km beyond the closed drive. In the later two the first fix repeats the old
  // place after a long silence, so only the second one adds distance.
  test.each([
    ['at once', [fix(420, 6000)]],
    ['in the afternoon', [fix(7200, 5000), fix(7260, 6000)]],
    ['next day', [fix(86_400, 5000), fix(86_460, 6000)]],
  ])('driving on %s after the closing is a run of its own', (_, fixe) => {
    const danach = gefahren(fixe, 'land', geschlossen);
    expect(danach.abgeschlossen).toBe(false);
    expect(danach.km).toBeCloseTo(1);
    expect(beideRichtungen(geschlossen, danach)).toEqual([danach, danach]);
  });

  // The vehicle has come 6 km by 600 s and moves on only at 1210 s. A closing at 700 s falls into
  // that rest and leaves 6 km on either side; one at 300 s cuts the drive after 3 km and leaves
  // about 9.
  test.each([
    ['while it stood', 700, 6, 6],
    ['under way', 300, 3, 9],
  ])(
    'a window that hears late of a closing %s divides its record there',
    (_, ende, davor, danach) => {
      // Ten metres a second, but for ten minutes in the middle.
      const fixe = Array.from({ length: 121 }, (_, i) =>
        fix(i <= 60 ? i * 10 : 600 + i * 10, i * 100),
      );
      const live = gefahren(fixe);
      const eintrag = { startMs: MITTAG, schlussMs: MITTAG + ende * 1000 };
      const gelernt = Fahrt.mitEintraegen(live, [eintrag]);
      // The earlier drives stand in `vorige`, and the state itself is the current one, so together
      // they list all parts in order.
      expect([...gelernt.vorige, gelernt].map(({ km }) => Math.round(km))).toEqual([davor, danach]);
      expect(beideRichtungen(live, gelernt)).toEqual([gelernt, gelernt]);
      // The very same object must come back, not just an equal one: an entry already known changes
      // nothing.
      expect(Fahrt.mitEintraegen(gelernt, [eintrag])).toBe(gelernt);
    },
  );

  test('an entry without any length is that of the drive that began with it', () => {
    // Beginning and end coincide, so the interval covers no time and is matched by its beginning
    // alone. It still closes the whole 5 km.
    const eintrag = { startMs: MITTAG, schlussMs: MITTAG };
    expect(Fahrt.mitEintraegen(morgen, [eintrag])).toMatchObject({
      km: morgen.km,
      abgeschlossen: true,
    });
  });

  test.each([
    ['in the afternoon', 7200, [10]],
    ['next day', 86_400, [5, 5]],
  ])(
    'what another window has recorded %s is a drive of its own only after a night',
    (_, um, km) => {
      // The morning drive ends at 300 s. A start at 7200 s the same day joins it to one drive of
      // 10 km, while one on the next day stays apart.
      const anderes = gefahren([fix(um, 0), fix(um + 300, 5000)]);
      for (const stand of beideRichtungen(morgen, anderes)) {
        expect(Fahrt.fahrtenVon(stand).map((eine) => Math.round(eine.km))).toEqual(km);
      }
    },
  );

  test('two records of one drive add up to what each has seen', () => {
    const alle = Array.from({ length: 31 }, (_, i) => fix(i * 60, i * 1000));
    // The first has minutes 0 to 20, the second 10 to 30. Each saw 20 km, and the 10 km they share
    // count once, which makes 30.
    const [frueh, spaet] = [gefahren(alle.slice(0, 21)), gefahren(alle.slice(10))];
    for (const stand of beideRichtungen(frueh, spaet)) expect(stand.km).toBeCloseTo(30);
    // Two windows by turns: the second one has driven while the first was out of sight.
    const abwechselnd = [alle.slice(0, 6), alle.slice(25)].flat();
    const dazwischen = gefahren(alle.slice(8, 21));
    for (const stand of beideRichtungen(gefahren(abwechselnd), dazwischen)) {
      // One saw 5 km at the beginning and 5 at the end, the other 12 in between. The kilometres
      // from 5 to 8 and from 20 to 25 were seen by neither and stay out.
      expect(stand.km).toBeCloseTo(22);
      // Merging a record that is already contained must not add its distance again.
      expect(beideRichtungen(stand, dazwischen)).toEqual([stand, stand]);
    }
  });
});

describe('texts', () => {
  const werte = { ...Fahrt.werte(null, 0), gestartet: true, km: 1234.56, fahrendKmh: 18.52 };
  const ankunft = (etaMs: number | null) => ({
    eta: { eta: { ok: true, etaMs, fahrzeitMin: 62 } },
  });

  test.each([
    ['gefahren', {}, 'Gefahren 666,6 sm'],
    ['gefahren', { einheit: 'km' }, 'Gefahren 1.234,6 km'],
    ['fahrend', {}, 'Ø fahrend 10,0 kn'],
    ['tag', {}, 'Ø Tag –'],
    ['rest', { eta: { restKm: 0 } }, 'Rest 0,0 sm'],
    ['eta', ankunft(MITTAG + 3_900_000), 'ETA 13:05 Uhr'],
    ['eta', ankunft(MITTAG + 86_400_000), 'ETA 16.06. 12:00 Uhr'],
    ['eta', ankunft(null), 'ETA 1 h 02 min Fahrzeit'],
  ])('%s with %j', (modus, optionen, text) => {
    const { name, wert } = Fahrt.anzeige(werte, 'wasser', modus, { ...optionen, jetztMs: MITTAG });
    expect(`${name} ${wert}`).toBe(text);
  });

  test('an interim entry is written in the unit of the world, and leaves open what is too short', () => {
    // 926 m are half a nautical mile; in 59 s that makes 30.5 kn, and over the 60 s of the whole
    // time 30.0. Driving time of 59 s is too short for an average, hence „noch offen“.
    const stand = gefahren([fix(0, 0), fix(59, 926)], 'wasser');
    expect(Fahrt.eintragText(Fahrt.werte(stand, MITTAG + 60_000), 'wasser', 'rhythmus')).toBe(
      'Geschwindigkeit (automatisch): aktuell 30,5 kn, Ø fahrend noch offen, Ø Tag 30,0 kn, Strecke 0,5 sm, Fahrzeit 1 min, Gesamtzeit 1 min. Aus den GPS-Punkten gerechnet, Luftlinie von Punkt zu Punkt.',
    );
  });
});

// An entry is due from exactly 30 minutes on, but an attempt less than a minute ago holds it back.
// A rhythm of 0 is off.
test.each([
  [0, 0, null, false],
  [30, 29, null, false],
  [30, 30, null, true],
  [30, 31, 59, false],
  [30, 31, 61, true],
])('rhythm %i, %i min after an entry, %s s after an attempt', (takt, min, versuch, faellig) => {
  // The first entry counts despite its space and small letter. The one without a date gives no
  // instant and drops out, and the later note is of another kind, so noon remains the latest.
  const letzte = Fahrt.letzterEintragMs([
    { artName: ' geschwindigkeit', datum: '2026-06-15', zeit: '12:00' },
    { artName: 'Geschwindigkeit', datum: null },
    { artName: 'Notiz', datum: '2026-06-15', zeit: '12:20' },
  ]);
  const jetzt = MITTAG + min * 60_000;
  expect(Fahrt.faellig(takt, letzte, versuch && jetzt - versuch * 1000, jetzt)).toBe(faellig);
});

test('an entry of another zone, or of the doubled hour, counts from when it was made', () => {
  // In a zone that sets its clock back that night, 02:10 comes twice. `geschehen` carries the
  // offset and decides for 01:10 UTC, whatever date and time say.
  const gestellt = { datum: '2026-10-25', zeit: '02:10', geschehen: '2026-10-25T02:10+01:00' };
  const letzte = Fahrt.letzterEintragMs([{ artName: 'Geschwindigkeit', ...gestellt }]);
  expect(letzte).toBe(Date.parse('2026-10-25T01:10Z'));
});
