/*
 * Checks which value each caption gets on small pages drawn as text, and how sure it is. Every
 * page goes through blatt and reihenVon into one of two readers: jeSchild treats each caption
 * alone, imFormular settles on one order for the whole form. Both share the same wordings and the
 * same test of what suits a role.
 */
import { expect, test } from 'vitest';
import { blatt } from '../beispiele/blatt.ts';
import { imFormular, jeSchild, wortlaut } from './schilder.ts';
import { seiteVonWoertern } from './seite.ts';
import { reihenVon } from './zellen.ts';

/**
 * The empty role makes a caption known without reporting its value, so 4711 beside „Kundennummer“
 * goes to nobody.
 */
const suche = wortlaut({
  name: 'Name, Vor- und Zuname',
  datum: 'Geburtsdatum, Datum',
  nummer: 'Rechnungsnummer, Rechnung',
  '': 'Kundennummer',
});
/**
 * A name suits only without digits, any other role only with one.
 */
const passt = (rolle: string, text: string) => /\d/.test(text) === (rolle !== 'name');
/**
 * A role found twice keeps its last value here; tests that count finds need the list itself.
 */
const gelesen = (text: string, lesen: typeof jeSchild | typeof imFormular) =>
  Object.fromEntries(
    lesen(reihenVon(blatt(text)), suche, passt).map((fund) => [fund.rolle, fund.text]),
  );

test.each([
  ['behind it', 'Rechnungsnummer: 4711', { nummer: '4711' }],
  ['beside it', 'Rechnungsnummer          4711', { nummer: '4711' }],
  [
    'below it',
    'Kundennummer     Rechnungsnummer     Datum\n12               4711                1.2.26',
    { nummer: '4711', datum: '1.2.26' },
  ],
  ['misread', 'Rechnungsnumrner: 4711', { nummer: '4711' }],
  ['said in English too', 'Geburtsdatum / Date of birth          1.2.74', { datum: '1.2.74' }],
  ['translated in front of it', 'Geburtsdatum / Date of birth 1.2.74', { datum: '1.2.74' }],
  ['numbered', '3. Geburtsdatum          1.2.74', { datum: '1.2.74' }],
  ['of another field', 'Kundennummer          4711', {}],
  ['in a sentence', 'Ersetzt unsere Rechnung 4711', {}],
])('a value is found by a caption that stands %s', (_, text, werte) => {
  expect(gelesen(text, jeSchild)).toEqual(werte);
});

test('a form keeps to one order: its captions stand above, beside or below all values', () => {
  const unten = 'Name\nMUSTER\nGeburtsdatum\n1.2.74';
  expect(gelesen(unten, imFormular)).toEqual({ name: 'MUSTER', datum: '1.2.74' });
  // A translation behind the caption, whose stroke got lost.
  const uebersetzt = 'Name Surname      MUSTER\nGeburtsdatum      1.2.74\nRechnung          7';
  // The two lower captions have a value only beside them, which outvotes „Surname“ standing right
  // behind the first.
  expect(gelesen(uebersetzt, imFormular)).toMatchObject({ name: 'MUSTER' });
  const oben = 'MUSTER\nName\n1.2.74\nGeburtsdatum';
  const aufLinien: typeof imFormular = (...angaben) => {
    // gelesen passes three arguments, so the option for captions below their line has to be added
    // here.
    return imFormular(angaben[0], angaben[1], angaben[2], { aufLinien: true });
  };
  expect(gelesen(oben, aufLinien)).toEqual({ name: 'MUSTER', datum: '1.2.74' });
});

test('a value that goes on behind a gap, or has an unreadable letter beside it, is not sure', () => {
  const konf = (seite: ReturnType<typeof blatt>) =>
    jeSchild(reihenVon(seite), suche, passt).map((fund) => [fund.text, fund.konf]);
  expect(konf(blatt('Rechnung: 4711'))).toEqual([['4711', 90]]);
  // What follows the gap is close and has no caption, so 47 may be half a number and drops from 90
  // to 40.
  expect(konf(blatt('Rechnung: 47     11'))).toEqual([['47', 40]]);
  const [zeile] = blatt('Rechnung: 47 11').zeilen;
  const woerter = zeile?.woerter.map((wort) => (wort.t === '11' ? { ...wort, konf: 20 } : wort));
  const seite = { breite: 1000, hoehe: 30, zeilen: [seiteVonWoertern(woerter ?? [])] };
  // The badly read 11 is not part of the value, yet its 20 becomes that of the word beside it.
  expect(konf(seite)).toEqual([['47', 20]]);
});

test('where another order fits a form as well, and where a value stands out of line, nothing is sure', () => {
  const funde = (text: string) =>
    imFormular(reihenVon(blatt(text)), suche, passt, { aufLinien: true });
  // Above and below each explain one name and weigh 1 alike; the runner-up exceeds 0.8 of the
  // best, which caps the find at 40.
  expect(funde('MUSTER\nName\nMEIER')).toMatchObject([{ konf: 40 }]);
  const zeile = 'Name          Datum         Rechnung\nMUSTER        1.2.74        ';
  const texte = (letzte: string) =>
    funde(`${zeile}4711\n\n\n${zeile}${letzte}`).map(({ text }) => text);
  expect(texte('2026/26')).toEqual(['MUSTER', '1.2.74', '4711', 'MUSTER', '1.2.74', '2026/26']);
  // Five of six values begin at the same distance from their captions, more than the 70 percent
  // that make a habit, so the indented 26 is dropped.
  expect(texte('     26')).toEqual(['MUSTER', '1.2.74', '4711', 'MUSTER', '1.2.74']);
});
