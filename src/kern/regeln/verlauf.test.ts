/*
 * Checks how numbered entries become a history, a current state and a sorted list, and how a
 * user's changes are laid over a newer state. The small `eintrag` helper builds the entries, and
 * the tests pass them in mixed order to show that the number counts and not the place. Comparison
 * by `gleich` is tested first, because the differences in a history and the laying over both rest
 * on it.
 */
import { expect, test } from 'vitest';
import type { Feld } from './feld.ts';
import { aenderungenUeberlegen } from './ueberlegen.ts';
import {
  gleich,
  neuerVerlaufEintrag,
  neuester,
  neuesteStaende,
  sammle,
  verlaufAus,
} from './verlauf.ts';
import type { Wert } from './werte.ts';

/**
 * Null, undefined and an empty list count as the same, but an empty text or an empty object does
 * not. Objects are compared by their JSON text, so the same keys in another order are unequal.
 */
const GLEICH: [a: Wert | undefined, b: Wert | undefined, gleich: boolean][] = [
  ['7', '7', true],
  [7, '7', false],
  [null, undefined, true],
  [null, '', false],
  [null, [], true],
  ['', [], false],
  [['a', 'b'], ['a', 'b'], true],
  [['a', 'b'], ['b', 'a'], false],
  [{ a: 1, b: [2] }, { a: 1, b: [2] }, true],
  [{ a: 1, b: 2 }, { b: 2, a: 1 }, false],
  [null, {}, false],
  [[], {}, false],
];

test.each(GLEICH)('%j and %j are equal: %s', (a, b, erwartet) => {
  // Asks in both directions, since a rule for null on one side could easily miss the other.
  expect([gleich(a, b), gleich(b, a)]).toEqual([erwartet, erwartet]);
});

/**
 * All entries share one point in time, so only `nr` can put them in order.
 */
const eintrag = (objektId: string, nr: number, werte: Record<string, Wert>) =>
  neuerVerlaufEintrag('ort', objektId, nr, werte, null, '2026-06-15T10:00:00.000Z');

test('a history begins with the newest entry and tells what each one changed', () => {
  const felder: Feld[] = [{ key: 'land', label: 'Land', typ: 'text' }];
  // Given as 3, 1, 2. Entry 3 adds only `notiz`, which is not among the fields, so its list of
  // changes stays empty.
  const [drei, eins, zwei] = [
    eintrag('or-1', 3, { bezeichnung: 'Kiel', land: 'DE', notiz: 'neu' }),
    eintrag('or-1', 1, { bezeichnung: 'Kyl' }),
    eintrag('or-1', 2, { land: 'DE', bezeichnung: 'Kiel' }),
  ];
  const bezeichnung = { key: 'bezeichnung', label: 'Bezeichnung', alt: 'Kyl', neu: 'Kiel' };
  const land = { key: 'land', label: 'Land', alt: null, neu: 'DE' };
  // The name is compared first although `felder` does not list it. `toMatchObject` passes over the
  // `feld` that each change also carries.
  expect(verlaufAus([drei, eins, zwei], felder)).toMatchObject([
    { eintrag: drei, vorher: zwei, aenderungen: [] },
    { eintrag: zwei, vorher: eins, aenderungen: [bezeichnung, land] },
    { eintrag: eins, vorher: null, aenderungen: [] },
  ]);
});

test('a list holds the objects of the room by name, numbers by their value', () => {
  // 'boje 2' and 'Boje 2' are equal to the comparison and keep their order from here, because
  // sorting is stable.
  const namen = ['Boje 10', 'boje 2', 'Ärö', 'Boje 2', 'Aarhus'];
  const orte = namen.map((_, i) => ({ id: `or-${i}`, datenraumId: 'dr-1', erstelltAm: '' }));
  // Belongs to another room and must not appear, although it has an entry.
  const fremd = { id: 'or-fremd', datenraumId: 'dr-2', erstelltAm: '' };
  // Its only entry is of the type `route`, so for `ort` it has no current state and drops out.
  const leer = { id: 'or-leer', datenraumId: 'dr-1', erstelltAm: '' };
  const verlaeufe = [
    ...namen.flatMap((bezeichnung, i) => [
      eintrag(`or-${i}`, 2, { bezeichnung }),
      eintrag(`or-${i}`, 1, { bezeichnung: 'alt' }),
    ]),
    eintrag('or-fremd', 1, { bezeichnung: 'fremd' }),
    { ...eintrag('or-leer', 1, { bezeichnung: 'anderer Art' }), objektTyp: 'route' as const },
  ];
  const liste = sammle({ datenraumId: 'dr-1' }, [fremd, leer, ...orte], verlaeufe, 'ort');
  const sortiert = liste.map(({ aktuell }) => aktuell.werte['bezeichnung']);
  expect(sortiert).toEqual(['Aarhus', 'Ärö', 'boje 2', 'Boje 2', 'Boje 10']);
});

test('of two with one name the visible one comes first', () => {
  const orte = ['or-1', 'or-2'].map((id) => ({ id, datenraumId: 'dr-1', erstelltAm: '' }));
  const verlaeufe = [
    eintrag('or-1', 1, { bezeichnung: 'Kiel', ausgeblendet: 'ja' }),
    eintrag('or-2', 1, { bezeichnung: 'Kiel', ausgeblendet: 'nein' }),
  ];
  // Equal names compare as 0, and only then does the visibility decide: 1 - 0 puts the hidden or-1
  // last.
  const liste = sammle({ datenraumId: 'dr-1' }, orte, verlaeufe, 'ort');
  expect(liste.map(({ objekt }) => objekt.id)).toEqual(['or-2', 'or-1']);
});

test('of equal numbers the last entry is current, and `neuester` keeps the first', () => {
  // `a` and `b` share the number 2. The stable sort gives c, a, b and its last entry is current,
  // while `neuester` replaces an entry only by a higher number and stays with `a`.
  const [a, b, c] = [eintrag('or-1', 2, {}), eintrag('or-1', 2, {}), eintrag('or-1', 1, {})];
  const [stand] = neuesteStaende([{ id: 'or-1' }], [a, b, c], 'ort');
  expect(stand).toEqual({ objekt: { id: 'or-1' }, aktuell: b, eintraege: [c, a, b] });
  expect(neuester([c, a, b])).toBe(a);
  expect(neuester([])).toBeNull();
});

test('only what the user changed is laid over a newer state', () => {
  const aktuell = { name: 'Neu', land: 'DK', liste: ['a'], weg: 1 };
  const geladen = { name: 'Alt', land: 'DE', liste: null, weg: 1 };
  // Against `geladen`, only `land` and the missing `weg` differ. So 'SE' wins over 'DK' and `weg`
  // is deleted, while the untouched name stays 'Neu'. Null and [] count as equal, which leaves the
  // list at ['a'].
  const neu = { name: 'Alt', land: 'SE', liste: [] };
  expect(aenderungenUeberlegen(aktuell, geladen, neu)).toEqual({
    name: 'Neu',
    land: 'SE',
    liste: ['a'],
  });
});
