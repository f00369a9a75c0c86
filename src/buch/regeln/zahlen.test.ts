/*
 * Checks the figures that zahlenAus draws from a raw trip, and the two helpers fahrtAusText and
 * tageZwischen. The trips come from rohreise, rohereignis and rohtag, and each test overrides only
 * what it is about, so many expectations also rest on the defaults of those builders. gesamt and
 * abschnitt reduce the result to the part that a test compares. The tests share no changing state.
 */
import { expect, test } from 'vitest';
import { alsVerbrauch } from '../../komponenten/regeln/tanken/tankwerte.ts';
import { rohereignis, rohreise, rohtag } from './beispiele/reise.ts';
import * as Rizirevov from './rizirevov/index.ts';
import type { Rohereignis, Rohreise } from './rizirevov/reise.ts';

/**
 * Average speed and total time are the same in each text, so a reader that took one of them for
 * the distance or the driving time would be caught.
 */
const abschluss = (strecke: string, fahrzeit: string) =>
  `Geschwindigkeit (Tagesabschluss): Ø fahrend 50 km/h, Strecke ${strecke}, Fahrzeit ${fahrzeit}, Gesamtzeit 9 h 59 min.`;

/**
 * As an object, the lines can be looked up by their label; a label that is missing reads as
 * undefined.
 */
const gesamt = (reise: Rohreise) => Object.fromEntries(Rizirevov.zahlenAus(reise).gesamt);
/**
 * Gives undefined when the section was left out, which some tests ask for.
 */
const abschnitt = (reise: Rohreise, titel: string) =>
  Rizirevov.zahlenAus(reise).abschnitte.find((einer) => einer.titel === titel)?.zeilen;

test('distance and driving time are read from the text of the day closing alone', () => {
  // The point groups thousands and the comma marks decimals, so „1.234,5“ is 1234.5; „2 h 05 min“
  // is 2 × 60 + 5 = 125. A closing without driving time gives null, and so does a text that is
  // marked as automatic.
  const faelle: [string, unknown][] = [
    [abschluss('1.234,5 km', '2 h 05 min'), { wert: 1234.5, einheit: 'km', min: 125 }],
    [abschluss('12,3 sm', '45 min'), { wert: 12.3, einheit: 'sm', min: 45 }],
    ['Geschwindigkeit (Tagesabschluss): Strecke 12,3 km', null],
    ['Geschwindigkeit (automatisch): Strecke 12,3 km, Fahrzeit 5 min', null],
    ['', null],
  ];
  // The text is passed as the message too, so a failure names its case.
  for (const [text, fahrt] of faelle) expect(Rizirevov.fahrtAusText(text), text).toEqual(fahrt);
});

test('distances add up by day and by trip, each unit for itself, without a hidden entry', () => {
  const reise = rohreise({
    rohEreignisse: [
      rohereignis({ id: 'a', text: abschluss('215,4 km', '2 h 50 min') }),
      rohereignis({ id: 'b', text: abschluss('5 sm', '30 min') }),
      rohereignis({ id: 'c', abschnittId: 'tg-2', text: abschluss('1.084,8 km', '11 h 10 min') }),
      rohereignis({ id: 'd', text: abschluss('99 km', '1 min'), ausgeblendet: true }),
      rohereignis({ id: 'e', abschnittId: 'hidden day', text: abschluss('10 km', '10 min') }),
    ],
  });
  const { jeTag, verdichtet } = Rizirevov.zahlenAus(reise);
  // 2 h 50 min and 30 min make 3 h 20 min; kilometres and nautical miles are not converted into
  // each other.
  expect(jeTag.get('tg-1')?.text).toBe('215,4 km und 5 sm in 3 h 20 min');
  // 'd' is itself hidden and missing here, while 'e' counts although its day is not among those of
  // the trip.
  expect([...verdichtet]).toEqual(['a', 'b', 'c', 'e']);
  // 215,4 + 1084,8 + 10 km make 1310,2 km, and 170 + 30 + 670 + 10 minutes make 880, which is 14 h
  // 40 min.
  expect(gesamt(reise)).toMatchObject({
    'Gefahrene Strecke': '1310,2 km und 5 sm',
    'Gefahrene Zeit': '14 h 40 min',
  });
});

// Each entry holds a span in hours since midnight and a distance. Spans that cover the same
// stretch must not be added twice: 8–20 and 20–38 give 65 + 97 = 162 km, and the 163 km over the
// whole span are left out. Short overlaps count as two watches: 20–24 and 23.8–30 still give 40 +
// 60 = 100 km.
test.each([
  ['one device saw less', ['8–12 10 km', '9–12 7 km'], '10 km'],
  ['one closed at noon', ['8–12 10 km', '16–18 10 km', '8–18 20 km'], '20 km'],
  ['one closed under way', ['8–12 10 km', '14–18 12 km', '8–15 13 km', '15–18 9 km'], '22 km'],
  ['one took over the watch of the other', ['20–24 40 km', '23.8–30 60 km'], '100 km'],
  ['they share 40 minutes of a short watch', ['20–24 22 km', '23.3333–30 36 km'], '58 km'],
  ['one saw the departure alone', ['8–8.3 2 km', '8–18 90 km'], '90 km'],
  ['one closed each day of a passage', ['8–20 65 km', '20–38 97 km', '8–38 163 km'], '162 km'],
])('of two devices that had not met, %s: %j', (_, eintraege, strecke) => {
  // Hours may have a fraction or pass midnight: 23.8 is 23:48, and 30 is 06:00 on the next day.
  const um = (stunde: string) => Date.parse('2026-06-15T00:00Z') + Number(stunde) * 3_600_000;
  const rohEreignisse = eintraege.map((eintrag, i) => {
    const [spanne = '', km, einheit] = eintrag.split(' ');
    const [von = '', bis = ''] = spanne.split('–');
    const fahrt = { startMs: um(von), schlussMs: um(bis) };
    // The driving time is the same throughout, since only the distance is compared.
    return rohereignis({ id: String(i), text: abschluss(`${km} ${einheit}`, '1 h 00 min'), fahrt });
  });
  expect(gesamt(rohreise({ rohEreignisse }))['Gefahrene Strecke']).toBe(strecke);
});

test('fuel, water and bottles are told apart, and what says nothing counts nowhere', () => {
  // Booked unless stated otherwise; the last event below bypasses this helper, so its 7 l must not
  // appear.
  const tank = (angaben: Partial<Rohereignis>) => rohereignis({ tankGebucht: true, ...angaben });
  // 30 l over 2 days and 300 km make 15 l a day and 0,1 l a kilometre.
  const verbrauch = alsVerbrauch({ liter: 30, tage: 2, km: 300 });
  const rohEreignisse = [
    tank({ tankArt: 'flasche', kraftstoff: 'Propan' }),
    tank({ tankArt: 'leer', tankName: 'Chemietoilette' }),
    tank({ tankArt: 'auf', kraftstoff: 'frischwasser ', menge: 60 }),
    tank({ tankArt: 'auf', kraftstoff: 'Diesel', menge: 40.25, verbrauch }),
    tank({ tankArt: 'auf', kraftstoff: 'Diesel', menge: 10 }),
    tank({ tankArt: 'auf', kraftstoff: 'diesel', menge: 5 }),
    tank({ tankArt: 'auf', kraftstoff: 'Benzin', menge: 0 }),
    tank({ tankArt: 'auf', kraftstoff: 'Benzin' }),
    tank({ tankArt: 'leer', kraftstoff: 'Grauwasser', menge: 0 }),
    rohereignis({ kraftstoff: 'Benzin', menge: 7 }),
  ];
  // 40,25 + 10 l of Diesel are shown as 50,3 l. Water is recognised despite the small letter and
  // the trailing space. Benzin without an amount or with 0, and Grauwasser with 0, leave no line,
  // but the toilette emptied without an amount does.
  expect(abschnitt(rohreise({ rohEreignisse }), 'Treibstoff und Versorgung')).toEqual([
    ['Getankt: Diesel', '50,3 l (2 Tankungen)'],
    ['Getankt: diesel', '5 l (1 Tankung)'],
    ['Verbrauch, aus dem Füllstand gerechnet', '30 l in 2 Tagen (15 l je Tag, 0,1 l je km)'],
    ['Aufgefüllt: frischwasser', '60 l (1-mal)'],
    ['Entleert: Chemietoilette', '1-mal'],
    ['Flasche getauscht: Propan', '1-mal'],
  ]);
  // With one substance the consumption line carries no name; a second one with a consumption of
  // its own makes both names appear.
  const gas = tank({ tankArt: 'auf', kraftstoff: 'Gas', menge: 9, verbrauch });
  const mitGas = rohreise({ rohEreignisse: [...rohEreignisse, gas] });
  expect(abschnitt(mitGas, 'Treibstoff und Versorgung')?.map(([was]) => was)).toEqual(
    expect.arrayContaining([
      'Verbrauch von Diesel, aus dem Füllstand gerechnet',
      'Verbrauch von Gas, aus dem Füllstand gerechnet',
    ]),
  );
  expect(abschnitt(rohreise(), 'Treibstoff und Versorgung')).toBeUndefined();
});

test('the night is spent where the day ended, and home does not count', () => {
  // The name of a place doubles as its identifier, which is also the key in ortarten.
  const besuch = (datum: string, ortId: string, zeit = '') => ({
    ort: ortId,
    ortId,
    datum,
    zeit,
    notiz: '',
  });
  const ortarten = new Map([
    ['Wiese', 'camping'],
    ['Kai', 'hafen'],
    ['Zuhause', 'heimat'],
  ]);
  // On 1 July the later visit decides, so the night goes to Wiese and not to Kai. 2 July has no
  // visit but a note, and counts as standing free. 3 July is spent at home and adds nothing, which
  // leaves 2 nights.
  const reise = rohreise({
    ortarten,
    besuche: [
      besuch('2026-07-01', 'Kai', '18:00'),
      besuch('2026-07-01', 'Wiese', '19:00'),
      besuch('2026-07-03', 'Zuhause'),
    ],
    // Two legs of one date have one night between them.
    tage: [rohtag(1), rohtag(1), rohtag(2, { abschlussNotiz: 'Am Waldrand' }), rohtag(3)],
  });
  expect(gesamt(reise)['Nächte mit Platz']).toBe('2');
  expect(abschnitt(reise, 'Übernachtungen')).toEqual([
    ['Nächte auf Campingplatz', '1'],
    ['Nächte auf Stellplatz', '0'],
    ['Nächte frei stehend', '1'],
  ]);
  // This trip knows no kind for Kai, so its night gets a line of its own, and the two other days
  // are listed as lacking details.
  expect(abschnitt(rohreise({ besuche: [besuch('2026-07-03', 'Kai')] }), 'Übernachtungen')).toEqual(
    [
      ['Nächte auf Campingplatz', '0'],
      ['Nächte auf Stellplatz', '0'],
      ['Nächte frei stehend', '0'],
      ['Nächte an einem Ort ohne Angabe der Art', '1'],
      ['Tage ohne Angabe', '2'],
    ],
  );
  expect(abschnitt(rohreise({ bisDatum: '2026-07-01' }), 'Übernachtungen')).toBeUndefined();
});

test('faults are told in the order of time, but not those of a hidden day', () => {
  // The kind is written with a leading space and a small letter, and must still be recognised as a
  // fault.
  const stoerung = (text: string, angaben: Partial<Rohereignis>) =>
    rohereignis({ artName: ' störung', text, ...angaben });
  // Licht is entered first but dated later than Bremse. Geheim lies on a day that the trip does
  // not list, and Irrtum is hidden itself.
  const reise = rohreise({
    rohEreignisse: [
      stoerung('Licht', { datum: '2026-07-02' }),
      stoerung('Bremse', { zeit: '', einschraenkung: 'Nicht einsatzfähig' }),
      stoerung('Geheim', { abschnittId: 'hidden day' }),
      stoerung('Irrtum', { ausgeblendet: true }),
    ],
  });
  expect(Rizirevov.zahlenAus(reise).stoerungen.map(({ text }) => text)).toEqual([
    'Bremse',
    'Licht',
  ]);
  expect(gesamt(reise)['Störungen']).toBe('2');
  expect(gesamt(rohreise())['Störungen']).toBe('keine');
});

test('a period counts both its ends', () => {
  // In much of Europe the clocks go forward on 29 March 2026, so this period is an hour short
  // there and must still count as 3 days.
  expect(Rizirevov.tageZwischen('2026-03-28', '2026-03-30')).toBe(3);
  expect(Rizirevov.tageZwischen('2026-03-28', '2026-03-28')).toBe(1);
  expect(Rizirevov.tageZwischen('2026-03-28', '2026-03-27')).toBeNull();
  expect(Rizirevov.tageZwischen('2026-03-28', '')).toBeNull();
});
