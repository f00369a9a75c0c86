/*
 * Checks the engine rules through the module's index, with plain values and no store. Local times
 * without an offset stand beside instants made from them, so the cases do not depend on the time
 * zone of the machine. The question after an arrival gets the largest table, since its stage, its
 * waiting time and an earlier refusal act on one another.
 */
import { describe, expect, test } from 'vitest';
import type { Fragestufe } from '../lauf.ts';
import * as Motoren from './index.ts';

describe('times', () => {
  // Rounding to whole minutes comes before the split into hours: 1.999 h is 119.94 min, so 120,
  // and reads "2 h" instead of "1 h 60 min".
  test.each([
    [0, '0 min'],
    [0.01, '1 min'],
    [1.42, '1 h 25 min'],
    [1.999, '2 h'],
    [-1, ''],
    [null, ''],
  ])('%s hours read „%s“', (stunden, text) => {
    expect(Motoren.stundenText(stunden)).toBe(text);
  });

  test('a run has no hours when its stop is unreadable or before its start', () => {
    const start = '2026-06-15T10:00:00.000Z';
    expect(Motoren.laufStunden(start, start)).toBe(0);
    // One millisecond would vanish when rounded to hundredths, so the order of the two times has
    // to be tested before rounding.
    expect(Motoren.laufStunden(start, '2026-06-15T09:59:59.999Z')).toBeNull();
    expect(Motoren.laufStunden(start, 'gestern')).toBeNull();
  });

  // The third row has the right shape but names a day that April lacks, so matching the pattern
  // alone is not enough.
  test.each([
    ['2026-06-15', '24:00'],
    ['2026-06-15', '9:30'],
    ['2026-04-31', '10:00'],
    [undefined, undefined],
  ])('%s %s is no moment', (datum, zeit) => {
    expect(Motoren.zeitpunktAusOrtszeit(datum, zeit)).toBeNull();
  });

  test('a wait time is a whole number of minutes within a day', () => {
    const eingaben = [0, 1, ' 30 ', 1440, 1441, 2.5, 'abc', '', null];
    expect(eingaben.map(Motoren.wartezeitGueltig).filter(Boolean)).toEqual([1, 30, 1440]);
  });
});

// Two engines are the most that keep their own switches; from three on the bar has one switch and
// a text.
test.each([
  [[], 'keine', null],
  [[true, true], 'einzeln', null],
  [[false, false, false], 'sammel', 'keiner läuft'],
  [[false, true, false], 'sammel', '1 von 3 laufen'],
])('the bar for engines that run %j is „%s“', (laufen, modus, text) => {
  expect(Motoren.leiste(laufen.map((laeuft) => ({ laeuft })))).toMatchObject({ modus, text });
});

test('short names clash whatever their letter case', () => {
  const motoren = ['mo', 'BB', 'MO', 'Mo'].map((kurz) => ({ kurz }));
  expect(Motoren.doppelteKurznamen(motoren)).toEqual(['MO']);
});

test('an answer of the user for a group wins over the shipped one of a kind below it', () => {
  const jolle = 'segelboot-jolle';
  const vorgabe = { hat: false, von: jolle, eigene: false, standard: true };
  // The shipped "nein" of the dinghy is nearer than the "ja" of its group, and among shipped
  // answers the nearest decides.
  expect(Motoren.motorArt(null, jolle)).toEqual(vorgabe);
  const dokument = Motoren.motorDokumentSetzen(null, 'segelboot', 'ja');
  expect(Motoren.motorArt(dokument, jolle)).toEqual({
    hat: true,
    von: 'segelboot',
    eigene: false,
    standard: false,
  });
  // Null is no answer, so it removes the stored one and the shipped answer applies again.
  const ohne = Motoren.motorDokumentSetzen(dokument, 'segelboot', null);
  expect(Motoren.motorArt(ohne, jolle)).toEqual(vorgabe);
  expect(Motoren.motorArt(null, 'unbekannt')).toMatchObject({ hat: true, von: null });
});

// The cases differ in one reason each: letter case and blanks are ignored, one running engine is
// enough, a vehicle without an engine needs no hint, and the last event is not a departure.
test('the hint comes only when a vehicle with an engine leaves without one running', () => {
  expect([
    Motoren.motorHinweis(true, ' Ablegen ', [{ laeuft: false }]),
    Motoren.motorHinweis(true, 'Ablegen', [{ laeuft: false }, { laeuft: true }]),
    Motoren.motorHinweis(false, 'Ablegen', []),
    Motoren.motorHinweis(true, 'Anker lichten', []),
  ]).toEqual(['Kein Motor läuft', null, null, null]);
});

describe('the question after an arrival at 14:00', () => {
  const um = (zeit: string) => `2026-06-15T${zeit}`;
  const ereignis = (artName: string, zeit: string, ausgeblendet = false) => ({
    id: `${artName} ${zeit}`,
    artName,
    zeitpunkt: um(zeit),
    ausgeblendet,
  });
  const ankunft = ereignis('Ankunft', '14:00');
  // A refused stage is tied to the id of the 14:00 arrival; without a stage both fields are null
  // and nothing counts as refused.
  const motor = (seit: string, frageStufe: Fragestufe | null = null) => ({
    komponenteId: 'ko-1',
    name: 'Motor',
    kurz: 'MO',
    laeuft: true,
    laufId: 'ml-1',
    seit: new Date(um(seit)).toISOString(),
    frageStufe,
    frageEreignisId: frageStufe && ankunft.id,
  });
  const frueh = motor('13:00');

  // With a wait of 15 minutes, 14:10 leaves 5 minutes or 300,000 ms, and at 14:15 the proposal is
  // due, so no time remains. Refusing "jetzt" silences the question but keeps the countdown. An
  // arrival at 14:20 has another id, so the old refusal no longer applies and the full 900,000 ms
  // start again.
  test.each([
    ['is asked at once', frueh, [], '14:10', 'jetzt', 300_000],
    ['becomes a proposal', frueh, [], '14:15', 'vorschlag', null],
    ['is not asked beforehand', frueh, [], '13:59', null, null],
    ['ends with a departure', frueh, [ereignis('Abfahrt', '14:00')], '14:10', null, null],
    [
      'outlasts a hidden one',
      frueh,
      [ereignis('Abfahrt', '14:05', true)],
      '14:15',
      'vorschlag',
      null,
    ],
    ['outlasts other events', frueh, [ereignis('Tanken', '14:05')], '14:15', 'vorschlag', null],
    ['spares an engine started in that minute', motor('14:00'), [], '14:10', null, null],
    ['rests when declined', motor('13:00', 'jetzt'), [], '14:10', null, 300_000],
    ['comes back as a proposal', motor('13:00', 'jetzt'), [], '14:15', 'vorschlag', null],
    ['ends with a declined proposal', motor('13:00', 'vorschlag'), [], '14:20', null, null],
    [
      'is new with a new arrival',
      motor('13:00', 'vorschlag'),
      [ereignis('Anlegen', '14:20')],
      '14:20',
      'jetzt',
      900_000,
    ],
  ])('%s', (_, einer, weitere, jetzt, stufe, ms) => {
    // The unreadable wait makes both functions fall back to the standard 15 minutes. Sharing one
    // set of arguments checks that stage and countdown agree.
    const lage = [[einer], [ankunft, ...weitere], 'keine Zahl', um(jetzt)] as const;
    expect(Motoren.stoppFragen(...lage)[0]?.stufe ?? null).toBe(stufe);
    expect(Motoren.naechsteFrageInMs(...lage)).toBe(ms);
  });
});

test('the line of counters says what has no reading yet', () => {
  const stand = { wert: 12, datum: '2026-06-15', quelle: 'schalter' };
  const ohne = { kurz: 'BB', zaehler: null };
  const mit = { kurz: 'STB', zaehler: { id: 'za-1', einheit: 'h', stand } };
  const zeilen = (...lage: Parameters<typeof Motoren.zaehlerAnzeige>) =>
    Motoren.zaehlerAnzeige(...lage).map(({ name, wert }) => `${name} ${wert}`);
  // An engine without a reading drops out once another has one; alone it yields the general row.
  // Kilometres appear on land even without a counter, and on water only because one is passed in.
  expect(zeilen([ohne, mit], null, 'wasser')).toEqual(['STB 12']);
  expect(zeilen([ohne], null, 'land')).toEqual(['Betriebsstunden null', 'Kilometer null']);
  expect(zeilen([], { einheit: 'km', stand }, 'wasser')).toEqual(['Kilometer 12']);
});
