/*
 * Checks the rules for places on trips through their public index: the question after an arrival,
 * the length of a stay, bought shore power, and the costs of trips and places. The helper logbuch
 * turns short lines into events, whose ids are their positions in the list and not their order in
 * time.
 */
import { expect, test } from 'vitest';
import type { Werte } from '../../../kern/regeln/werte.ts';
import * as Reiseorte from './index.ts';

/** Events as „kind day time“, numbered from 0. */
function logbuch(...zeilen: string[]): Reiseorte.Reiseereignis[] {
  // A line without a time keeps zeit null, but its zeitpunkt falls back to midnight.
  return zeilen.map((zeile, i) => {
    const [artName = '', tag, zeit = null] = zeile.split(' ');
    const datum = `2026-${tag}`;
    return { id: `${i}`, artName, datum, zeit, zeitpunkt: `${datum}T${zeit ?? '00:00'}` };
  });
}

// All cases are asked at 19:30 on 1 July. The first also shows that a later note does not matter
// and that 'ankunft' counts in lower case; in the second, the departure comes later in the list
// within the same minute.
test.each([
  ['the latest arrival', ['Anlegen 07-01 10:00', 'Notiz 07-01 19:00', 'ankunft 07-01 18:00'], '2'],
  ['nothing after a departure', ['Ankunft 07-01 18:00', 'Abfahrt 07-01 18:00'], undefined],
  ['nothing that is yet to come', ['Ankunft 07-01 20:00'], undefined],
  ['an arrival before a later departure', ['Ankunft 07-01 18:00', 'Abfahrt 07-02 09:00'], '0'],
])('the question is about %s', (_, zeilen, id) => {
  const ereignisse = logbuch(...zeilen);
  expect(Reiseorte.besuchFrage(ereignisse, [], '2026-07-01T19:30')?.id).toBe(id);
  // Once the arrival is answered, no older one is asked about instead: in the first case 'Anlegen'
  // at 10:00 stays silent.
  expect(Reiseorte.besuchFrage(ereignisse, [{ ereignisId: id }], '2026-07-01T19:30')).toBeNull();
});

// The first case lasts 27 h 10 min, and from one day on the minutes are dropped. In the third, the
// clock shows 10 h 5 min, but the night in which summer time ends adds an hour. The last two have
// no stay, for want of a departure time and because of a second arrival before the departure.
test.each([
  [['Ankunft 07-01 18:00', 'Abfahrt 07-02 21:10', 'Ablegen 07-03 09:00'], '1 Tag 3 h'],
  [['Ankunft 07-01 18:00', 'Abfahrt 07-01 18:00'], '0 min'],
  [['Ankunft 10-24 22:00', 'Abfahrt 10-25 08:05'], '11 h 5 min'],
  [['Ankunft 07-01 18:00', 'Abfahrt 07-02'], undefined],
  [['Anlegen 07-01 18:00', 'Ankunft 07-01 18:10', 'Abfahrt 07-02 09:00'], undefined],
])('the stay of %j is %s', (zeilen, text) => {
  expect(Reiseorte.aufenthalt(logbuch(...zeilen), '0')?.text).toBe(text);
});

test('a departure just before the arrival, within the same minute, does not end the stay', () => {
  const verholt = ['Ablegen 07-01 18:00', 'Anlegen 07-01 18:00'];
  // Id 1 is the arrival; the departure stands before it in the list, and this order decides within
  // a minute.
  expect(Reiseorte.aufenthalt(logbuch(...verholt), '1')).toBeNull();
  expect(Reiseorte.aufenthalt(logbuch(...verholt, 'Ablegen 07-02 09:00'), '1')?.text).toBe('15 h');
});

test('durations', () => {
  // 59.6 minutes are rounded before they are split, hence '1 h' and not '60 min'. Negative and
  // invalid numbers give an empty text.
  const texte = ['45 min', '1 h', '1 h', '3 Tage', '', ''];
  expect([45, 59.6, 60, 4320, -5, Number.NaN].map(Reiseorte.dauerText)).toEqual(texte);
});

test('bought time runs out, until a departure ends the count; kWh tell only their amount', () => {
  const werte = {
    landstrom: 'ja',
    landstromAutomat: 'zeit',
    landstromMenge: 2,
    datum: '2026-07-01',
    zeit: '22:30',
  };
  // The current time is on 2 July, the day after the purchase, so that the two hours from 22:30
  // run past midnight.
  const info = (jetzt: string, mehr = {}, aufenthalt: Reiseorte.Aufenthalt | null = null) =>
    Reiseorte.landstromInfo({ ...werte, ...mehr }, aufenthalt, `2026-07-02T${jetzt}`);
  expect(info('00:29')).toMatchObject({
    aus: { datum: '2026-07-02', zeit: '00:30' },
    restText: 'Noch 1 min',
  });
  expect(info('00:30')).toMatchObject({ abgelaufen: true, restMinuten: null });
  // Without a time of its own the visit counts from the arrival at 20:00. By 09:00 the bought time
  // is long over, yet the departure keeps it from being reported as run out.
  const nacht = Reiseorte.aufenthalt(logbuch('Ankunft 07-01 20:00', 'Abfahrt 07-02 08:00'), '0');
  expect(info('09:00', { zeit: null }, nacht)).toMatchObject({
    zeit: '12 h',
    aus: { zeit: '22:00' },
    abgelaufen: false,
  });
  expect(info('00:00', { landstromAutomat: 'kwh', landstromMenge: 12.5 })).toMatchObject({
    mengeText: '12,5 kWh gekauft',
    aus: null,
  });
  // So many hours lie beyond what a Date can hold, so no end is given.
  expect(info('00:00', { landstromMenge: 1e300 })).toMatchObject({ aus: null });
  expect(info('00:00', { landstrom: 'nein' })).toBeNull();
});

test('a trip counts only visible visits and amounts, by place and against its plan', () => {
  const besuch = (ortId: string, datum: string, mehr = {}) => ({
    status: 'besucht',
    ortId,
    datum,
    ...mehr,
  });
  const reise = Reiseorte.reiseAuswertung({
    besuche: [
      besuch('heim', '2026-07-05', { geplant: 'ziel' }),
      besuch('bucht', '2026-07-02'),
      besuch('bucht', '2026-07-06'),
      besuch('insel', '2026-07-03', { ausgeblendet: 'ja' }),
    ],
    kosten: [
      { ortId: 'bucht', betrag: 0.1, kostenart: 'strom' },
      { ortId: 'bucht', betrag: 0.2, kostenart: 'strom', grundlage: 'geschaetzt' },
      { ortId: 'insel', betrag: 7 },
      { ortId: 'heim', betrag: 99, ausgeblendet: 'ja' },
      { ortId: 'heim', betrag: 0 },
    ],
    plan: { startOrtId: 'heim', zwischenzielIds: ['insel'], zielOrtId: 'heim' },
    orteNamen: new Map([['heim', 'Kiel']]),
  });
  // The total is 0.1 + 0.2 + 7. The visit to 'insel' is hidden, so its 7 goes to ohneOrt and its
  // station stays unvisited, while 'bucht' has no name in the map and shows as unknown.
  expect(reise).toMatchObject({
    summe: 7.3,
    anzahlPosten: 3,
    grundlage: 'gemischt',
    nachArt: [{ label: 'Ohne Angabe' }, { label: 'Stromzuschlag', summe: 0.3, anzahl: 2 }],
    orte: [
      { name: 'unbekannt', besuche: 2, summe: 0.3 },
      { name: 'Kiel', summe: 0, geplant: 'ziel' },
    ],
    anzahlBesuche: 3,
    ohneOrt: 7,
    plan: [{ art: 'start', besucht: true }, { besucht: false }, { art: 'ziel', besucht: true }],
    ungeplant: [{ ortId: 'bucht' }],
  });
});

test('the last price of a place is its newest counted post', () => {
  const kosten: Werte[] = [
    { betrag: 50 },
    { betrag: 3, datum: '2026-07-02' },
    { betrag: 20, datum: '2026-07-02' },
    { betrag: 30, datum: '2026-07-01' },
    { betrag: 40, datum: '2026-07-03', ausgeblendet: 'ja' },
  ];
  // The sum is 50 + 3 + 20 + 30, as the hidden 40 is left out. The undated 50 counts in it but
  // cannot be the last price.
  expect(Reiseorte.ortAuswertung([], kosten)).toMatchObject({
    summe: 103,
    letzterPreis: { betrag: 20, grundlage: 'eingegeben' },
  });
});
