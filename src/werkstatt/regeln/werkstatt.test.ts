/*
 * Pins down the workshop rules at their limits: titles cut from logbook texts, the fitness of a
 * vehicle, overdue dates, and the checks of cases and addresses. Today is passed in as the fixed
 * `HEUTE`, so the results do not depend on the clock.
 */
import { expect, test } from 'vitest';
import { pruefeAdresse } from './adresse.ts';
import { pruefeVorgang } from './vorgang/pruefung.ts';
import { ausEreignis, einsatz, ueberfaellig } from './werkstatt.ts';

const HEUTE = '2026-11-03';

// 80 characters still fit; 81 become 79 plus the ellipsis. The third text is 5+1+6+1+68 = 81
// characters once on a single line and loses its whole last word, while its description keeps the
// line breaks. Blank text falls back to date and time.
test.each([
  ['x'.repeat(80), 'x'.repeat(80), false],
  ['x'.repeat(81), `${'x'.repeat(79)}…`, true],
  [`Pumpe\n\ntropft ${'x'.repeat(68)}`, 'Pumpe tropft…', true],
  [' \n ', 'Störung unterwegs (02.11.2026, 14:30 Uhr)', false],
])('a fault logged as %j is titled „%s“', (text, bezeichnung, lang) => {
  expect(ausEreignis(text, '2026-11-02', '14:30', HEUTE)).toEqual({
    bezeichnung,
    beschreibung: lang ? text : '',
    gemeldetAm: '2026-11-02',
  });
});

test('a fault logged without a date or for tomorrow is reported today', () => {
  // Without a date the time is dropped from the title as well.
  expect(ausEreignis(null, null, '14:30', HEUTE)).toMatchObject({
    bezeichnung: 'Störung unterwegs',
    gemeldetAm: HEUTE,
  });
  expect(ausEreignis('Leck', '2026-11-04', null, HEUTE).gemeldetAm).toBe(HEUTE);
});

test('the worst open case decides how fit a vehicle is', () => {
  const stufe = (status: 'offen' | 'erledigt', ...liste: string[]) =>
    einsatz(liste.map((auswirkung) => ({ status, auswirkung })));
  // An open case with 'keine' and a closed one with 'nicht' both leave the vehicle at 'ok'.
  expect([
    stufe('offen', 'bedingt', 'nicht', 'bedingt'),
    stufe('offen', 'keine', 'bedingt'),
    stufe('offen', 'keine'),
    stufe('erledigt', 'nicht'),
  ]).toEqual(['nicht', 'bedingt', 'ok', 'ok']);
});

test('a case is overdue from the day after its date, and only while it is open', () => {
  // On the due date itself the case is not overdue yet.
  expect([
    ueberfaellig({ status: 'offen', reparierenBis: HEUTE }, HEUTE),
    ueberfaellig({ status: 'offen', reparierenBis: '2026-11-02' }, HEUTE),
    ueberfaellig({ status: 'erledigt', reparierenBis: '2026-11-02' }, HEUTE),
  ]).toEqual([false, true, false]);
});

test('a fault needs its impact and keeps nothing of work; work needs somebody to do it', () => {
  // The date is one day after `HEUTE`, the impact is missing, and work fields are present that a
  // fault must not keep.
  const roh = {
    bezeichnung: 'Leck',
    arbeit: 'dichten',
    adresseId: 'ad-1',
    gemeldetAm: '2026-11-04',
  };
  const stoerung = pruefeVorgang(roh, 'stoerung', HEUTE);
  // The order matters to `toEqual`: the date is checked before the impact.
  expect(Object.keys(stoerung.fehler)).toEqual(['gemeldetAm', 'auswirkung']);
  expect(stoerung.werte).toMatchObject({ arbeit: null, adresseId: null });
  // An empty report date becomes today, which leaves the missing `ausfuehrung` as the only error.
  const arbeit = pruefeVorgang({ ...roh, gemeldetAm: '' }, 'arbeit', HEUTE);
  expect(Object.keys(arbeit.fehler)).toEqual(['ausfuehrung']);
  expect(arbeit.werte).toMatchObject({ auswirkung: 'keine', gemeldetAm: HEUTE, adresseId: 'ad-1' });
});

test.each([
  [{ telefon: '+49 (0) 40/123-45', email: 'a@b.de' }, []],
  [{ telefon: '1234', email: 'a@bde' }, ['email', 'telefon']],
  [{ telefon: '040 Zentrale', email: 'a@b@c.de', art: '' }, ['art', 'email', 'telefon']],
])('an address with %o is refused at %o', (roh, keys) => {
  // `roh` is spread last, so the empty `art` of the third row replaces 'werkstatt'.
  expect(
    Object.keys(pruefeAdresse({ bezeichnung: 'Werft', art: 'werkstatt', ...roh }, HEUTE).fehler),
  ).toEqual(keys);
});
