/*
 * Checks how raw form input becomes clean values or messages, for posts, master data and cash box
 * bookings. Tables of cases feed the check functions directly, always with the same today.
 * Accepted input is compared by the values it yields, refused input by the sorted keys of its
 * messages, so wording may change in most cases without breaking a test.
 */
import { describe, expect, test } from 'vitest';
import { pruefeBuchung, pruefeKassensturz } from './buchungPruefen.ts';
import { pruefePosten } from './postenPruefen.ts';
import { pruefeKostenstamm } from './stamm.ts';

const HEUTE = '2026-04-10';

describe('a post', () => {
  // The defaults make a post that needs nothing more in the variable group. `roh` is spread last,
  // so a case can overwrite or empty any of them.
  const pruefen = (gruppe: string, roh: object) =>
    pruefePosten({ bezeichnung: 'Diesel', betrag: '10', ...roh }, gruppe, null, HEUTE);

  // A number is the value expected, a text the message. A dot before three digits separates
  // thousands, so '2.400' is 2400, while '12.5' is a decimal. The upper limit itself still passes.
  test.each([
    ['2.400', 2400],
    ['1.234,50', 1234.5],
    ['12,5', 12.5],
    ['12.5', 12.5],
    ['12 €', 12],
    ['10.000.000', 10_000_000],
    ['1,234.50', 'Bitte eine Zahl eingeben, zum Beispiel 2,5.'],
    ['', 'Bitte einen Betrag eingeben.'],
    ['0', 'Der Betrag muss größer als 0 sein.'],
    ['0,004', 'Der Betrag muss größer als 0 sein.'],
    ['10.000.000,01', 'Der Betrag ist zu groß.'],
  ])('reads the amount "%s"', (betrag, erwartet) => {
    const { werte, fehler } = pruefen('variabel', { betrag });
    expect(fehler['betrag'] ?? werte['betrag']).toBe(erwartet);
  });

  // Covers input that is put right without a message: an untidy currency code, a leftover foreign
  // amount, and a rhythm outside fixed costs. In the last case the one-off rhythm drops the end
  // before it could be compared with the start.
  test.each([
    [
      'variabel',
      { waehrung: ' nok ', betragWaehrung: '1.150', betrag: '' },
      { waehrung: 'NOK', betragWaehrung: 1150, betrag: null },
    ],
    [
      'variabel',
      { waehrung: 'EUR', betragWaehrung: 'viel' },
      { waehrung: null, betragWaehrung: null },
    ],
    [
      'variabel',
      { rhythmus: 'monatlich', bis: HEUTE },
      { rhythmus: 'einmalig', bis: null, datum: HEUTE },
    ],
    ['fix', { rhythmus: 'einmalig', bis: '2020-01-01' }, { bis: null, grundlage: 'eingegeben' }],
  ])('cleans %s %j', (gruppe, roh, werte) => {
    expect(pruefen(gruppe, roh)).toMatchObject({ ok: true, werte });
  });

  // The expected keys stand in alphabetical order to match the sorted result. The last case shows
  // that one wrong group is reported at each field it rules out, including the day, whose activity
  // was emptied just before.
  test.each([
    ['wertverlust', {}, ['gruppe']],
    ['variabel', { bezeichnung: ' ', kostenart: 'steuer' }, ['bezeichnung', 'kostenart']],
    ['variabel', { waehrung: 'NOKK', abschnittId: 'ta-1' }, ['abschnittId', 'waehrung']],
    ['variabel', { waehrung: 'NOK', ortText: 'x'.repeat(121) }, ['betragWaehrung', 'ortText']],
    ['reisekasse', {}, ['aktivitaetId']],
    ['fix', {}, ['rhythmus']],
    ['fix', { rhythmus: 'monatlich', bis: '2026-04-09' }, ['bis']],
    [
      'instandhaltung',
      {
        waehrung: 'NOK',
        betragWaehrung: 1,
        aktivitaetId: 'a',
        abschnittId: 't',
        ortId: 'o',
        ortText: 'Kiel',
      },
      ['abschnittId', 'aktivitaetId', 'ortId', 'ortText', 'waehrung'],
    ],
  ])('refuses %s %j', (gruppe, roh, keys) => {
    expect(Object.keys(pruefen(gruppe, roh).fehler).sort()).toEqual(keys);
  });
});

describe('master data', () => {
  test('get the date and the basis that were left out', () => {
    // A price for comparison without a basis counts as estimated; without a price, the basis is
    // dropped even if it was given.
    const { werte } = pruefeKostenstamm({ fahrzeugwert: '2.400', vergleichPreisTag: '99' }, HEUTE);
    expect(werte).toMatchObject({
      fahrzeugwert: 2400,
      wertDatum: HEUTE,
      vergleichGrundlage: 'geschaetzt',
    });
    expect(
      pruefeKostenstamm({ vergleichGrundlage: 'eingegeben' }, HEUTE).werte['vergleichGrundlage'],
    ).toBeNull();
  });

  // Each input must lead to exactly one message. A percentage of 0 is accepted as such, but
  // demands the value it refers to.
  test.each([
    [{ wertverlustProzent: '0' }, 'fahrzeugwert'],
    [{ wertverlustProzent: '101' }, 'wertverlustProzent'],
    [{ fahrzeugwert: '1', wertDatum: '2026-04-11' }, 'wertDatum'],
    [{ vergleichPreisTag: '1.000.001' }, 'vergleichPreisTag'],
  ])('refuse %j', (roh, key) => {
    expect(Object.keys(pruefeKostenstamm(roh, HEUTE).fehler)).toEqual([key]);
  });
});

test('a booking tells all its faults at once, and a count may be 0 but not empty', () => {
  // A successful result may have no `fehler`, which gives an empty list here.
  const keys = (e: { ok: boolean; fehler?: object }) => Object.keys(e.fehler ?? {}).sort();
  expect(keys(pruefeBuchung({ art: 'differenz', waehrung: 'NOK', betrag: '0' }, HEUTE))).toEqual([
    'art',
    'betrag',
    'euro',
  ]);
  // An unknown currency is the only message: the missing euros are not reported on top of it.
  expect(keys(pruefeBuchung({ art: 'anfang', waehrung: 'Kronen', betrag: '5' }, HEUTE))).toEqual([
    'waehrung',
  ]);
  // An empty cash box is a valid count, so '0' has to be told apart from no input.
  expect(['0', ''].map((ist) => keys(pruefeKassensturz({ ist }, HEUTE)))).toEqual([[], ['ist']]);
});
