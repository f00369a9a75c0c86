/*
 * Checks the rules for a person over board by calling the exports of index.ts with fixed input.
 * Many tests build on two shared records, a case still running and the same one after its end, and
 * spread them into new objects instead of changing them, so no test depends on another. Details
 * pass through einarbeiten, whose partial result has to be spread over the record before the
 * reading methods get it. Instants are handed in as numbers, so no result hangs on the moment of
 * the run.
 */
import { describe, expect, test } from 'vitest';
import * as Seemann from '../../../cockpit/regeln/seemann/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Mob from './index.ts';

/**
 * Built from local parts with March as month 2, so the local clock reads 14:05:09 in whatever zone
 * the tests run.
 */
const MS = new Date(2026, 2, 7, 14, 5, 9).getTime();
const HIER = { breite: 54.20575, laenge: 8.5 };
const FALL: Rohwerte = {
  mob: true,
  endeStatus: 'laeuft',
  startMs: MS,
  mobStart: { ms: MS, ...HIER },
};
/**
 * The rescue has a time but no place, and startMs plus dauerS gives the same instant, 14:06:39.
 */
const BEENDET: Rohwerte = {
  ...FALL,
  endeStatus: 'erkannt',
  mobBergung: { ms: MS + 90_000 },
  dauerS: 90,
};

// Rounding to thousandths of a minute comes before the split into degrees: 10.99999999 becomes 660
// 000 thousandths and so 11° 00,000', not 10° 60,000'. A latitude without a longitude counts as no
// position.
test.each([
  [HIER, "54° 12,345' N  008° 30,000' O"],
  [{ breite: -0.0001, laenge: -8.5 }, "00° 00,006' S  008° 30,000' W"],
  [{ breite: 0, laenge: 10.99999999 }, "00° 00,000' N  011° 00,000' O"],
  [{ breite: 54 }, 'ohne Position'],
  [null, 'ohne Position'],
])('the position %j reads %s', (ort, text) => {
  expect(Mob.position(ort)).toBe(text);
  // In English only the letter for east changes; W and the text for a missing position stay
  // German.
  expect(Mob.position(ort, true)).toBe(text.replace('O', 'E').replace('Ehne', 'ohne'));
});

// Whole seconds are rounded first and then split, so 59 500 ms carries over to 1 min 00 s. A
// negative span counts as zero.
test.each([
  [-5000, '0 s'],
  [499, '0 s'],
  [500, '1 s'],
  [59_500, '1 min 00 s'],
  [65_000, '1 min 05 s'],
  [3_723_000, '1 h 02 min 03 s'],
])('%i ms last %s', (ms, text) => {
  expect(Mob.dauer(ms)).toBe(text);
});

test('names are spelled in words that the radio does not garble', () => {
  expect(Mob.buchstabiert(' Müller, 7b ')).toBe(
    'Mike · Uniform · Echo · Lima · Lima · Echo · Romeo   /   7 · Bravo',
  );
  // Signs that have no spelling word drop out without leaving a gap.
  expect(Mob.buchstabiert('ß &')).toBe('Sierra · Sierra');
  const [mitAkzenten, ohne] = [
    'Étoile Ñandú Ålesund Ørsted Łódź Cœur',
    'Etoile Nandu Alesund Orsted Lodz Coeur',
  ];
  // NFD splits É or Å into a letter and its accent, but leaves Ø, Ł and œ whole, so both ways of
  // writing a name have to end in the same words.
  for (const name of [mitAkzenten, mitAkzenten.normalize('NFD')]) {
    expect(Mob.buchstabiert(name)).toBe(Mob.buchstabiert(ohne));
  }
  expect(Mob.tafel()).toHaveLength(26);
});

describe('details', () => {
  test('private ones, conditions and distress call lie apart, and only changes count', () => {
    const neu = {
      wer: ' Anna ',
      wind: 'W 5',
      notruf: 'ja',
      massnahmen: ['Erste Hilfe'],
      fremd: 'x',
    };
    const { werte } = Mob.einarbeiten(FALL, neu, false, MS);
    expect(werte).toEqual({
      mobFunk: { notruf: 'ja' },
      mobBedingungen: { wind: 'W 5' },
      mobAkte: { notiz: { angaben: { wer: 'Anna', massnahmen: ['Erste Hilfe'] }, nachtraege: [] } },
    });
    // The same input saved again counts as no change: ' Anna ' has to be trimmed before it is
    // compared, and the unknown key must not count either.
    expect(Mob.einarbeiten({ ...FALL, ...werte }, neu, true, MS)).toEqual({
      werte: null,
      geaendert: false,
    });
    expect(Mob.einarbeiten(FALL, { warum: 'x'.repeat(2500) }, false, MS).werte).toMatchObject({
      mobAkte: { notiz: { angaben: { warum: 'x'.repeat(2000) } } },
    });
  });

  test('after the end each save leaves what was and what is', () => {
    const erster = Mob.einarbeiten(BEENDET, { weste: 'ja', wer: 'Anna' }, true, MS);
    // Only this second result is spread over the record below, so it has to carry the first
    // supplement along with its own, or the first would be lost.
    const zweiter = Mob.einarbeiten({ ...BEENDET, ...erster.werte }, { weste: '' }, true, MS);
    expect(Mob.nachtraege({ ...BEENDET, ...zweiter.werte })).toEqual([
      [
        '07.03.2026, 14:05:09 Uhr',
        'Wer ist über Bord gegangen: leer → Anna; Rettungsweste getragen: leer → ja',
      ],
      ['07.03.2026, 14:05:09 Uhr', 'Rettungsweste getragen: ja → leer'],
    ]);
    // A damaged change yields no line and must not make the reading fail.
    const fremd = { ms: MS, aenderungen: [null] };
    expect(Mob.nachtraege({ mobAkte: { notiz: { nachtraege: [fremd] } } })).toEqual([]);
  });
});

test('the logbook tells the case in one line', () => {
  expect(Mob.logbuchText({ ...FALL, mob: undefined })).toBe('');
  expect(Mob.logbuchText(FALL)).toBe('über Bord 14:05:09');
  const { werte } = Mob.einarbeiten(
    BEENDET,
    {
      wer: 'Anna',
      massnahmen: ['Aufwärmen', 'Überwacht'],
      massnahmenText: 'Tee',
      notruf: 'ja',
      notrufUm: '14:06',
      notrufWeg: 'DSC',
      extern: 'nein',
    },
    false,
    MS,
  );
  expect(Mob.logbuchText({ ...BEENDET, ...werte })).toBe(
    'über Bord 14:05:09 · an Bord 14:06:39 · Wer: Anna · Maßnahmen: Aufwärmen, Überwacht, Tee · Notruf: ja um 14:06 über DSC · Externe Rettung: nein',
  );
});

test('course and summary of a case, and of an exercise that was ended like a manoeuvre', () => {
  const person = { breite: 54.3, laenge: 8.6, ms: MS + 20_000 };
  const gesehen = { ...BEENDET, mobSichtungen: [{ ...HIER, ms: MS + 10_000, person }, 'kaputt'] };
  // The course goes by kind and not strictly by time: the tick at 14:05:10 stands after the
  // sightings, and the broken sighting is left out.
  const ablauf = Mob.ablauf({ ...gesehen, mobCheck: { funk: MS + 1000 } });
  expect(ablauf.map(([zeit, was]) => `${zeit.slice(12, 20)} ${was}`)).toEqual([
    '14:05:09 Person über Bord',
    '14:05:19 Gesichtet (1), Position des Boots',
    '14:05:29 Stelle der Person auf der Karte gesetzt (zu Sichtung 1)',
    '14:05:10 Erledigt: Funk: Notruf absetzen',
    '14:06:39 Person wieder an Bord',
  ]);
  expect(ablauf[4]?.[2]).toBe('ohne Position');

  const werte = (w: Rohwerte) =>
    Object.fromEntries(
      Mob.zusammenfassung(
        w,
        Mob.strecke([], () => 0),
      ),
    );
  expect(werte(FALL)).toMatchObject({
    Art: 'Ernstfall',
    Ende: '–',
    'Position Ende': '–',
    Dauer: '–',
    'Weg des Boots': '0 GPS-Punkte',
  });
  // Without mobBergung the end is worked out from the start and dauerS: 14:05:09 plus 65 s is
  // 14:06:14.
  const alte = { mob: true, uebung: 'uebung', startMs: MS, endeStatus: 'erkannt', dauerS: 65 };
  expect(werte(alte)).toMatchObject({
    Art: 'Übung',
    'Position Beginn': 'ohne Position',
    Ende: '07.03.2026, 14:06:14 Uhr',
    Dauer: '1 min 05 s',
  });
});

describe('the way of the boat', () => {
  test('takes a point a second, and joins two tracks by their instants', () => {
    const weg: Mob.MobPunkt[] = [];
    // wegPunkt adds to the array it is given and tells whether it did. 899 ms after the last point
    // is too soon, 900 is enough, and an earlier instant is taken as well; wegZusammen puts it in
    // order.
    const genommen = [0, 899, 900, -100].map((ms) => Mob.wegPunkt(weg, 54, 8, ms));
    expect(genommen).toEqual([true, false, true, true]);
    expect(Mob.wegZusammen(weg).map(([, , ms]) => ms)).toEqual([-100, 0, 900]);
    const a = [[1, 1, 5], [2, 2, 6], [7, 7], [1, 1, 'x'], null];
    // Points without a numeric time are dropped, and where both tracks have the same instant the
    // second one's point stays.
    expect(Mob.wegZusammen(a, [[3, 3, 6]])).toEqual([
      [1, 1, 5],
      [3, 3, 6],
    ]);
    const zeiten = (...ms: number[]) => ms.map((eine) => [0, 0, eine]);
    const gemischt = Mob.wegZusammen(zeiten(1, 3, 5, 9), zeiten(4, 2, 5, 7, 4));
    expect(gemischt.map(([, , ms]) => ms)).toEqual([1, 2, 3, 4, 5, 7, 9]);
  });

  test('counts only pauses of more than five seconds', () => {
    // The pauses are 5000, 5001 and 5999 ms, so exactly five seconds is no gap. Three legs of 1.4
    // m make 4.2, shown as 4 m.
    const punkte = [0, 5000, 10_001, 16_000].map((ms) => [54, 8, ms] as const);
    const strecke = Mob.strecke(punkte, () => 1.4);
    expect(strecke).toMatchObject({ punkte: 4, luecken: 2, laengste: 5999 });
    expect(Object.fromEntries(Mob.zusammenfassung(FALL, strecke))['Weg des Boots']).toBe(
      '4 GPS-Punkte, 4 m, 2 Lücken über 5 s (längste 6 s)',
    );
  });
});

// Seconds times the lesser of two speeds: the known one plus 1.5 m/s per second, or the top speed
// of the kind of boat. After 1 s at 2.5 that is 4 m; after 180 s the sailing boat's 13 m/s caps it
// at 2340. An unknown speed counts as the top speed, and a boat already faster than its kind, here
// 30 m/s, keeps its own as the cap.
test.each([
  [1000, 2.5, 'segelboot-monohull', 4],
  [10_000, 0, 'motorboot', 150],
  [-10_000, 0, 'motorboot', 150],
  [180_000, 0, 'segelboot-monohull', 2340],
  [180_000, 0, undefined, 4680],
  [2000, null, 'hausboot', 16],
  [60_000, 30, 'motorboot', 1800],
])('in %i ms a boat at %d m/s (%s) has gone %i m at most', (ms, tempo, art, meter) => {
  expect(Mob.hoechstensGefahren(ms, tempo, art)).toBe(meter);
});

test.each([
  [{ windKn: 20, windAus: 270 }, 2138, 'Ort nur auf ±2,0 km bekannt'],
  [{}, 2463, 'Ort nur auf ±2,0 km bekannt'],
])('the search area reaches as far as the place may be off: %j', (wind, radius, grund) => {
  const angaben = { ...HIER, ...wind, seitMs: 0, jetztMs: 1_800_000 };
  // An error of 5 m is too small to matter, so the estimate comes back unchanged, without the
  // field ungenau.
  expect(Mob.suchgebiet({ ...angaben, genauigkeit: 5 })).toEqual(Seemann.suchbereich(angaben));
  // With 2000 m the result is a circle in either case, and that error is added whole: 2463 leaves
  // 463 m for the drift. The text then names the uncertain place as the reason, even where the
  // wind is missing too.
  const gebiet = Mob.suchgebiet({ ...angaben, genauigkeit: 2000 });
  expect(gebiet).toMatchObject({ art: 'kreis', radius });
  expect(Mob.bereichText(gebiet)).toContain(grund);
});

test('the GPX file has the marked places and every point of the way', () => {
  const person = { breite: 54.3, laenge: 1e-7, ms: 2 };
  // The start has no position and so gives no waypoint. A longitude of 1e-7 has to come out as 0,
  // since GPX coordinates allow no exponent.
  const w = { ...FALL, mobStart: { ms: 0 }, mobSichtungen: [{ ...HIER, ms: 1, person }] };
  expect(
    Mob.gpx(w, [[54.123456789, -8.5, 0]])
      .split('\n')
      .slice(2),
  ).toEqual([
    '<wpt lat="54.20575" lon="8.5"><time>1970-01-01T00:00:00.001Z</time><name>Gesichtet 1</name></wpt>',
    '<wpt lat="54.3" lon="0"><time>1970-01-01T00:00:00.002Z</time><name>Person 1</name></wpt>',
    '<trk><name>Weg des Boots</name><trkseg>',
    '<trkpt lat="54.123456789" lon="-8.5"><time>1970-01-01T00:00:00.000Z</time></trkpt>',
    '</trkseg></trk></gpx>',
  ]);
});

test('the report names itself an exercise, and a photo that it cannot show', () => {
  // Two bytes are no image, yet the report must still be made and name the photo.
  const pdf = Mob.bericht({
    werte: { ...BEENDET, uebung: 'uebung' },
    strecke: Mob.strecke([], () => 0),
    fahrzeug: 'Möwe',
    fotos: [{ name: 'bild.png', bytes: new Uint8Array([1, 2]) }],
    datum: '2026-03-07T13:05:09.000Z',
  });
  const text = new TextDecoder('latin1').decode(pdf);
  expect(text).toContain('bild.png');
  expect(text).not.toContain('(Karte)');
  // The Ü may stand in the PDF as a byte or as the octal escape \334, so either form is counted.
  expect(text.match(/Übung/g)?.length ?? text.match(/\\334bung/g)?.length).toBeGreaterThan(1);
});
