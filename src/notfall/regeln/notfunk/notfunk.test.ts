/*
 * Checks the radio sheet as whole lists of lines, because order and count matter as much as the
 * words. The cases go through Mayday and Pan Pan, sea and inland, a rough position, missing values
 * and the shortening of names. Some enter through `Mob.notruf`, which supplies stage and incident
 * itself, the others call `sprechzettel` directly.
 */
import { expect, test } from 'vitest';
import * as Mob from '../mob/index.ts';
import * as Notfunk from './index.ts';

/**
 * Noon UTC in July; the local times expected below are two hours ahead, as in German summer time.
 */
const start = { ms: Date.parse('2026-07-01T12:00:00Z'), breite: 49.5, laenge: 8.45 };
/**
 * The brackets in the name and the suffix of the kind must both disappear before „Segelboot Möwe“
 * can be read.
 */
const moewe = {
  name: 'Möwe (Segelyacht)',
  art: 'segelboot-yacht',
  rufzeichen: 'DA1234',
  mmsi: '211000000',
};

test('a Mayday at sea is read in the order of the radio regulations', () => {
  const zettel = Mob.notruf({ ...moewe, start, personen: 3 });
  expect(zettel.titel).toBe('Mayday – See (UKW 16)');
  expect(zettel.zeilen).toEqual([
    'MAYDAY MAYDAY MAYDAY',
    'THIS IS',
    'Segelboot Möwe, Segelboot Möwe, Segelboot Möwe',
    'DA1234, MMSI 211000000',
    '',
    'MAYDAY',
    'Segelboot Möwe, DA1234, MMSI 211000000',
    "Position 49° 30,000' N  008° 27,000' E",
    'Zeit 12:00 UTC (14:00 Ortszeit)',
    'Person über Bord',
    'Ich benötige sofortige Hilfe',
    'Personen an Bord: 3',
    'OVER',
  ]);
  // The spoken language is German by default, so no line has a translation beneath it.
  expect(zettel.deutsch.every((zeile) => zeile === null)).toBe(true);
  expect(zettel.buchstabiert.map(([name]) => name)).toEqual(['Bootsname', 'Rufzeichen', 'MMSI']);
});

test('an inland Pan Pan in English carries its German, and the warning for Rhine and Moselle', () => {
  const biber = { name: 'Biber', art: 'motorboot', rufzeichen: 'DA5678', atis: '1' };
  const angaben = { ...biber, stufe: 'panpan', vorfall: 'motor', revier: 'binnen', sprache: 'en' };
  const zettel = Notfunk.sprechzettel({ ...angaben, start, stromkilometer: '443,5' });
  expect(zettel.zeilen).toEqual([
    'PAN PAN, PAN PAN, PAN PAN',
    'ALL STATIONS, ALL STATIONS, ALL STATIONS',
    'THIS IS',
    'motor vessel Biber, motor vessel Biber, motor vessel Biber',
    'DA5678',
    'river kilometre 443,5',
    "position 49° 30,000' N  008° 27,000' E",
    'time 12:00 UTC (14:00 local)',
    'Engine failure, vessel adrift',
    'I require a tow',
    'OVER',
  ]);
  // Index 5 is the river kilometre, which differs by language; index 2 is the fixed „THIS IS“.
  expect(zettel.deutsch[5]).toBe('Stromkilometer 443,5');
  expect(zettel.deutsch[2]).toBeNull();
  expect(zettel.hinweise).toEqual(['Auf Rhein und Mosel ist Englisch im Funk nicht zulässig.']);
  // The entry stays German although English was spoken, and writes east as „O“ where the spoken
  // position has „E“.
  expect(Notfunk.logbuchText({ ...angaben, start, stromkilometer: '443,5' }, start.ms)).toBe(
    "Notfunk Pan Pan (Binnen): Motorausfall, Schiff treibt. Gesendet um 14:00:00 Uhr, 49° 30,000' N  008° 27,000' O, Stromkilometer 443,5, Biber.",
  );
});

test('a place that may be far off is read out as such', () => {
  // 2500 metres adds a line at index 8, straight after the position.
  const grob = { ...start, genauigkeit: 2500 };
  const zeilen = (sprache: string) => Mob.notruf({ ...moewe, start: grob, sprache }).zeilen;
  expect(zeilen('de')[8]).toBe('Position ungenau, Umkreis 2,5 km');
  expect(zeilen('en')[8]).toBe('position approximate, radius 2,5 km');
  // At 20 metres the extra line is absent, which leaves the 13 lines of the first test.
  expect(Mob.notruf({ ...moewe, start: { ...start, genauigkeit: 20 } }).zeilen).toHaveLength(13);
});

test('what is missing is a gap to fill in, never a wrong value', () => {
  // No area means the sea. The invented incident matches nothing and there are no own words, so
  // its line is a gap too.
  const zettel = Notfunk.sprechzettel({ stufe: 'securite', vorfall: 'erfunden', sprache: 'fr' });
  const luecke = '________';
  expect(zettel.zeilen).toEqual([
    'SECURITE, SECURITE, SECURITE',
    'ALL STATIONS, ALL STATIONS, ALL STATIONS',
    'THIS IS',
    [luecke, luecke, luecke].join(', '),
    `${luecke}, MMSI ${luecke}`,
    `Canal ${luecke}`,
    '',
    'SECURITE',
    luecke,
    'Position ohne Position',
    `Heure ${luecke}`,
    luecke,
    'OVER',
  ]);
  expect(zettel.schritte.at(-1)).toContain('Nach der Zeile „Canal“');
  // Without a stage the sheet is a Mayday, the only one that asks for persons; zero counts as not
  // given.
  expect(Notfunk.sprechzettel({ personen: 0 }).zeilen).toContain(`Personen an Bord: ${luecke}`);
});

// Covers nested brackets, a name that is nothing but brackets, and an empty one.
test.each([
  ['Möwe (Yacht (alt)) II', 'Möwe II'],
  ['(Ohne Namen)', '(Ohne Namen)'],
  ['', ''],
])('the radio says „%s“ as „%s“', (name, gesprochen) => {
  expect(Notfunk.funkname(name)).toBe(gesprochen);
});
