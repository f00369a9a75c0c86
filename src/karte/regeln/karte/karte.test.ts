/*
 * Checks the rules for maps through their common entry point: tiles and limits of a plan, keys and
 * addresses, size texts, and the timing of weather entries. The functions are pure, so fixed
 * places and instants are enough and neither network nor clock is needed. Many cases sit exactly
 * on a limit, where a changed comparison would show first.
 */
import { expect, test } from 'vitest';
import * as Karte from './index.ts';

const KIEL = { breite: 54.33, laenge: 10.16 };

test('a single place takes a block of nine up to zoom 11, and one tile above', () => {
  const plaene = Karte.STUFEN.map(({ wert }) => Karte.planung([KIEL], wert));
  // The rough level has 5 zooms of 9 tiles, 45 in all; the middle one has 7, so 63; the fine one
  // adds a single tile each for zooms 12 and 13. At 20,000 bytes a tile, 45 tiles are about 0.86
  // MB, rounded to 0.9.
  expect(plaene).toMatchObject([{ anzahl: 45, mb: 0.9 }, { anzahl: 63 }, { anzahl: 65 }]);
  // Latitude 95 is no position and has to drop out, leaving just the tiles of the first place.
  const { kacheln } = Karte.korridorKacheln([KIEL, { breite: 95, laenge: 0 }], 12, 13);
  expect(kacheln.map(Karte.keyVon)).toEqual(['12/2163/1308', '13/4327/2617']);
  // The place lies in column 0 and, after its latitude is limited, in row 0. Of the block of nine,
  // the tiles beyond the edge fall away and 2 by 2 remain.
  expect(Karte.korridorKacheln([{ breite: 88, laenge: -179 }], 5, 5).kacheln).toHaveLength(4);
});

test('a long leg leaves no gap, and a strip beyond the limit is refused', () => {
  const nachOsten = (laenge: number) => [KIEL, { ...KIEL, laenge }];
  // A degree of longitude spans about 22.8 columns at zoom 13, so 0.84 degrees reach from column
  // 4327 to 4346: 20 columns without a gap.
  const spalten = Karte.korridorKacheln(nachOsten(11), 13, 13).kacheln.map(({ x }) => x);
  expect(spalten).toEqual(Array.from({ length: 20 }, (_, i) => 4327 + i));
  const gezaehlt = Karte.planung(nachOsten(20), 'mittel');
  expect(gezaehlt).toMatchObject({
    zuGross: true,
    grund: `Der Streifen entlang der Route ist für diese Stufe zu groß (${gezaehlt.anzahl} Kacheln, erlaubt sind 300). Wähle eine gröbere Stufe.`,
  });
  // Here counting stops after five times the limit, so there is no number to give, unlike in the
  // case before.
  expect(Karte.planung(nachOsten(170), 'fein')).toMatchObject({ zuGross: true, anzahl: null });
  expect(Karte.planung([], 'grob')).toMatchObject({
    grund: expect.stringContaining('keine Punkte'),
  });
  expect(Karte.planung([KIEL], 'x')).toEqual({ ok: false, grund: 'Diese Stufe gibt es nicht.' });
});

test('a key leads back to the address of its tile, and nothing else leads anywhere', () => {
  const kacheln = [8, 9].map((z) => ({ z, x: 270, y: 165 }));
  // Sea marks begin at zoom 9, so only the second of the two tiles gets one.
  const alle = [...kacheln, ...Karte.seeKacheln(kacheln)];
  expect(alle.map(Karte.keyVon)).toEqual(['8/270/165', '9/270/165', 'see/9/270/165']);
  expect(alle.map(Karte.keyVon).map(Karte.urlZuKey)).toEqual(alle.map(Karte.urlVon));
  expect(Karte.urlZuKey('../1/2')).toBeNull();
});

// One byte below a megabyte still reads in KB, which is why 1024 KB can appear. Text that is no
// number counts as 0.
test.each([
  ['viel', '0 Byte'],
  ['2048', '2 KB'],
  [1_048_575, '1024 KB'],
  [1_048_576, '1 MB'],
  [1_300_000, '1,2 MB'],
])('the size %s reads %s', (bytes, text) => expect(Karte.groesseText(bytes)).toBe(text));

// The attempt 9 minutes ago blocks and the one 10 minutes ago no longer does; an entry exactly as
// old as the rhythm is due.
test.each([
  [0, null, null, false],
  [60, null, null, true],
  [60, 59, null, false],
  [60, 60, null, true],
  [60, null, 9, false],
  [60, null, 10, true],
])('rhythm %s, entry %s and attempt %s minutes ago: due %s', (takt, eintrag, versuch, faellig) => {
  const vor = (minuten: number | null) => (minuten === null ? null : 1e12 - minuten * 60_000);
  expect(Karte.wetterFaellig(takt, vor(eintrag), vor(versuch), 1e12)).toBe(faellig);
});

test('the latest weather entry is found whatever its spelling, among readable dates', () => {
  // The second entry has no time and counts from midnight, so the first is later. The third is
  // dropped for its date, the fourth for its kind, though it is the newest.
  const ereignisse = [
    { artName: ' wetter ', datum: '2026-06-15', zeit: '09:30' },
    { artName: 'Wetter', datum: '2026-06-15' },
    { artName: 'Wetter', datum: '2026-7-1', zeit: '10:00' },
    { artName: 'Notiz', datum: '2026-06-16', zeit: '10:00' },
  ];
  expect(Karte.letztesWetterMs(ereignisse)).toBe(Date.parse('2026-06-15T09:30'));
  expect(Karte.letztesWetterMs(ereignisse.slice(2))).toBeNull();
  // Where clocks go back that night, 02:10 happens twice. The instant with its offset settles
  // which one is meant and takes precedence over date and time.
  const gestellt = { datum: '2026-10-25', zeit: '02:10', geschehen: '2026-10-25T02:10+01:00' };
  const doppelt = Karte.letztesWetterMs([{ artName: 'Wetter', ...gestellt }]);
  expect(doppelt).toBe(Date.parse('2026-10-25T01:10Z'));
});
