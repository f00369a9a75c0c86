/*
 * Checks the deadline rules from the arithmetic on dates up to the finished German sentences. The
 * tables feed `berechne` with limits, the last completion and a counter reading, then compare both
 * the status and the text that `fristZeilen` makes of the result. The later tables send raw form
 * input through `pruefeFrist`, and the last of them passes the checked values on to the texts for
 * rule and warning. Today is always handed in as a fixed day, so no result here depends on the
 * clock.
 */
import { expect, test } from 'vitest';
import type { Fristwerte } from './frist/frist.ts';
import { pruefeFrist } from './frist/pruefung.ts';
import { fristZeilen, regelText, vorwarnungText } from './frist/texte.ts';
import { addMonate, berechne, rang, tageZwischen } from './fristen.ts';

const HEUTE = '2026-02-20';

// A day the target month lacks falls back to that month's last: 31 January becomes 28 February, or
// the 29th in 2024. A date not written year first gives null instead of a guess.
test.each([
  ['2026-01-31', 1, '2026-02-28'],
  ['2024-01-31', 1, '2024-02-29'],
  ['2024-02-29', 12, '2025-02-28'],
  ['2026-11-15', 3, '2027-02-15'],
  ['31.01.2026', 1, null],
])('%s and %i months is %s', (datum, monate, ziel) => {
  expect(addMonate(datum, monate)).toBe(ziel);
});

// Clocks in Central Europe go forward on 29 March 2026, so these two days last only 47 hours
// there; the result must still be 2. The second date lacks its leading zeros and counts as
// unreadable.
test('days are whole across summer time, and none for an unreadable date', () => {
  expect([tageZwischen('2026-03-28', '2026-03-30'), tageZwischen(HEUTE, '2026-2-1')]).toEqual([
    2,
    null,
  ]);
});

// Each date is one month before its due day unless the case sets another unit. The day itself is
// still "bald" and the day after is overdue. The warning includes its edge: with 7 days, a
// deadline in 7 days is "bald" and one in 8 is "ok".
test.each<[string, Partial<Fristwerte>, string, string]>([
  ['2026-01-20', {}, 'bald', 'Zeit: heute fällig'],
  ['2026-01-19', {}, 'ueberfaellig', 'Zeit: seit 1 Tag überfällig (war am 19.02.2026)'],
  ['2026-01-27', { vorwarnTage: 7 }, 'bald', 'Zeit: fällig am 27.02.2026 (in 7 Tagen)'],
  ['2026-01-28', { vorwarnTage: 7 }, 'ok', 'Zeit: fällig am 28.02.2026 (in 8 Tagen)'],
  [
    '2024-02-21',
    { kalenderWert: 2, kalenderEinheit: 'jahre' },
    'ok',
    'Zeit: fällig am 21.02.2026 (in 1 Tag)',
  ],
  [
    'neulich',
    { vorwarnTage: 7 },
    'unbekannt',
    'Zeit: Das Datum der letzten Erledigung ist nicht lesbar.',
  ],
])('last done on %s with %o is %s', (datum, werte, status, text) => {
  const lage = berechne({ werte: { kalenderWert: 1, ...werte }, letzte: { datum }, heute: HEUTE });
  expect([lage.status, fristZeilen(lage)]).toEqual([status, [{ status, text }]]);
});

// The limit is last reading plus interval, here 12,345.6 + 10,000 = 22,345.6. Standing exactly on
// it is "ok" without a warning amount but "bald" with 0, so null and 0 must stay apart. A last
// reading held as the text "500" has to be added as a number, giving 10,500. Zero is a real
// reading, only null is a missing one; a reading slightly below the last is accepted.
test.each([
  [12_345.6, 22_000, 500, 'bald', 'fällig bei 22.345,6 km, noch 345,6 km'],
  [12_345.6, 22_345.6, null, 'ok', 'fällig bei 22.345,6 km, noch 0 km'],
  [12_345.6, 22_345.6, 0, 'bald', 'fällig bei 22.345,6 km, noch 0 km'],
  [
    12_345.6,
    22_345.61,
    null,
    'ueberfaellig',
    'um 0,01 km überschritten (fällig war bei 22.345,6 km)',
  ],
  [
    '500' as never,
    10_600,
    null,
    'ueberfaellig',
    'um 100 km überschritten (fällig war bei 10.500 km)',
  ],
  [0, null, null, 'unbekannt', 'Es gibt noch keinen Zählerstand.'],
  [null, 0, null, 'unbekannt', 'Der Zählerstand bei der letzten Erledigung fehlt.'],
  [98_000, 97_990, null, 'ok', 'fällig bei 108.000 km, noch 10.010 km'],
  // Another device has counted on from before the first reading.
  [
    98_000,
    80,
    null,
    'unbekannt',
    'Der Zählerstand liegt weit unter dem der letzten Erledigung. Bitte neu ablesen.',
  ],
])(
  '10.000 km after %o, at %o, warning at %o: %s',
  (zaehlerstand, wert, vorwarnZaehler, status, text) => {
    const lage = berechne({
      werte: { zaehlerId: 'za-1', zaehlerWert: 10_000, vorwarnZaehler },
      letzte: { datum: HEUTE, zaehlerstand },
      stand: wert === null ? null : { wert },
      heute: HEUTE,
    });
    expect([lage.status, fristZeilen(lage, 'km')[0]?.text]).toEqual([status, `Zähler: ${text}`]);
  },
);

// No reading is given, so the counter half is unknown in all three cases and only the calendar
// varies: due in a month, due today, long overdue.
test('a missing reading outweighs a calendar in order, but not one that presses', () => {
  const werte = { kalenderWert: 1, zaehlerId: 'za-1', zaehlerWert: 100 };
  const status = (datum: string) => berechne({ werte, letzte: { datum }, heute: HEUTE }).status;
  expect([HEUTE, '2026-01-20', '2025-01-01'].map(status)).toEqual([
    'unbekannt',
    'bald',
    'ueberfaellig',
  ]);
  // The order behind that choice: unknown ranks above "ok" but below both pressing states, and no
  // status at all counts like "ok".
  expect(['ueberfaellig', 'bald', 'unbekannt', 'ok', undefined].map(rang)).toEqual([3, 2, 1, 0, 0]);
});

/**
 * Name and category are filled in beforehand so that a case shows only what it is about; `roh` is
 * spread last and can blank them again.
 */
const geprueft = (roh: object) =>
  pruefeFrist({ bezeichnung: 'Öl', kategorie: 'wartung', ...roh }, true, HEUTE);

// A dot separates thousands only where the digits form proper groups: "10.000" is ten thousand,
// while "0.125", "10.5" and "1234.567" are decimals. A value that already is a number passes
// unchanged.
test.each([
  ['10.000', 10_000],
  [' 12.345,6 ', 12_345.6],
  ['1.000.000', 1_000_000],
  ['0.125', 0.125],
  ['10.5', 10.5],
  ['1234.567', 1234.567],
  ['1,125', 1.125],
  [1.125, 1.125],
])('an amount of a counter given as %o is %d', (text, zahl) => {
  // The same amount goes into all three counter fields, which must read it alike.
  const mengen = (wert: unknown) => ({
    zaehlerWert: wert,
    vorwarnZaehler: wert,
    zuletztStand: wert,
  });
  expect(geprueft({ zaehlerId: 'za-1', ...mengen(text) }).werte).toMatchObject(mengen(zahl));
});

// Compared with `toEqual`, so a second message at another field would fail the case too.
test.each([
  [{}, 'kalenderWert', 'mindestens eine Grenze'],
  [{ kalenderWert: '601' }, 'kalenderWert', 'höchstens 600'],
  [{ kalenderWert: '1', kategorie: '' }, 'kategorie', 'Art der Frist'],
  [{ zaehlerId: 'za-1' }, 'zaehlerWert', 'nach wie viel Strecke'],
  [{ zaehlerId: 'za-1', zaehlerWert: '0' }, 'zaehlerWert', 'größer als null'],
  [{ zaehlerWert: '100' }, 'zaehlerId', 'einen Zähler wählen'],
])('%o is refused at %s alone', (roh, key, text) => {
  expect(geprueft(roh).fehler).toEqual({ [key]: expect.stringContaining(text) });
});

// A warning amount without its limit is ignored: 50 on the counter has no effect in a pure
// calendar rule, nor have 30 days in a pure counter rule. An absent warning reads "0 Tage" for the
// calendar but "keine" for the counter.
test.each([
  [{ kalenderWert: '1', vorwarnZaehler: '50' }, 'alle 1 Monat', '0 Tage'],
  [{ zaehlerId: 'za-1', zaehlerWert: '100', vorwarnTage: '30' }, 'alle 100', 'keine'],
  [
    {
      kalenderWert: '2',
      kalenderEinheit: 'jahre',
      zaehlerId: 'za-1',
      zaehlerWert: '100',
      vorwarnTage: '1',
      vorwarnZaehler: '0',
    },
    'alle 2 Jahre oder alle 100, was zuerst eintritt',
    '1 Tag und 0 h',
  ],
])('%o reads „%s“ and warns „%s“ before', (roh, regel, vorwarnung) => {
  const { werte } = geprueft(roh);
  expect([regelText(werte, null), vorwarnungText(werte, 'h')]).toEqual([regel, vorwarnung]);
});
