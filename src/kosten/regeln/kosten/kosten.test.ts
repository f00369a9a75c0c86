/*
 * Checks the yearly cost figures against a fixed today, 10 April 2026, so that the split into past
 * and still to come gives the same numbers on every run. The sample posts are shared, and cases
 * vary them through spread copies, so no case alters another. Most tests call one calculation
 * directly with plain objects; the last goes through the evaluation that takes posts, master data,
 * activities and readings together.
 */
import { describe, expect, test } from 'vitest';
import type { Werte } from '../../../kern/regeln/werte.ts';
import * as Kosten from './index.ts';

const HEUTE = '2026-04-10';
/**
 * 600 a year is 50 a month. From July on, 2025 holds 6 months, so 300; in 2026 January to April
 * are past, so 200 of the 600.
 */
const versicherung = { betrag: 600, rhythmus: 'jaehrlich', datum: '2025-07-15' };
const miete = { betrag: 30, rhythmus: 'monatlich', datum: '2026-03-01' };

describe('the share of a post in a year', () => {
  // The numbers are sum, past, still to come and months. Every two years means 240 / 24 = 10 a
  // month, so 120 for 2026 and 40 up to April. A one-off amount counts whole with 0 months, and is
  // past from its own day on.
  test.each([
    ['a yearly amount in its first year', versicherung, 2025, [300, 300, 0, 6]],
    ['a yearly amount in the current year', versicherung, 2026, [600, 200, 400, 12]],
    ['a yearly amount in a coming year', versicherung, 2027, [600, 0, 600, 12]],
    ['the month of the end counts', { ...versicherung, bis: '2026-03-01' }, 2026, [150, 150, 0, 3]],
    ['the current month is past', miete, 2026, [300, 60, 240, 10]],
    [
      'every two years',
      { ...versicherung, betrag: 240, rhythmus: 'zweijaehrlich' },
      2026,
      [120, 40, 80, 12],
    ],
    ['paid today', { betrag: 12.5, datum: HEUTE }, 2026, [12.5, 12.5, 0, 0]],
    ['paid tomorrow', { betrag: 12.5, datum: '2026-04-11' }, 2026, [12.5, 0, 12.5, 0]],
    ['an unreadable start', { ...miete, datum: 'bald' }, 2026, [0, 0, 0, 0]],
  ])('%s', (_, werte, jahr, [summe, bisher, noch, monate]) => {
    expect(Kosten.imJahr(werte, jahr, HEUTE)).toEqual({ summe, bisher, noch, monate });
  });

  // A null reason means that the post does have a share in 2026. An amount kept as text, such as
  // '12,5', counts as missing, since stored amounts are numbers.
  test.each([
    [miete, null],
    [null, 'Der Posten hat keine Angaben.'],
    [{ betrag: '12,5', datum: HEUTE }, 'Der Betrag fehlt.'],
    [{ betrag: null, datum: HEUTE }, 'Der Betrag fehlt.'],
    [{ betrag: 0, datum: HEUTE }, 'Der Betrag ist 0.'],
    [{ betrag: -1, datum: HEUTE }, 'Der Betrag ist kleiner als 0.'],
    [{ betrag: 1 }, 'Das Datum fehlt.'],
    [{ betrag: 1, datum: '2025-05-03' }, 'Einmalig am 03.05.2025, nicht in 2026.'],
    [{ ...miete, datum: '2027-02-01' }, 'Beginnt erst im 02.2027.'],
    [{ ...versicherung, bis: '2025-10-31' }, 'Endet schon im 10.2025 (bis 31.10.2025).'],
  ])('the reason for none: %j', (werte, grund) => {
    expect(Kosten.keinAnteilGrund(werte, 2026, HEUTE)).toBe(grund);
  });
});

test('only one-off amounts have a simple sum', () => {
  // An amount without a rhythm is one-off, so 10 + 2.5 = 12.5. The text '1,5' adds nothing, and
  // the rent is only counted as recurring.
  const liste: Werte[] = [
    { betrag: 10 },
    { betrag: 2.5, rhythmus: 'einmalig' },
    { betrag: '1,5' },
    miete,
  ];
  expect(Kosten.summeEinmalig(liste)).toEqual({ summe: 12.5, wiederkehrend: 1 });
});

test('a sum has the basis that its amounts share', () => {
  // A null basis counts as typed, so the second list still has a single basis. Two different ones
  // give the mixed basis, and an empty list has none.
  const listen = [[], [null, 'eingegeben'], ['geschaetzt'], ['eingegeben', 'gerechnet']];
  expect(listen.map(Kosten.grundlageVon)).toEqual([null, 'eingegeben', 'geschaetzt', 'gemischt']);
});

test('depreciation counts whole from the year of the value on', () => {
  // 6 % of 20,000 is 1200, whole even for 2025, although the date lies in December. By April 2026
  // 4 of 12 months have passed, so 400; for 2050 the months are held at 0.
  const stamm = { fahrzeugwert: 20_000, wertDatum: '2025-12-05', wertverlustProzent: 6 };
  const jahre = [2024, 2025, 2026, 2050].map((jahr) => Kosten.wertverlust(stamm, jahr, HEUTE));
  expect(jahre.map(({ summe, bisher }) => [summe, bisher])).toEqual([
    [0, 0],
    [1200, 1200],
    [1200, 400],
    [1200, 0],
  ]);
});

test('the value is asked about after more than 365 days', () => {
  // From 2025-04-10 to today it is exactly 365 days, which does not ask yet; one day more does.
  // Without a date there is no question.
  const frage = (wertDatum: string | null) =>
    Kosten.wertFrage({ fahrzeugwert: 1, wertDatum }, HEUTE);
  expect(['2025-04-10', '2025-04-09', null].map(frage)).toEqual([false, true, false]);
});

test('a day of use counts once, and only in its year', () => {
  // Used are 1 and 2 January and 9 and 10 April, planned are 11 and 12 April and 31 December. The
  // trip without an end lasts one day that is already counted, and the one ending on 30 February
  // adds nothing.
  const reisen = [
    { vonDatum: '0001-01-01', bisDatum: '2026-01-02' },
    { vonDatum: '2026-04-09', bisDatum: '2026-04-12' },
    { vonDatum: '2026-04-10' },
    { vonDatum: '2026-12-31', bisDatum: '9999-12-31' },
    { vonDatum: '2026-02-01', bisDatum: '2026-02-30' },
  ];
  expect(Kosten.nutzungstage(reisen, 2026, HEUTE)).toEqual({ genutzt: 4, geplant: 3 });
});

test('the distance of a year begins at the last reading before it', () => {
  // Deliberately newest first, as the function sorts for itself. The reading of 11 April lies
  // after today and is left out. For 2027 the start and the end are the same reading, so there is
  // no distance.
  const staende = [
    { datum: '2026-04-11', wert: 9000 },
    { datum: '2026-03-01', wert: 2500 },
    { datum: '2025-11-01', wert: 2000 },
    { datum: '2025-03-01', wert: 500 },
  ];
  expect(
    [2024, 2025, 2026, 2027].map((jahr) => Kosten.kilometerImJahr(staende, jahr, HEUTE)),
  ).toEqual([
    null,
    { km: 1500, ab: '2025-03-01', bis: '2025-11-01', ohneAnfang: true },
    { km: 500, ab: '2025-11-01', bis: '2026-03-01', ohneAnfang: false },
    null,
  ]);
});

// 2350 / 100 = 23.5 rounds up to 24 days, while 99.9 / 33.3 has to stay 3 and must not be lifted
// to 4 by a floating-point remainder.
test.each([
  [2350, 100, 24],
  [99.9, 33.3, 3],
])('%d € a year against %d € a day pay from %d days on', (betrag, vergleichPreisTag, tage) => {
  // Without activities there are no days of use, so the rental side is 0 and the difference is the
  // whole amount.
  const { vergleich } = Kosten.auswertung({
    jahr: 2026,
    heute: HEUTE,
    eintraege: [{ werte: { gruppe: 'variabel', betrag, datum: HEUTE } }],
    stamm: { vergleichPreisTag },
    aktivitaeten: [],
    staende: [],
  });
  expect(vergleich).toMatchObject({ guenstigerAbTage: tage, miete: 0, differenz: betrag });
});
