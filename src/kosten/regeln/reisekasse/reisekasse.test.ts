/*
 * Checks the kitty's arithmetic through the public index: balance and rate of a box, the text form
 * of rates and numbers, the fixed costs of a trip and its total. The fixed posts are shared by two
 * tests, so a change to their amounts shifts the expected sums in both.
 */
import { expect, test } from 'vitest';
import type { Werte } from '../../../kern/regeln/werte.ts';
import * as Reisekasse from './index.ts';

/**
 * Wraps bare values in the `{ werte }` shape that bookings, expenses and fixed posts have.
 */
const eintraege = (...liste: Werte[]) => liste.map((werte) => ({ werte }));

test('the rate is the average of all money put in', () => {
  const rechnung = Reisekasse.rechnen({
    waehrung: 'NOK',
    buchungen: eintraege(
      { art: 'anfang', betrag: 1150, euro: 100 },
      { art: 'einzahlung', betrag: 1100, euro: 100 },
      { art: 'einzahlung', betrag: 500, euro: 1, ausgeblendet: 'ja' },
      { art: 'einzahlung', betrag: 50, euro: null },
      { art: 'differenz', betrag: -0.1, euro: 7 },
    ),
    ausgaben: eintraege({ betrag: 200, betragWaehrung: 2300.2 }),
  });
  // The hidden 500 is left out, so four bookings remain: 1150 + 1100 + 50 - 0.1 - 2300.2 = -0.3.
  expect(rechnung).toMatchObject({
    stand: -0.3,
    euroEingezahlt: 200,
    ausgabenEuro: 200,
    anzahlBuchungen: 4,
  });
  // The 50 without euros and the difference do not touch the rate: 2250 / 200 = 11.25.
  expect(Reisekasse.kursText('NOK', rechnung.kurs)).toBe('1 € = 11,25 NOK');
});

test('a weak currency has one decimal in its rate, and no amount becomes 0 €', () => {
  const kurs = { euroProEinheit: 1 / 395.24, einheitenProEuro: 395.24 };
  expect(Reisekasse.kursText('HUF', kurs)).toBe('1 € = 395,2 HUF');
  // 0.2 forints are about 0.0005 euros, which would round to 0 and are lifted to one cent.
  expect([Reisekasse.euroAus(0.2, kurs), Reisekasse.euroAus(0.2, null)]).toEqual([0.01, null]);
});

test('numbers are written with points and a comma', () => {
  const texte = [1234567.5, -1150, -150, 0].map((zahl) => Reisekasse.zahlText(zahl));
  // -150 guards against a point directly after the minus sign.
  expect(texte).toEqual(['1.234.567,50', '-1.150,00', '-150,00', '0,00']);
  expect(Reisekasse.zahlText(1150, 0)).toBe('1.150');
});

/**
 * The amounts make a day cost a round figure: 365 / 365 = 1 euro in 2027 and 732 / 366 = 2 euros
 * in 2028.
 */
const fixPosten = eintraege(
  { betrag: 365, datum: '2027-01-01' },
  { betrag: 732, rhythmus: 'jaehrlich', datum: '2028-01-01' },
);

// Over New Year, two days of 2027 cost 2 euros and two days of 2028 cost 4, together 6. An end
// before the start still takes one day but has no costs.
test.each([
  ['across New Year into a leap year', '2027-12-30', '2028-01-02', [6, 4, 2]],
  ['without an end', '2027-05-01', null, [1, 1, 1]],
  ['with an end before the start', '2027-05-01', '2027-04-01', [0, 1, 0]],
  ['without a start', null, '2027-04-01', [0, 0, 0]],
])('the fixed costs of a trip %s', (_, von, bis, [summe, tage, anzahlPosten]) => {
  expect(Reisekasse.fixAnteil(fixPosten, von, bis, '2026-04-10')).toMatchObject({
    summe,
    tage,
    anzahlPosten,
  });
});

test('a trip has its two sides, and its share of the fixed costs only while that is on', () => {
  const kosten: Werte[] = [
    { gruppe: 'variabel', betrag: 60, bezahltMit: 'zm-weg', grundlage: 'geschaetzt' },
    { gruppe: 'reisekasse', betrag: 5, bezahltMit: 'bar' },
    { gruppe: 'reisekasse', betrag: 15, kostenart: 'rkessen', grundlage: 'gerechnet' },
    { gruppe: 'reisekasse', betrag: 999, ausgeblendet: 'ja' },
  ];
  const reise = { kosten, von: '2027-05-01', bis: '2027-05-04', fixPosten, heute: '2027-06-01' };
  const mit = Reisekasse.reiseGesamt({ ...reise, personen: 3 });
  // 60 + 20 from the posts and 4 days at 1 euro of fixed costs make 84.
  expect(mit).toMatchObject({
    fahrzeug: { summe: 60, grundlage: 'geschaetzt' },
    reisekasse: { summe: 20, grundlage: 'gemischt', nachArt: [{ art: 'rkessen' }, { art: null }] },
    gesamt: 84,
    proTag: 21,
    proPerson: 28,
    proTagPerson: 7,
  });
  // Ordered by sum: 60 with an id that has no name, 15 without payment means, 5 in cash.
  expect(mit.nachZahlungsmittel.map(({ label }) => label)).toEqual([
    'unbekannt',
    'ohne Angabe',
    'Bar',
  ]);
  // The share is still reported as 4 while it is switched off, and without persons there is no
  // average per person.
  expect(Reisekasse.reiseGesamt({ ...reise, fixEin: false })).toMatchObject({
    fixAnteil: { summe: 4, eingerechnet: false },
    gesamt: 80,
    proPerson: null,
  });
});
