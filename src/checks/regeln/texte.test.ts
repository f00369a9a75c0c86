/*
 * Pins down the German texts around a check: names put in for keys, the counts of a result, and
 * the sentence on stored rules. The cases are mostly about where a key must stay as it is and when
 * a part of a sentence is left out.
 */
import { expect, test } from 'vitest';
import { rcNamenEinsetzen, rcZaehlText, regelnGespeichertText } from './texte.ts';

/**
 * The name of P1 holds `$&` and another key on purpose: it must be inserted literally, and
 * inserted text must not be searched for keys again.
 */
const NAMEN = {
  P1: 'Anna $& P2',
  P2: 'Ben',
  P12: 'Cleo',
  A1: 'Bello',
  A2: 'Minka',
  vehicle: 'Bulli',
};

// P123 has too many digits and P3 has no name, so both stay. An A key after „Klasse“, „Autobahn“
// or „die“ is a class or road, also further on in a list, but „für“ ends such a list. P keys are
// replaced whatever precedes them.
test.each([
  ['P1, (P2) und P12', 'Anna $& P2, (Ben) und Cleo'],
  ['P123, AP1, P_1, P1ä und P3', 'P123, AP1, P_1, P1ä und P3'],
  ['A1 braucht einen Chip, A2 auch.', 'Bello braucht einen Chip, Minka auch.'],
  ['Führerschein der Klasse A1', 'Führerschein der Klasse A1'],
  ['KLASSEN AM, A1, A2 oder B', 'KLASSEN AM, A1, A2 oder B'],
  ['Die Vignette für die A1 fehlt P2', 'Die Vignette für die A1 fehlt Ben'],
  ['Autobahn A1/A2, Kl. A1, BAB  A2', 'Autobahn A1/A2, Kl. A1, BAB  A2'],
  ['Klasse B für P2 und A1', 'Klasse B für Ben und Bello'],
  ['Sonderklasse A1', 'Sonderklasse Bello'],
  ['constructor toString', 'constructor toString'],
  [undefined, ''],
])('%s reads %s', (text, ergebnis) => {
  expect(rcNamenEinsetzen(text, NAMEN)).toBe(ergebnis);
});

test('a list that goes on and on does not hold up the page', () => {
  // The x has no separator after it, so the list pattern fails only at the end and A1 is read as
  // an animal.
  const liste = `Für die ${'ae,'.repeat(30)}x `;
  expect(rcNamenEinsetzen(`${liste}A1`, NAMEN)).toBe(`${liste}Bello`);
});

test('only what occurs is counted', () => {
  const zaehl = { Fehlt: 2, Prüfen: 0, Erfüllt: 1, 'Nicht relevant': 3 };
  expect(rcZaehlText({ zaehl })).toBe('2 fehlen, 1 erfüllt, 3 nicht relevant');
  const keine = { Fehlt: 0, Prüfen: 0, Erfüllt: 0, 'Nicht relevant': 0 };
  expect(rcZaehlText({ zaehl: { ...keine, Fehlt: 1 } })).toBe('1 fehlt');
  expect(rcZaehlText({ zaehl: keine })).toBe('');
});

test('the sentence about the rules names only the places and areas that got some', () => {
  const ziel = (name: string, neu: number, aktualisiert: number) =>
    ({ typ: 'gebiet', name, neu, aktualisiert }) as const;
  const bilanz = { ok: true, neu: 0, aktualisiert: 0, gleich: 0, ziele: [], ohneZiel: 0 } as const;
  // 3 new and 1 updated make the 4 rules of the sentence; „Polen“ got none and is not named.
  const ziele = [ziel('Dänemark', 3, 0), ziel('Polen', 0, 0), ziel('Kiel', 0, 1)];
  expect(regelnGespeichertText({ ...bilanz, neu: 3, aktualisiert: 1, ziele, grund: null })).toBe(
    ' 4 Regeln in Dänemark, Kiel gespeichert (3 neu, 1 aktualisiert).',
  );
  expect(regelnGespeichertText({ ...bilanz, gleich: 2, grund: null })).toMatch(
    /^ .* schon auf dem/,
  );
  expect(regelnGespeichertText({ ...bilanz, grund: 'leer' })).toBe('');
  expect(regelnGespeichertText({ ...bilanz, ohneZiel: 2, grund: 'kein-gebiet' })).toMatch(
    /Orte prüfen/,
  );
  expect(regelnGespeichertText({ ok: false, grund: 'fehler' })).toMatch(
    /^ Die Ergebnisse konnten nicht/,
  );
  expect(regelnGespeichertText(null)).toBe('');
});
