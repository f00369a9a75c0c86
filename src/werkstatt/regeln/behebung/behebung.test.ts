/*
 * Pins down how help for a fault is found: word stems, the ranking of earlier cases and manuals,
 * the choice of workshops, and the links for dialling and searching. The expected lists also fix
 * the order, so a changed weight, limit or filling word shows up here.
 */
import { expect, test } from 'vitest';
import { aehnliche, anrufLink, dokumente, staemme, werkstaetten, werkstattLink } from './index.ts';

test('stems leave out short words, filling words and bare numbers', () => {
  // „Kühlschrank“ and „kühlt“ share one stem, which stands once. „Öl“ becomes „oel“ and is still
  // too short with three letters, while „R134a“ stays because it is not digits alone.
  expect(staemme('Kühlschrank kühlt nicht mehr seit 2024, Öl an R134a-Düse')).toEqual([
    'kuehl',
    'r134a',
    'duese',
  ]);
});

test('similar cases: most words first, then the same component, then the later; never itself', () => {
  const neu = {
    id: 'selbst',
    bezeichnung: 'Kühlschrank',
    beschreibung: 'brummt',
    komponenteId: 'ko-1',
  };
  const alte = [
    neu,
    null,
    { id: 'fremd', bezeichnung: 'Anker', komponenteId: 'ko-1' },
    { id: 'frueh', bezeichnung: 'Kühlung', gemeldetAm: '2026-03-01' },
    { id: 'spaet', bezeichnung: 'Kühler', gemeldetAm: '2026-01-01', erledigtAm: '2026-04-01' },
    { id: 'teil', bezeichnung: 'Kühlung', komponenteId: 'ko-1' },
    { id: 'zwei', art: 'arbeit', arbeit: 'Kühlmittel füllen', erledigtNotiz: 'Brummen ist weg' },
  ];
  // „zwei“ meets both „kuehl“ and „brumm“; „teil“ has one word plus 0.5 for the component. „spaet“
  // and „frueh“ tie at 1, and the day of completion in April beats the report in March. „frueh“ is
  // then fourth and falls to the limit of three; „fremd“ shares the component but no word.
  expect(aehnliche(neu, alte).map(({ id, punkte, damals }) => [id, punkte, damals])).toEqual([
    ['zwei', 2, ['Kühlmittel füllen', 'Brummen ist weg']],
    ['teil', 1.5, []],
    ['spaet', 1, []],
  ]);
  expect(aehnliche({ bezeichnung: 'geht nicht mehr' }, alte)).toEqual([]);
});

test('only manuals help, those that fit the fault first', () => {
  const liste = [
    { id: 'foto', art: 'foto', bezeichnung: 'Heizung' },
    { id: 'wartung', art: 'wartung', notiz: 'Heizung' },
    { id: 'buch', art: 'reparaturbuch' },
    { id: 'bedienung', art: 'bedienung' },
  ];
  const ids = (text: string) => dokumente(liste, text).map(({ id }) => id);
  // The photo is named after the heating and is still left out, because its kind is not a manual.
  expect(ids('Heizung kalt')).toEqual(['wartung', 'bedienung', 'buch']);
  expect(ids('')).toEqual(['bedienung', 'buch', 'wartung']);
});

test('dealers and hidden workshops are not offered', () => {
  const adressen = [
    { id: 'a', art: 'haendler' },
    { id: 'b', art: 'werkstatt', ausgeblendet: 'ja' },
    { id: 'c', art: 'werkstatt', ausgeblendet: 'nein' },
  ];
  expect(werkstaetten(adressen)).toEqual([{ id: 'c', name: 'Werkstatt', telefon: '', ort: '' }]);
});

test.each([
  ['+49 (0) 40/123-45', 'tel:+494012345'],
  ['0049(0)40 12345', 'tel:00494012345'],
  ['(+49) (0)40 12345', 'tel:+494012345'],
  ['(0) 40 12345', 'tel:04012345'],
  ['(040) 12345', 'tel:04012345'],
  ['112', 'tel:112'],
  ['040 Zentrale', null],
])('„%s“ is dialled as %s', (nummer, link) => {
  expect(anrufLink(nummer)).toBe(link);
});

// The emoji takes two UTF-16 units, so the cut after 80 splits it, and the remaining half must
// vanish.
test.each([
  ['  Malmö   Hamn & Co ', 'Autowerkstatt Malmö Hamn & Co'],
  ['', 'Autowerkstatt'],
  [`${'x'.repeat(79)}🚗`, `Autowerkstatt ${'x'.repeat(79)}`],
])('the search near %j asks for „%s“', (ort, suche) => {
  const link = new URL(werkstattLink(ort));
  expect([link.pathname, link.searchParams.get('query')]).toEqual(['/search', suche]);
});
